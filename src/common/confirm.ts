import { type ModalOptions, type RichText, showModal } from '@/platform/modal'
import { refreshPage } from '@/platform/pageStack'
import { type ApiResponse, accepted, tellFailure } from './ajax'
import { inTime } from './network'

export interface Question extends Pick<ModalOptions, 'title' | 'deletes'> {
  /** May hold bold and red words: `['将删除', { red: '全部' }, '记录']` */
  text: RichText
  yes?: string
  /** null: there is only one button */
  no?: string | null
  /** Runs on yes, while the dialog stays. A refusal, a failure or false keeps it open */
  deed?: () => Promise<ApiResponse | boolean | undefined>
}

/** Asks the user. True once the answer is yes and the deed, where there is one, is done. */
export async function confirm({ text, yes, no, deed, ...options }: Question): Promise<boolean> {
  let running: Promise<boolean> | undefined
  let tried: Promise<boolean> | undefined
  const forget = () => {
    running = undefined
  }
  const run = async () => {
    const result = await deed?.()
    return typeof result === 'object' ? Boolean(accepted(result)) : result !== false
  }
  // on a dead line the dialog is given back early: yes again waits for what is on its way, and does nothing twice
  const action = () => {
    if (!running) {
      running = run()
      tried = running
      running.then((isDone) => isDone || forget(), forget)
    }
    return inTime(running).catch(tellFailure)
  }
  const isDone = await showModal({ ...options, content: text, confirm: yes, cancel: no, action: deed && action })
  // the user has given up, but it may have arrived: the page behind reads again
  if (!isDone) tried?.catch(() => false).then(refreshPage)
  return isDone
}
