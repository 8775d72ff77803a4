/** Who sits in the exam room, and for which paper: every page of it shows some of this. */
import { computed, ref } from 'vue'
import { $http } from '@/common/ajax'
import { maskPhone } from '@/common/filters'
import type { UserInfo } from '@/common/session'
import { usePageQuery } from '@/platform/page'
import { getStorage } from '@/platform/storage'

const ranks = new Map<string, Promise<string | undefined>>()

/** Whom a bank's paper is for. Asked at the first page of the room; the others have the answer at once. */
function askRank(bank: string): Promise<string | undefined> {
  const known = ranks.get(bank)
  if (known) return known
  const asked = $http
    .get<{ results?: { rank?: string }[] }>('/services/api/testpapermodel/', { contents: bank }, { quiet: true })
    .then(({ results }) => results?.[0]?.rank)
    .catch(() => {
      ranks.delete(bank) // the next page may have a network
      return undefined
    })
  ranks.set(bank, asked)
  return asked
}

const ADMISSION = 'C254620136'

export function useCandidate() {
  const { cardNo = '', ...query } = usePageQuery()
  const { userName = '' }: Partial<UserInfo> = getStorage('userInfo') || {}
  const { id, contentId = id, name = '', apply_object = '' } = query

  const rank = ref(apply_object)
  if (contentId)
    askRank(contentId).then((found) => {
      rank.value = found ?? apply_object
    })

  const facts = computed(() => ({
    name: ['姓\u2003\u2003名：', maskPhone(userName)],
    card: ['身份证号：', cardNo],
    admission: ['准考证号：', ADMISSION],
    period: ['期\u2003\u2003数：', '0001'],
    // the names of some papers already say for whom they are
    subject: ['科\u2003\u2003目：', name.includes(apply_object) ? name : `${name}(${apply_object})`],
    rank: ['适用对象：', rank.value],

    // on the admission ticket
    ticket: ['准\u2002考\u2002证：', ADMISSION],
    seat: ['座\u2002位\u2002号：', '0001'],
    speciality: ['专\u2003\u2003业：', '海船驾驶专业'],
    ticketPeriod: ['期\u2003\u2003数：', '343434343'],
    time: ['考试时间：', `${Number(query.duration) / 60 || 0}分钟`],
  }))

  return {
    /** Handed from page to page as it came */
    query,
    /** The number that the user has typed: it stands in no address */
    hidden: { private: { cardNo } },
    facts,
  }
}

export type Facts = ReturnType<typeof useCandidate>['facts']['value']
