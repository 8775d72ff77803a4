/** What the list of classes is asked for. */
import { dayText } from '@/common/dates'

/** "2027-03-05 9:5:3", the form in which the back end is told of a moment here. */
export const momentText = (now: Date) => `${dayText(now)} ${now.getHours()}:${now.getMinutes()}:${now.getSeconds()}`

/** "2027-11" */
export const monthFilter = (month: string) => ({
  end_time__year: month.slice(0, 4),
  end_time__month: month.slice(5, 7),
})

export interface ClassFilters {
  word: string
  category: { id?: number; name: string }
  province: string
  school: string
  month: string
}

/** Every filter is sent, empty when it isn't set. */
export const classQuery = ({ word, category, province, school, month }: ClassFilters, now: Date) => ({
  search: word,
  school__province__icontains: province,
  school__name__icontains: school,
  ...monthFilter(month),
  end_time__gte: momentText(now),
  content: category.id ?? '',
  ordering: '-weight,end_time',
})
