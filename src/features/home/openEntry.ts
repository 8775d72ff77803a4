import type { Component } from 'vue'
import { requireSignIn } from '@/common/session'
import { openPage, type QueryValues, redirectPage } from '@/platform/pageStack'
import { setStorage } from '@/platform/storage'
import { toast } from '@/platform/toast'
import type { HomeBank } from './homeBank'

/** What stands between a tap and the page. The first that answers false ends the tap. */
type Step = 'user' | 'bank' | 'chapters' | 'student' | 'storeName'

export interface Entry {
  text: string
  /** The line below the text */
  note?: string
  icon?: Component
  route: string
  query?: (bank: HomeBank) => QueryValues
  /** In their order */
  steps?: Step[]
  /** Said where a bank is needed and none is selected */
  noBank?: string
  /** Closes the present page */
  redirects?: true
}

export interface HomeContext {
  bank: HomeBank
  /** Empty while the user is no registered student */
  student_no: string
}

function refuse(text: string): false {
  toast(text)
  return false
}

function goInstead(route: string, query?: QueryValues): false {
  openPage(route, query)
  return false
}

const steps: Record<Step, (context: HomeContext, entry: Entry) => boolean> = {
  user: () => requireSignIn(),
  bank: ({ bank }, { noBank = '请选择题库' }) => Boolean(bank.contentsId) || refuse(noBank),
  student: ({ student_no }) => student_no !== '' || goInstead('/pages/home/classroom/classroom'),
  // without chapters the bank is practised as a whole
  chapters: ({ bank: { haveChapter, contentsId, totalNum } }) =>
    haveChapter ||
    goInstead('/pages/exercise/exercise-answer', { id: contentsId, num: totalNum, pageType: 'zhangjie' }),
  // the answering screens take rank and subject from it
  storeName({ bank }) {
    setStorage('jkcontentsName', bank.contentsName)
    return true
  },
}

export function openEntry(entry: Entry, context: HomeContext): void {
  const open = entry.redirects ? redirectPage : openPage
  if ((entry.steps ?? []).every((step) => steps[step](context, entry))) open(entry.route, entry.query?.(context.bank))
}
