import { type ModalOptions, type RichText, showModal } from '@/platform/modal'
import { type ApiResponse, done, tellFailure } from './ajax'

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
export function confirm({ text, yes, no, deed, ...options }: Question): Promise<boolean> {
  const action = async () => {
    const result = await deed?.().catch(tellFailure)
    return typeof result === 'object' ? done(result) : result
  }
  return showModal({ ...options, content: text, confirm: yes, cancel: no, action: deed && action })
}
