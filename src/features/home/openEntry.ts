import type { Component } from 'vue'
import { requireSignIn } from '@/common/session'
import { openPage, type QueryValues, redirectPage, untilLeft } from '@/platform/pageStack'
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
  /** Empty while the user is no registered student; nothing where that can't be found out, which the user is told */
  studentNumber: () => Promise<string | undefined>
}

function refuse(text: string): false {
  toast(text)
  return false
}

function goInstead(route: string, query?: QueryValues): false {
  openPage(route, query)
  return false
}

const steps: Record<Step, (context: HomeContext, entry: Entry) => boolean | Promise<boolean>> = {
  user: () => requireSignIn(),
  bank: ({ bank }, { noBank = '请选择题库' }) => Boolean(bank.contentsId) || refuse(noBank),
  async student({ studentNumber }) {
    const left = untilLeft()
    const number = await studentNumber()
    if (left.aborted) return false
    return number === '' ? goInstead('/pages/home/classroom/classroom') : number !== undefined
  },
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

export async function openEntry(entry: Entry, context: HomeContext): Promise<void> {
  for (const step of entry.steps ?? []) if (!(await steps[step](context, entry))) return
  const open = entry.redirects ? redirectPage : openPage
  open(entry.route, entry.query?.(context.bank))
}
