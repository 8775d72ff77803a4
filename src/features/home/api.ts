import { $http } from '@/common/ajax'
import { dayText } from '@/common/dates'
import type { TrainingClassRecord } from '@/components/training-class/trainingClass'

export interface Good {
  id: number
  name: string
  /** The path of its picture */
  icon: string
}

/** The exam-outline books of a subject. */
export const findBooks = (rank: string, subject: string) =>
  $http.get<{ results?: { id: number }[] }>('/services/api/knowledge_book/', {
    category__icontains: rank,
    subject__icontains: subject,
    need_extra: 1,
  })

export const getGoods = () =>
  $http.get<{ rows?: Good[] }>('/shopping/goods/list', { pageNum: 1, pageSize: 10 }, { noAuth: true })

/** The training classes that still begin, the most important first. Their tags come as JSON text. */
export const getTrainingClasses = () =>
  $http.get<{ results?: TrainingClassRecord[] }>('/services/api/commodity_business/', {
    type_commodity_business: '2',
    is_deleted: false,
    status: 1,
    end_time__gte: `${dayText(Date.now())} 00:00:00`,
    content: '',
    ordering: '-weight,-id',
  })

/** The broadcasts, live or not. */
export const getBroadcasts = () =>
  $http.get<{ rows?: { isLive: number; linkUrl: string }[] }>(
    '/banner/bannershufflingmodel/list',
    { bannerClassify: 3 },
    { noAuth: true },
  )
