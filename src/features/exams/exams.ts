/** All that differs between the exams beyond their looks: one row each. */
import type { Route } from '@/platform/pageStack'
import { routes } from './routes'

export interface Exam {
  /** Gives the options of open questions a new order whenever they come up, if the user wants it so */
  reorders?: {
    /** Where the user's choice is kept, and what holds until there is one */
    key: string
    unset: boolean
    /** Also for questions that are reached by the grid */
    onJump?: true
  }
  /** The user may stop the clock */
  pauses?: true
  /** At the end of the time the paper is handed in without a word */
  endsAtOnce?: true
  /** What the phone's back key does: says that only a hand-in ends the exam, asks first, leaves, or nothing at all */
  back: 'refuses' | 'asks' | 'leaves' | 'ignored'
  /** Said while the paper is counted */
  counting?: string
  /** The page that follows, and the milliseconds until it does */
  next: Route
  wait: number
}

export const exams = {
  /** Over the downloaded bank: mock exams, quick tests, sprint papers */
  mock: {
    reorders: { key: 'mnautoRemoves', unset: false },
    pauses: true,
    back: 'refuses',
    next: routes.result,
    wait: 1500,
  },
  /** A teacher's paper, whose answers the back end keeps */
  classTest: {
    reorders: { key: 'mnautoRemoves', unset: false, onJump: true },
    pauses: true,
    back: 'asks',
    next: routes.result,
    wait: 0,
  },
  /** As it will be at the official examination */
  room: {
    reorders: { key: 'newoptFlag', unset: true },
    back: 'ignored',
    next: '/pages/exercise/test-start/submit-test-paper/submit-test-paper',
    wait: 1500,
  },
  /** Spoken and written English, kept by the back end */
  english: {
    pauses: true,
    endsAtOnce: true,
    back: 'leaves',
    counting: '交卷评分中，请耐心等待',
    next: '/pages/exercise/english-home/exam-situation/exam-situation',
    wait: 0,
  },
} satisfies Record<string, Exam>
