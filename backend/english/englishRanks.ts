/** The ranks that English is learnt for, and what there is for each. */
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'

export type Department = 'deck' | 'engine' | 'radio' | 'galley'

export interface EnglishRank {
  id: number
  name: string
  department: Department
  /** General, examination, interview: the app relies on the order */
  contents: { id: number; name: string }[]
}

const rank = (id: number, name: string, department: Department): EnglishRank => ({
  id,
  name,
  department,
  contents: [
    { id: id + 1000, name: '听力与会话' },
    { id: id + 2000, name: '评估考试' },
    { id: id + 3000, name: '面试英语' },
  ],
})

export const ranks = [
  rank(600054, '991甲类船长', 'deck'),
  // the app shows the second and the third the other way round
  rank(600056, '993甲类三副', 'deck'),
  rank(600055, '992甲类大副', 'deck'),
  rank(600057, '994沿海船长', 'deck'),
  rank(600058, '995沿海大副', 'deck'),
  rank(600059, '996沿海三副', 'deck'),
  rank(600052, '轮机长/大管轮', 'engine'),
  rank(600064, '三管轮', 'engine'),
  rank(600061, '电子电气员', 'engine'),
  rank(600063, 'GMDSS', 'radio'),
  rank(600051, '值班水手', 'deck'),
  rank(600053, '值班机工', 'engine'),
  rank(600060, '电子技工', 'engine'),
  rank(600062, '厨师/乘务员', 'galley'),
]

/** By the account's id: the name of the rank that its user learns for */
const chosen = stored('english ranks', () => new Map<number, string>())

export const rankOf = ({ id }: Account) => ranks.find(({ name }) => name === chosen.get(id))

export function chooseRank(account: Account, name: string) {
  if (!ranks.some((rank) => rank.name === name)) return refused('职务不存在', 99999)
  chosen.set(account.id, name)
  return { code: 0, msg: '保存成功' }
}

export const englishRanks = (): Routes => ({
  'GET /revarad-api/school/english/typeList': () => ({ code: 200, data: ranks.map(({ id, name }) => ({ id, name })) }),
  'GET /revarad-api/school/english/list': ({ query }) => {
    const rows = ranks.find(({ id }) => String(id) === query.typeId)?.contents ?? []
    return { code: 200, total: rows.length, rows }
  },
})
