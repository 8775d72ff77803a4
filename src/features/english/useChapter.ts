/** How far the user is in a chapter: kept on the back end answer by answer, found again at the next visit. */
import { computed, ref, shallowReactive } from 'vue'
import { type ApiResponse, accepted, done } from '@/common/ajax'
import { SendQueue } from '@/common/sendQueue'
import { userId } from '@/common/session'
import {
  type answerPaths,
  createAnchor,
  createRun,
  getAnchor,
  getQuestionIds,
  getSchedule,
  resetChapter,
  saveAnswer,
  saveWrongAnswer,
} from './api'
import { readAnswers, statusOf } from './marks'
import type { Answers, EnglishAnswerRecord } from './types'

type Id = number | string
type Ids = Pick<EnglishAnswerRecord, 'chapterExerciseId' | 'userExerciseId'>
type Waiting = { record: Omit<EnglishAnswerRecord, keyof Ids> } | { questionId: Id; wrong: string }

/** What was given to a question; the maps say how it stands afterwards. */
export interface Given {
  questionId: number
  /** From 0 */
  place: number
  answer: string
  score: Id
  errNum: 0 | 1
}

export interface ChapterOptions {
  /** Collections have no run of their own */
  collection?: boolean
  path?: keyof typeof answerPaths
  /** Each visit begins without the answers of the last one */
  fresh?: boolean
}

/** The data of a call that must have succeeded. */
const dataOf = async <Data>(call: Promise<ApiResponse<{ data?: Data }>>) => accepted(await call).data

/** The user's anchor in the chapter, made at the first visit, and a run of this visit under it. */
async function beginRun(chapter: Id): Promise<Ids> {
  const anchor = (await dataOf(getAnchor(chapter))) ?? (await dataOf(createAnchor(chapter)))?.id
  if (anchor === undefined) throw new Error(`no anchor in ${chapter}`)
  return { chapterExerciseId: anchor, userExerciseId: (await dataOf(createRun(anchor)))?.id ?? null }
}

function replace(map: Answers, entries: Answers = {}) {
  for (const id of Object.keys(map)) delete map[id]
  Object.assign(map, entries)
}

export function useChapter(chapter: Id, { collection, path = 'scored', fresh }: ChapterOptions = {}) {
  const ids = ref<number[]>([])
  const answers = shallowReactive<Answers>({})
  const wrong = shallowReactive<Answers>({})
  const slots = computed(() => ids.value.map((id) => ({ id, status: statusOf(id, answers, wrong) })))

  let run: Promise<Ids> | undefined
  /** Answers wait for it, the first question doesn't. */
  function runIds(): Promise<Ids> {
    if (collection) return Promise.resolve({ chapterExerciseId: null, userExerciseId: null })
    run ??= beginRun(chapter).catch((error) => {
      run = undefined
      throw error
    })
    return run
  }

  const queue = SendQueue.of<Waiting>(`englishAnswers_${userId()}_${chapter}`, async (entry) =>
    'wrong' in entry
      ? saveWrongAnswer(entry.questionId, entry.wrong)
      : saveAnswer({ ...entry.record, ...(await runIds()) }, path),
  )

  /** What has not been sent yet is newer than what the back end knows. */
  const unsent = () => queue.waiting.flatMap((entry) => ('record' in entry ? [entry.record] : [])).at(-1)

  /** Gives the place to go on at, from 0: behind the last answer. */
  async function open(): Promise<number> {
    const [list, schedule] = await Promise.all([
      dataOf(getQuestionIds(chapter)),
      fresh ? undefined : dataOf(getSchedule(chapter)),
    ])
    ids.value = list ?? []
    const { answerData, errAnswer, currIndex = 0 } = (fresh ? undefined : unsent()) ?? schedule ?? {}
    replace(answers, currIndex ? readAnswers(answerData) : {})
    replace(wrong, currIndex ? readAnswers(errAnswer) : {})
    runIds().catch((error) => console.error('practice run', error))
    void queue.flush()
    return currIndex
  }

  /** Every save carries all answers, as only the last one is given back. */
  function save({ place, ...given }: Given) {
    const record = {
      ...given,
      contentsId: Number(chapter),
      currIndex: place + 1,
      errAnswer: JSON.stringify(wrong),
      answerData: JSON.stringify(answers),
    }
    queue.add({ record })
  }

  return {
    ids,
    answers,
    wrong,
    slots,
    open,
    save,
    saveWrong: (questionId: Id, letter: string) => queue.add({ questionId, wrong: letter }),
    /** Starts the chapter over. False, or a failure, leaves everything as it was. */
    async reset(): Promise<boolean> {
      if (!(await queue.flush())) throw new Error('answers still wait for the network')
      if (!done(await resetChapter(chapter))) return false
      replace(answers)
      replace(wrong)
      // what is only heard stays one run
      if (path === 'scored') run = undefined
      runIds().catch((error) => console.error('practice run', error))
      return true
    },
  }
}

export type Chapter = ReturnType<typeof useChapter>
