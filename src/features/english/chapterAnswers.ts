/** What was answered in the chapters, on its way to the back end. It needs no page: an earlier run may have left some. */
import { type ApiResponse, accepted } from '@/common/ajax'
import { queuesOf } from '@/common/sendQueue'
import { userId } from '@/common/session'
import { type answerPaths, createAnchor, createRun, getAnchor, saveAnswer, saveWrongAnswer } from './api'
import type { EnglishAnswerRecord } from './types'

type Id = number | string
type Ids = Pick<EnglishAnswerRecord, 'chapterExerciseId' | 'userExerciseId'>

interface Kept {
  record: Omit<EnglishAnswerRecord, keyof Ids>
  path?: keyof typeof answerPaths
  /** Collections have no run of their own */
  collection?: boolean
}
interface Wrong {
  questionId: Id
  wrong: string
}

/** The data of a call that must have succeeded. */
const dataOf = async <Data>(call: Promise<ApiResponse<{ data?: Data }>>) => accepted(await call).data

/** The user's anchor in the chapter, made at the first visit, and a run of this visit under it. */
async function beginRun(chapter: Id): Promise<Ids> {
  const anchor = (await dataOf(getAnchor(chapter))) ?? (await dataOf(createAnchor(chapter)))?.id
  if (anchor === undefined) throw new Error(`no anchor in ${chapter}`)
  return { chapterExerciseId: anchor, userExerciseId: (await dataOf(createRun(anchor)))?.id ?? null }
}

const runs = new Map<string, Promise<Ids>>()
const keyOf = (chapter: Id) => `${userId()}_${chapter}`
/** The next answer begins another one. */
export const endRun = (chapter: Id) => runs.delete(keyOf(chapter))

/** Answers wait for it, the first question doesn't. */
export function runOf(chapter: Id): Promise<Ids> {
  const key = keyOf(chapter)
  const run = runs.get(key) ?? beginRun(chapter)
  runs.set(key, run)
  run.catch(() => runs.get(key) === run && runs.delete(key))
  return run
}

/** The back end gives back the last record alone: one that comes late brings the maps of the newer one. */
function outdated(aside: Kept | Wrong, arrived: Kept | Wrong) {
  if (!('record' in aside && 'record' in arrived)) return aside
  if (aside.record.questionId === arrived.record.questionId) return undefined
  const { answerData, errAnswer, currIndex } = arrived.record
  return { ...aside, record: { ...aside.record, answerData, errAnswer, currIndex } }
}

export const chapterAnswers = queuesOf<Kept | Wrong>(
  'englishAnswers',
  async (entry, options, chapter) => {
    // earlier versions kept them here, too
    if ('wrong' in entry) return saveWrongAnswer(entry.questionId, entry.wrong, options)
    const run = entry.collection ? { chapterExerciseId: null, userExerciseId: null } : await runOf(chapter)
    return saveAnswer({ ...entry.record, ...run }, entry.path ?? 'scored', options)
  },
  { outdated },
)

/** For the editors' statistics: nothing waits for them. */
export const wrongAnswers = queuesOf<Wrong>(
  'englishErrors',
  ({ questionId, wrong }, options) => saveWrongAnswer(questionId, wrong, options),
  { quiet: true },
)
