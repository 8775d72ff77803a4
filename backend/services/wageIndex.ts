/** The releases of the seafarers' wage index. All figures are samples. */
import { page } from '../shared/legal.ts'
import type { Routes } from '../shared/server.ts'

/** Month, and the index with 1000 as its base */
const releases: [month: string, index: number][] = [
  ['2026年11月', 1186.4],
  ['2026年10月', 1181.9],
  ['2026年9月', 1179.2],
  ['2026年8月', 1183.5],
  ['2026年7月', 1176.8],
  ['2026年6月', 1171.3],
]

const release = (at: number) => {
  const found = releases[at]
  if (!found) return undefined
  const [month, index] = found
  const before = releases[at + 1]?.[1]
  const change = before ? `，较上月${index < before ? '下跌' : '上涨'}${Math.abs(index - before).toFixed(1)}点` : ''
  return page(`中国（上海）国际海员薪酬指数（${month}）`, [
    `${month}综合指数为${index.toFixed(1)}点${change}。`,
    `高级船员分指数${(index * 1.04).toFixed(1)}点，普通船员分指数${(index * 0.93).toFixed(1)}点。`,
    '本页为示例数据，不作为签订合同的依据。',
  ])
}

export const wageIndex = (): Routes => ({
  'GET /revarad-api/home/getSalaryList': ({ origin }) => {
    const rows = releases.map(([month], at) => ({
      title: `国际海员薪酬指数（${month}）`,
      linkUrl: `${origin}/file-host/wage-index/${at}.html`,
    }))
    // what is announced has no page yet
    return { code: 200, data: [...rows, { title: '2027年指数编制说明（即将发布）', linkUrl: '' }] }
  },
  'GET /file-host/wage-index/:name': ({ params }) => release(Number.parseInt(params.name ?? '', 10)),
})
