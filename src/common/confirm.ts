import { type ModalOptions, type RichText, showModal } from '@/platform/modal'
import { emitLate } from '@/platform/pageStack'
import { type ApiResponse, accepted, tellFailure } from './ajax'
import { inTime } from './network'

export interface Question extends Pick<ModalOptions, 'title' | 'deletes'> {
  /** May hold bold and red words: `['将删除', { red: '全部' }, '记录']` */
  text: RichText
  yes?: string
  no?: string
  /**
   * Runs on yes, while the dialog stays. A refusal, a failure or false keeps it open, also 15 seconds of silence: then the
   * next yes is a second try, of which `once` makes one deed
   */
  deed?: () => Promise<ApiResponse | boolean | undefined>
}

/** Asks the user. True once the answer is yes and the deed, where there is one, is done. */
export async function confirm({ text, yes, no, deed, ...options }: Question): Promise<boolean> {
  let hasFailed = false
  const run = async (work: NonNullable<typeof deed>) => {
    hasFailed = true
    const result = await inTime(work())
    hasFailed = typeof result === 'object' ? !accepted(result) : result === false
    return !hasFailed
  }
  const action = deed && (() => run(deed).catch(tellFailure))
  const isDone = await showModal({ ...options, content: text, confirm: yes, cancel: no, action })
  // it may have been done all the same: the page behind reads again
  if (hasFailed) emitLate()
  return isDone
}
