/** The paper that the teacher is putting together, kept from page to page until it is published. */
import { userId } from '@/common/session'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { type Composition, Method, type PaperForm, type PaperPart } from './paper'
import type { TeacherBank } from './types'

const KEY = 'paperMsgStr'

export interface PaperDraft extends Composition {
  /** Another teacher on this phone begins anew */
  user: number | ''
  bank: TeacherBank
  form?: PaperForm
  typeRows: PaperPart[]
  chapterRows: PaperPart[]
  /** The paper that has gone out of it: whoever steps back before the reply, and on again, still means that one */
  sent?: string
}

export function readDraft(): PaperDraft | undefined {
  const draft = getStorage<PaperDraft | ''>(KEY)
  return draft && draft.user === userId() ? draft : undefined
}

const write = (draft: PaperDraft) => setStorage(KEY, draft)

/** The rows stay until another bank is chosen. */
export function chooseBank(bank: TeacherBank): void {
  const draft = readDraft()
  const empty = {
    user: userId(),
    paper_type: Method.byType,
    is_question_random: false,
    is_option_random: false,
    typeRows: [],
    chapterRows: [],
  }
  write({ ...(draft?.bank.id === bank.id ? draft : empty), bank, sent: undefined })
}

export function changeDraft(changes: Partial<PaperDraft>): void {
  const draft = readDraft()
  if (draft) write({ ...draft, ...changes })
}

export const removeDraft = () => removeStorage(KEY)

export const rowsOf = ({ paper_type, typeRows, chapterRows }: PaperDraft) =>
  paper_type === Method.byChapter ? chapterRows : typeRows
