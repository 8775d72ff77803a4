/** The classes that the sign-up tab lists, and the filters above them. */
import { reactive, ref } from 'vue'
import { Refusal } from '@/common/ajax'
import { checkNetwork, requireNetwork } from '@/common/network'
import type { Category } from '@/components/category-panel/categories'
import { usePaged } from '@/components/paged-list/usePaged'
import { pick } from '@/components/picker/pick'
import { isQuiet } from '@/platform/pageStack'
import { whileLoading } from '@/platform/toast'
import { getClasses, getSchoolNames } from './api'
import { type ClassFilters, classQuery } from './classQuery'
import { ALL, PROVINCES } from './filterOptions'

const OFFLINE = '离线模式下不可用'
const monthOf = (date: Date) => `${date.getFullYear()}-${String(date.getMonth() + 1).padStart(2, '0')}`

export function useClassFilters() {
  const filters = reactive<ClassFilters>({ word: '', category: { name: '' }, province: '', school: '', month: '' })
  /** The later pages of a list belong to the question of its first */
  let asked: object = {}
  const list = usePaged({
    // the tab lives as long as the app, and classes hardly change: whoever wants to know pulls the list down
    readOnce: true,
    async load(wanted) {
      // who only comes back to the tab has asked for nothing
      if (!(await (isQuiet() ? checkNetwork() : requireNetwork(OFFLINE)))) throw new Refusal(OFFLINE, { told: true })
      if (!wanted.offset) asked = classQuery(filters, new Date())
      return getClasses(asked, wanted)
    },
  })

  /** Without a network the rows on the screen stay, and so do the filters that they answer. */
  async function change(changes: Partial<ClassFilters>, notice = '加载中', blocks = false): Promise<void> {
    if (!(await requireNetwork(OFFLINE))) return
    Object.assign(filters, changes)
    await whileLoading(notice, () => list.restart(), { blocks })
  }

  const search = (word: string) => change({ word }, '加载中..', true)

  const chooseCategory = ({ id, name }: Category) =>
    change({ word: '', category: name === ALL ? { name } : { id, name } })

  async function chooseProvince() {
    const province = await pick({
      title: '省份分类',
      none: '省份分类',
      options: PROVINCES,
      current: filters.province,
    })
    // a school of another province would hide every class
    if (province !== undefined) await change({ province, school: '' })
  }

  async function chooseSchool() {
    const options = () => getSchoolNames(filters.province)
    const school = await pick({ title: '学校分类', none: '学校分类', options, current: filters.school })
    if (school !== undefined) await change({ school })
  }

  const choosingMonth = ref(false)
  /** Closing the sheet without a choice takes the month back. */
  async function chooseMonth() {
    if (choosingMonth.value) return
    choosingMonth.value = true
    const now = new Date()
    const last = new Date(now.getFullYear() + 5, now.getMonth())
    const question = { title: '开班时间', kind: 'month', min: monthOf(now), max: monthOf(last) } as const
    const month = (await pick({ ...question, current: filters.month })) ?? ''
    choosingMonth.value = false
    if (month !== filters.month) await change({ month })
  }

  return { filters, list, search, chooseCategory, chooseProvince, chooseSchool, chooseMonth }
}
