/** Dialogs of the phone: they lie over all pages and outlive a relaunch. One is open at a time, the others wait. */
import { closeDialog, showDialog } from 'vant'
import { h, type VNode } from 'vue'
import { takeBackPress } from './pageStack'

/** Text with words that matter: `['Removes ', { strong: 'all' }, ' answers']`. */
export type RichText = string | (string | { strong: string } | { red: string })[]

export interface ModalOptions {
  title?: string
  content?: RichText
  /** null: there is no way back, only the confirm button */
  cancel?: string | null
  confirm?: string
  /** The deed deletes something: its button is red */
  deletes?: boolean
  /** A warning sign stands above the title */
  warns?: boolean
  /** Runs on confirming, while the dialog stays with its button busy. False keeps it open */
  action?: () => Promise<unknown>
  /** Takes the dialog away when it has nothing to say any more; counts as cancelled */
  signal?: AbortSignal
}

function draw(content: RichText): string | (() => VNode) {
  if (typeof content === 'string') return content
  const pieces = content.map((piece) => {
    if (typeof piece === 'string') return piece
    return 'red' in piece ? h('b', { style: 'color: var(--red)' }, piece.red) : h('b', piece.strong)
  })
  return () => h('div', pieces)
}

function show(options: ModalOptions): Promise<boolean> {
  const { title, content = '', cancel = '取消', confirm = '确定', deletes, warns, action, signal } = options
  if (signal?.aborted) return Promise.resolve(false)
  return new Promise((resolve) => {
    let busy = false
    const answer = (confirmed: boolean) => {
      withdraw()
      signal?.removeEventListener('abort', dismiss)
      resolve(confirmed)
    }
    const dismiss = () => {
      if (busy) return
      closeDialog()
      answer(false)
    }
    const withdraw = takeBackPress(dismiss)
    signal?.addEventListener('abort', dismiss)
    showDialog({
      title,
      message: draw(content),
      className: [deletes && 'deletes', warns && 'warns'].filter(Boolean).join(' '),
      showCancelButton: cancel !== null,
      cancelButtonText: cancel ?? '',
      confirmButtonText: confirm,
      closeOnPopstate: false,
      beforeClose: async (pressed) => {
        if (pressed !== 'confirm' || !action) return true
        busy = true
        const done = await action().catch(() => false)
        busy = false
        return done !== false
      },
    }).then(
      () => answer(true),
      () => answer(false),
    )
  })
}

let last: Promise<unknown> = Promise.resolve()

/** Asks the user; true when confirmed, false when cancelled or closed by the back key. */
export function showModal(options: ModalOptions): Promise<boolean> {
  const answer = last.then(() => show(options))
  last = answer
  return answer
}
