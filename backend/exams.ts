/** What the mock exams ask for: the sections of a bank, the user's own paper rules, what the next exam may bring. */
import type { Account } from './accounts.ts'
import { savedExams } from './practice.ts'
import { ranks } from './question-banks/catalogue.ts'
import { makeBank } from './question-banks/make.ts'
import { type Routes, refused, signedIn } from './server.ts'
import { stored } from './stored.ts'

const PUBLISHED = '2025-06-16 09:30:00'
const LATEST = 10

/**
 * Nothing is converted: 0 and 3 pass, but the text "3" doesn't.
 */
const isCount = (value: unknown) => Number.isInteger(value) && Number(value) >= 0
/**
 * An empty list gives 0, where the division would give NaN.
 */
const average = (numbers: number[]) =>
  numbers.length ? Math.round(numbers.reduce((sum, number) => sum + number, 0) / numbers.length) : 0

export function exams(env: Record<string, string>): Routes {
  const made = new Map<string, ReturnType<typeof makeBank>>()
  /** By user and bank */
  const rules = stored('paperRules', () => new Map<Account, Map<string, Record<string, number>>>())

  // Looks a bank up by its number as text, so 7 and "7" find the same one. Its content is made on
  // first demand and kept for later calls; an unknown number gives undefined, which each route
  // turns into its own answer.
  function find(id: unknown) {
    const key = String(id)
    const known = made.get(key)
    if (known) return known
    for (const { name, banks } of ranks) {
      const bank = banks.find((bank) => String(bank.id) === key)
      if (!bank) continue
      const content = makeBank(bank, name, { number: 0, updateTime: PUBLISHED }, env.VITE_TITLE_KEY ?? '')
      made.set(key, content)
      return content
    }
  }
  const sectionsOf = (id: unknown) => find(id)?.contents.map(({ id, name, qnum }) => ({ id, name, qnum }))

  return {
    'POST /services/api/section_list/': ({ body }) => {
      const sections = sectionsOf(body.content_id)
      return sections ? { code: 0, data: sections } : refused('题库不存在')
    },
    'GET /revarad-api/question/sectionList': ({ query }) => {
      const rows = sectionsOf(query.contentsId)
      return rows ? { code: 200, rows, total: rows.length } : refused('题库不存在')
    },

    'GET /services/api/user_test_setting/': signedIn(({ account, query }) => {
      // The rule travels as JSON text inside the JSON reply. Users are told apart by their account
      // object itself, not by its number.
      const rule = rules.get(account)?.get(String(query.content))
      return rule ? { count: 1, results: [{ rule: JSON.stringify(rule) }] } : { count: 0, results: [] }
    }),
    'POST /services/api/create_rule_test_paper/': signedIn(({ account, body }) => {
      const sections = sectionsOf(body.content_id)
      if (!sections) return refused('题库不存在')
      const counts = Object.entries(body.rule ?? {})
      // One unknown section or one bad count refuses the whole rule. Keys of an object are text,
      // so the section's number is compared as text too.
      const isKnown = ([id, count]: [string, unknown]) =>
        isCount(count) && sections.some((section) => String(section.id) === id)
      if (!counts.every(isKnown)) return refused('出题规则有误')
      // A manual paper needs at least one section in its rule, and an automatic one must come
      // without any.
      if (Boolean(body.is_manual) !== counts.length > 0) return refused('出题规则与组卷方式不符')
      // The user's rules for other banks are copied along. An automatic paper is saved as an empty
      // rule, which replaces an earlier manual one and is still found when asked for.
      rules.set(account, new Map(rules.get(account)).set(String(body.content_id), body.rule ?? {}))
      return { code: 0, msg: '保存成功' }
    }),

    'POST /services/api/get_pass_rate_summary/': signedIn(({ account }) => {
      const points = savedExams(account).map(({ score }) => score)
      // Counts on the exams coming newest first. The average of the latest ten stays 0 until there
      // are ten: with nine exams only the overall average is filled.
      const latest = points.slice(0, LATEST)
      return {
        code: 0,
        data: {
          avg_total_points: average(points),
          avg_10_total_points: latest.length === LATEST ? average(latest) : 0,
          results: latest.map((total_points) => ({ total_points })),
        },
      }
    }),

    'GET /services/api/testpapermodel/': ({ query }) => {
      // An unknown bank gives an empty list here, not a refusal as in the routes below.
      const paper = find(query.contents)?.paper
      return { count: paper ? 1 : 0, results: paper ? [{ rank: paper.apply_object }] : [] }
    },

    'GET /revarad-api/question/selectWillTest/:bank': ({ params }) => {
      const bank = find(params.bank)
      return bank
        ? { code: 200, data: { updateTime: PUBLISHED, qnum: bank.summary.contents.qnum } }
        : refused('题库不存在')
    },
    'GET /revarad-api/question/selectExaminationRules/:bank': ({ params }) => {
      const bank = find(params.bank)
      return bank ? { code: 200, data: { duration: bank.paper.duration } } : refused('题库不存在')
    },
  }
}
