/** The crew members whom a company keeps track of: received applications and the talent pool. */
import type { ApiResponse } from '@/common/ajax'
import { jobDictionary } from '@/common/jobDictionary'
import { type Choices, type FilterGroup, wantedOf } from '@/components/filter-sheet/choices'
import { type CrewMember, personRow, type RecordFacts } from '@/components/record-rows/rows'
import { countReceived, countTalents, deleteApplication, dropTalent, getReceived, getTalents } from './api'
import type { ReceivedApplication, TalentPoolEntry } from './types'

/**
 * The shape that both lists are brought to. `remove` already carries the ids of its row, so a page
 * can call it without knowing which list it shows.
 */
export interface CrewRow {
  id: number
  userId: number
  facts: RecordFacts
  /** At the foot */
  note?: string
  /** Whom the company can call from the list */
  tel?: string
  /**
   * Set only for talents; a row from an application leaves it undefined.
   */
  evaluated?: boolean
  remove: () => Promise<ApiResponse>
}

/**
 * What a page needs to show either list: `filter` describes the choices, and `filterOf` turns what
 * was chosen into the object for the back end.
 */
interface CrewList {
  getRows: (filter: object) => Promise<ApiResponse<{ rows?: CrewRow[] }>>
  getCount: typeof countReceived
  /** The words around the count */
  head: [before: string, behind: string]
  filter: FilterGroup[]
  filterOf: (choices: Choices) => object
  removal: { button: string; success: string }
}

/** Keeps a refusal as it is. */
async function withRows<Row>(
  call: Promise<ApiResponse<{ rows?: Row[] }>>,
  show: (row: Row) => CrewRow,
): Promise<ApiResponse<{ rows?: CrewRow[] }>> {
  // The spread keeps whatever else the reply holds. Without `rows` the result has `rows:
  // undefined`, not an empty list, so a refusal doesn't pass for a list with nobody in it.
  const reply = await call
  return { ...reply, rows: reply.rows?.map(show) }
}

/**
 * `personRow` expects `name` and `level`, which an application calls `userName` and `shipLevel`.
 * They come after the spread so that they win over fields of the same name; `kind` is cleared
 * after the facts are made.
 */
function applicationRow(application: ReceivedApplication): CrewRow {
  const { id, userId, userName: name, shipLevel: level, createDate: note, tel } = application
  const person: CrewMember = { ...application, name, level }
  return {
    id,
    userId,
    facts: { ...personRow(person), kind: undefined },
    note,
    tel,
    // The application's own id, not the user's: the check afterwards looks for it among the
    // received applications.
    remove: () => deleteApplication(id, getReceived),
  }
}
const talentRow = (talent: TalentPoolEntry): CrewRow => ({
  id: talent.id,
  userId: talent.userId,
  facts: personRow(talent),
  note: talent.dateInfo,
  evaluated: Number(talent.isEvaluation) === 1,
  // Passes the whole entry, since `dropTalent` needs four of its fields.
  remove: () => dropTalent(talent),
})

/**
 * Taken by position: entries 0, 1, 3 and 5 of the dictionary, with the gaps skipping 2 and 4. If
 * its order changes, the filters below offer the wrong words without a type error.
 */
const [jobs, ships, , cards, , levels] = jobDictionary.map(({ content }) => content)

/**
 * `satisfies` checks both lists yet keeps `received` and `talents` as known keys.
 */
export const crewLists = {
  received: {
    // Each row is converted on arrival, so nothing after this sees a `ReceivedApplication`.
    getRows: (filter) => withRows(getReceived(filter), applicationRow),
    getCount: countReceived,
    head: ['共', '个申请记录'],
    filter: [
      { key: 'job', title: '职位筛选', options: jobs },
      { key: 'level', title: '证书等级', options: levels },
      { key: 'haveCard', title: '特殊证书', options: cards },
    ],
    filterOf: wantedOf,
    removal: { button: '删除', success: '删除成功' },
  },
  talents: {
    getRows: (filter) => withRows(getTalents(filter), talentRow),
    getCount: countTalents,
    head: ['简历数量：', ''],
    filter: [
      { key: 'browseStatus', title: '近期是否看过', options: ['本周看过', '本周未看过'] },
      { key: 'dynamicStatus', title: '活跃度', options: ['今日活跃', '本周活跃'] },
      // drawn as a slider
      { key: 'age', title: '年龄' },
      { key: 'job', title: '职位', options: jobs },
      { key: 'level', title: '证书等级', options: levels },
      { key: 'haveCard', title: '特殊证书', options: cards },
      { key: 'shipType', title: '船舶类型', options: ships },
    ],
    // Only the age is sent as a number: '45' becomes 45. An empty or undefined age is passed on as
    // it is, because `Number('')` would make it 0.
    filterOf: (choices) => {
      const { age, ...wanted } = wantedOf(choices)
      return { ...wanted, age: age && Number(age) }
    },
    removal: { button: '取消收藏', success: '取消成功' },
  },
} satisfies Record<string, CrewList>
