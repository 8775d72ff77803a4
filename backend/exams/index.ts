/** What the mock exams ask for: the sections of a bank, the user's own paper rules, what the next exam may bring. */

import { bestScores, savedExams, savedExamsOf } from '../banks/practiceRecords.ts'
import { contentWith, sectionsOf } from '../banks/published.ts'
import { sampleQuestions } from '../banks/questions.ts'
import { classAttempts } from '../classes/attempts.ts'
import { handInEnglishTest, saveEnglishAnswer } from '../english/mockTests.ts'
import type { Account } from '../shared/accounts.ts'
import { type Routes, refused, signedIn } from '../shared/server.ts'
import { stored } from '../shared/stored.ts'
import { userExams } from './userExams.ts'

/**
 * The average of recent exams is given only once there are this many; until then it is reported as
 * 0.
 */
const LATEST = 10

/** Colleagues who practise without this phone's user */
const others = ['周建国', '林浩', '王志强', '黄海涛', '吴晓峰', '赵磊', '孙立群', '郑文杰']

/**
 * Number.isInteger turns down text such as "3" as well as fractions, so a count has to arrive as a
 * JSON number; zero is allowed.
 */
const isCount = (value: unknown) => Number.isInteger(value) && Number(value) >= 0
/**
 * Rounded to a whole number, so 70 and 75 give 73. An empty list gives 0, where the division would
 * give NaN.
 */
const average = (numbers: number[]) =>
  numbers.length ? Math.round(numbers.reduce((sum, number) => sum + number, 0) / numbers.length) : 0

export function exams(env: Record<string, string>): Routes[] {
  const titleKey = env.VITE_TITLE_KEY ?? ''
  /** By user and bank */
  const rules = stored('paperRules', () => new Map<Account, Map<string, Record<string, number>>>())

  const find = (id: unknown) => contentWith(id, titleKey)
  // One object takes both the saved answers and the hand-ins; the two routes turn to it only when
  // the English module returns null or undefined.
  const papers = classAttempts(sampleQuestions(titleKey))

  const routes: Routes = {
    // what becomes of a test's answers is up to whoever set it
    'POST /services/api/function/save_answer/': signedIn(
      ({ account, body }) => saveEnglishAnswer(account, body) ?? papers.saveAnswer(account, body),
    ),
    'POST /services/api/submit_answer/': signedIn(
      ({ account, body }) => handInEnglishTest(account, body) ?? papers.submit(account, body),
    ),

    'GET /revarad-api/question/sectionList': ({ query }) => {
      const rows = sectionsOf(query.contentsId, titleKey)
      return rows ? { code: 200, rows, total: rows.length } : refused('题库不存在')
    },

    'GET /services/api/user_test_setting/': signedIn(({ account, query }) => {
      // Keys are text on both sides, since the bank's id may come as a number when the rule is
      // saved. The rule goes out as a JSON string inside the result, so the caller has to parse it
      // once more.
      const rule = rules.get(account)?.get(String(query.content))
      return rule ? { count: 1, results: [{ rule: JSON.stringify(rule) }] } : { count: 0, results: [] }
    }),
    'POST /services/api/create_rule_test_paper/': signedIn(({ account, body }) => {
      const sections = sectionsOf(body.content_id, titleKey)
      if (!sections) return refused('题库不存在')
      const counts = Object.entries(body.rule ?? {})
      // Object keys are text, so section ids are turned into text before the comparison. A single
      // unknown section or bad count refuses the whole rule.
      const isKnown = ([id, count]: [string, unknown]) =>
        isCount(count) && sections.some((section) => String(section.id) === id)
      if (!counts.every(isKnown)) return refused('出题规则有误')
      // A manual paper needs at least one entry and an automatic one must have none. An empty rule
      // gets this far because every() holds for an empty list; an entry with count 0 still counts
      // as an entry.
      if (Boolean(body.is_manual) !== counts.length > 0) return refused('出题规则与组卷方式不符')
      // The user's rules for other banks are copied and this bank's rule is replaced; for a first
      // rule, new Map(undefined) starts empty. An automatic choice is stored as {} and is later
      // reported with count 1.
      rules.set(account, new Map(rules.get(account)).set(String(body.content_id), body.rule ?? {}))
      return { code: 0, msg: '保存成功' }
    }),

    'POST /services/api/get_pass_rate_summary/': signedIn(({ account }) => {
      const points = savedExams(account).map(({ score }) => score)
      // Relies on savedExams giving the newest first. slice also makes a copy, so the reverse
      // below leaves points as they are.
      const latest = points.slice(0, LATEST)
      return {
        code: 0,
        data: {
          avg_total_points: average(points),
          avg_10_total_points: latest.length === LATEST ? average(latest) : 0,
          // as they were taken, the last one at the end
          results: latest.reverse().map((total_points) => ({ total_points })),
        },
      }
    }),

    'GET /revarad-api/question/scoresRanking/:bank': ({ params }) => {
      // Scores fall by 3 from place to place, less 0 to 2 depending on the bank: for bank 31 the
      // first gets 97 - 0 - 1 = 96 and the eighth 97 - 21 - 1 = 75.
      const scores = others.map((name, place) => ({ name, score: 97 - place * 3 - (Number(params.bank) % 3) }))
      const rows = [...scores, ...bestScores(params.bank)].sort((a, b) => b.score - a.score)
      return {
        code: 200,
        rows: rows.map(({ name, score }) => ({ name, totalPoints: `${Number(score.toFixed(1))}分` })),
      }
    },
    'GET /revarad-api/question/selectRankingList/:bank': signedIn(({ account, params }) => {
      const saved = savedExamsOf(account, params.bank)
      const sum = (count: (exam: (typeof saved)[number]) => number) => saved.reduce((all, exam) => all + count(exam), 0)
      // Kept in a variable because it is both reported and subtracted: 100 scored questions with
      // 12 errors give 88 correct ones.
      const errors = sum(({ errorCount }) => errorCount)
      return {
        code: 200,
        data: {
          avgNum: average(saved.map(({ score }) => score)),
          validNum: saved.length,
          examErrNum: errors,
          correctNum: sum(({ questionScores }) => Object.keys(questionScores).length) - errors,
        },
      }
    }),
    'GET /revarad-api/question/selectGradeRankingList/:bank': signedIn(({ account, params }) => ({
      code: 200,
      rows: savedExamsOf(account, params.bank).map(({ score, usedTime, examTime }) => ({
        totalPoints: Number(score.toFixed(2)),
        consumTime: `${Math.floor(usedTime / 60)}分${usedTime % 60}秒`,
        startDate: examTime,
        designation: find(params.bank)?.paper.name ?? '',
      })),
    })),

    'GET /services/api/testpapermodel/': ({ query }) => {
      const paper = find(query.contents)?.paper
      return { count: paper ? 1 : 0, results: paper ? [{ rank: paper.apply_object }] : [] }
    },

    'GET /revarad-api/question/selectWillTest/:bank': ({ params }) => {
      const bank = find(params.bank)
      return bank
        ? { code: 200, data: { updateTime: bank.version.updateTime, qnum: bank.summary.contents.qnum } }
        : refused('题库不存在')
    },
    'GET /revarad-api/question/selectExaminationRules/:bank': ({ params }) => {
      const bank = find(params.bank)
      return bank ? { code: 200, data: { duration: bank.paper.duration } } : refused('题库不存在')
    },
  }
  return [routes, userExams()]
}
