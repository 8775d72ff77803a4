import type { Component } from 'vue'
import { requireSignIn } from '@/common/session'
import { openPractice } from '@/features/answering/routes'
import { openStudentForm } from '@/features/classes/routes'
import { untilLeft } from '@/platform/pageStack'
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
  open: (bank: HomeBank) => void
  /** In their order */
  steps?: Step[]
  /** Said where a bank is needed and none is selected */
  noBank?: string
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

const steps: Record<Step, (context: HomeContext, entry: Entry) => boolean | Promise<boolean>> = {
  user: () => requireSignIn(),
  bank: ({ bank }, { noBank = '请选择题库' }) => Boolean(bank.contentsId) || refuse(noBank),
  async student({ studentNumber }) {
    const left = untilLeft()
    const number = await studentNumber()
    if (left.aborted) return false
    if (number === '') openStudentForm()
    return Boolean(number)
  },
  // without chapters the bank is practised as a whole
  chapters({ bank: { haveChapter, contentsId, totalNum } }) {
    if (!haveChapter) openPractice({ list: 'zhangjie', bank: contentsId, count: totalNum })
    return haveChapter
  },
  // the answering screens take rank and subject from it
  storeName({ bank }) {
    setStorage('jkcontentsName', bank.contentsName)
    return true
  },
}

export async function openEntry(entry: Entry, context: HomeContext): Promise<void> {
  for (const step of entry.steps ?? []) if (!(await steps[step](context, entry))) return
  entry.open(context.bank)
}
