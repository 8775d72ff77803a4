/** All that differs between the lists of the two answering screens: one row each. */
import type { backEndLists } from './api'
import type { listRules } from './lists'
import type { Writes } from './record'
import type { OwnAnswers } from './types'

export type Screen = 'exercise-answer' | 'exercise-answers'

export interface Run {
  /** Where the questions come from, an exam or a list of the back end; the loaded bank when not set */
  source?: 'exam' | keyof typeof backEndLists
  rule?: keyof typeof listRules
  /** Answers given earlier that come with the list */
  brings?: 'answers' | 'simplifyanswers' | OwnAnswers
  /** They stand in the grid alone; the cards begin blank */
  blankCards?: true
  writes: Writes
  /** Opens in 背题 and can't be practised */
  recites?: true
  /** Composite questions come solved and are not answered again */
  solvesParts?: true
  breaking?: true
  hides?: true
  collects?: true
  /** The user may take questions off the list */
  removes?: true
  resets?: true
  /** The back end keeps a user's answers of this list too, which a reset clears */
  clearsBackEnd?: true
  /** The grid tells which questions are new or asked often */
  labels?: true
  /** Leaving leads to the summary of the run */
  summary?: true
}

const practice: Run = {
  writes: { bank: true, filtered: false, forgives: true },
  collects: true,
  resets: true,
}
const review: Run = { ...practice, source: 'exam', recites: true, resets: undefined }

const filtered: Run = {
  writes: { bank: true, filtered: true, forgives: false },
  hides: true,
  collects: true,
  resets: true,
}
/** A list that remembers the answers given in it. */
const remembering = (own: OwnAnswers): Pick<Run, 'brings' | 'writes'> => ({
  brings: own,
  writes: { ...filtered.writes, own },
})
const sprintOnly = { ...filtered.writes, bank: false }
const wrongOnes: Run = {
  ...filtered,
  ...remembering('myErrorAnswers'),
  rule: 'myError',
  hides: undefined,
  breaking: true,
  removes: true,
}
const collectedOnes: Run = {
  ...wrongOnes,
  ...remembering('collectAnswers'),
  rule: 'myCollect',
  collects: undefined,
}

const rows = {
  'exercise-answer': {
    notDone: {
      ...practice,
      rule: 'notDone',
      writes: { ...practice.writes, ordered: true },
      hides: true,
      resets: undefined,
      summary: true,
    },
    zhangjie: { ...practice, rule: 'zhangjie', brings: 'answers', summary: true },
    random: {
      ...practice,
      rule: 'random',
      brings: 'randomAnswer',
      blankCards: true,
      writes: { ...practice.writes, own: 'randomAnswer' },
      hides: true,
    },
    yicuo: { ...practice, rule: 'yicuo', breaking: true },
    chongci: { ...practice, source: 'chongci', hides: true },
    viewError: { ...review, breaking: true },
    lookBack: { ...review, labels: true },
    teacher: { ...review, labels: true, collects: undefined },
    myError: { ...practice, source: 'myError', breaking: true, removes: true },
    myCollect: { ...practice, source: 'myCollect', breaking: true, removes: true, collects: undefined },
  },
  'exercise-answers': {
    yizuo: { ...filtered, rule: 'yizuo', brings: 'answers', solvesParts: true, resets: undefined },
    yixing: { ...filtered, rule: 'yixing' },
    erxing: { ...filtered, rule: 'erxing' },
    sanxing: { ...filtered, rule: 'sanxing' },
    sixing: { ...filtered, rule: 'sixing' },
    wuxing: { ...filtered, rule: 'wuxing' },
    myHide: { ...filtered, rule: 'myHide' },
    myError: wrongOnes,
    myCollect: collectedOnes,
    newque: { ...filtered, rule: 'newque', ...remembering('newqueAnswers') },
    highque: { ...filtered, rule: 'highque', ...remembering('highqueAnswers') },
    tupian: { ...filtered, rule: 'tupian', ...remembering('tupianAnswers'), hides: undefined },
    relation: { ...filtered, rule: 'relation', clearsBackEnd: true },
    highcollect: { ...filtered, rule: 'highcollect', hides: undefined, breaking: true, clearsBackEnd: true },
    '500yizuo': {
      ...filtered,
      rule: '500yizuo',
      brings: 'simplifyanswers',
      solvesParts: true,
      resets: undefined,
    },
    '500weizuo': { ...filtered, rule: '500weizuo', writes: sprintOnly, resets: undefined },
    '500hide': { ...filtered, rule: '500hide', writes: sprintOnly },
  },
} satisfies Record<Screen, Record<string, Run>>

export type ListName<S extends Screen> = keyof (typeof rows)[S]

/** By the screen and by the `pageType` that its page is opened with */
export const runs: Record<Screen, Record<string, Run>> = rows
