/** How far the user is in a chapter: kept on the back end answer by answer, found again at the next visit. */
import { shallowReactive } from 'vue'
import { accepted, done } from '@/common/ajax'
import { SOON } from '@/common/sendQueue'
import { type answerPaths, getSchedule, resetChapter } from './api'
import { chapterAnswers, endRun, runOf, wrongAnswers } from './chapterAnswers'
import { readAnswers } from './marks'
import type { Answers } from './types'

type Id = number | string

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
  /** The call that starts it over, where it isn't that of the chapters */
  reset?: typeof resetChapter
}

function replace(map: Answers, entries: Answers = {}) {
  for (const id of Object.keys(map)) delete map[id]
  Object.assign(map, entries)
}

export function useChapter(
  chapter: Id,
  { collection, path = 'scored', fresh, reset = resetChapter }: ChapterOptions = {},
) {
  const answers = shallowReactive<Answers>({})
  const wrong = shallowReactive<Answers>({})

  const queue = chapterAnswers(chapter)
  // each visit has a run of its own
  endRun(chapter)
  const begin = () => collection || runOf(chapter).catch((error) => console.error('practice run', error))

  /** What has not been sent yet is newer than what the back end knows. */
  const unsent = () => queue.waiting.flatMap((entry) => ('record' in entry ? [entry.record] : [])).at(-1)

  /** Gives the place to go on at, from 0: behind the last answer. */
  async function open(): Promise<number> {
    const schedule = fresh ? undefined : accepted(await getSchedule(chapter))
    const { answerData, errAnswer, currIndex = 0 } = (fresh ? undefined : unsent()) ?? schedule?.data ?? {}
    replace(answers, currIndex ? readAnswers(answerData) : {})
    replace(wrong, currIndex ? readAnswers(errAnswer) : {})
    void begin()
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
    queue.add({ record, path, collection })
  }

  return {
    answers,
    wrong,
    open,
    save,
    saveWrong: (questionId: Id, letter: string) => wrongAnswers().add({ questionId, wrong: letter }),
    /** Starts the chapter over. False, or a failure, leaves everything as it was. */
    async reset(): Promise<boolean> {
      await queue.flush(SOON)
      if (!done(await reset(chapter))) return false
      // what could not be saved before would bring it back
      queue.clear()
      replace(answers)
      replace(wrong)
      // what is only heard stays one run
      if (path === 'scored') endRun(chapter)
      void begin()
      return true
    },
  }
}

export type Chapter = ReturnType<typeof useChapter>
