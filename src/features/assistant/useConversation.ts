/**
 * The conversation of the assistant's tab. One answer at a time comes over a socket and is typed out; it goes on, and is
 * saved, while the user is elsewhere. Whatever the network does, the exchange ends and the question isn't lost.
 */
import { computed, onScopeDispose, reactive, ref, shallowRef, toRef, watch } from 'vue'
import { attempt, done, reasonOf, tellFailure } from '@/common/ajax'
import { readList } from '@/common/listReply'
import { ofUser, requireSignIn, userId } from '@/common/session'
import { useToast } from '@/common/submitOnce'
import { useTypingOut } from '@/common/typingOut'
import { networkType } from '@/platform/device'
import { useSocket } from '@/platform/socket'
import { getStorage, removeStorage } from '@/platform/storage'
import { toast, whileSlow } from '@/platform/toast'
import { type StreamSession, startStream } from './api'
import { handedOver, listExchanges, saveAnswer } from './exchanges'
import { readFrame } from './frames'
import { replaceNames } from './nameReplacements'
import type { Exchange } from './types'

export interface Entry {
  key: number
  question: string
  /** It holds a practice question, with that one's markup */
  quotes?: boolean
  /** What has arrived, as it is shown and saved in the end */
  answer: string
  typed: string
  time: string
  kind: 'live' | 'sample' | 'stored'
  /** `stopped` by the user, `cut` by the line; `replaced`: a fixed sentence stands in place of the answer */
  state: 'searching' | 'typing' | 'complete' | 'stopped' | 'cut' | 'replaced'
  /** Of its record on the back end, once it has one */
  id?: number
  opinion?: 'liked' | 'disliked'
  /** The user has nothing more to say of it */
  reported?: boolean
}

/** As the back end writes its own, without leading zeros */
const timeOf = (now: Date) =>
  `${now.getFullYear()}-${now.getMonth() + 1}-${now.getDate()} ${now.getHours()}:${now.getMinutes()}:${now.getSeconds()}`

/** Milliseconds of silence before the first word after which the user has the question back */
const PATIENCE = 15_000

let lastKey = 0
function newEntry(entry: Pick<Entry, 'question' | 'kind' | 'state'> & Partial<Entry>): Entry {
  lastKey += 1
  return reactive({
    key: lastKey,
    answer: '',
    typed: '',
    time: timeOf(new Date()),
    ...entry,
  })
}

async function hasNetwork(): Promise<boolean> {
  const type = await networkType().catch(() => undefined)
  if (type === undefined) toast('网络状态获取失败，请稍后重试')
  if (type === 'none') toast('网络异常，请检查网络后重试')
  return type !== undefined && type !== 'none'
}

/** Signing in starts the app anew; the question that led there is still in the input then. */
const kept = ofUser(() => ({ draft: '' }))

export function useConversation() {
  // an answer goes on while the user is elsewhere, in an exam perhaps
  const tell = useToast()
  const draft = toRef(kept, 'draft')
  const entries = ref<Entry[]>([])
  const busy = ref(false)
  /** The one that is being answered, or was last */
  const current = shallowRef<Entry>()
  /** All of its answer has arrived; `cut`: all that will */
  let arrived: 'part' | 'all' | 'cut' = 'part'
  let waiting: ReturnType<typeof setTimeout> | undefined

  const connect = useSocket()
  let hangUp = () => {}
  const typing = useTypingOut()
  const isShown = (entry: Entry) => entries.value.some(({ key }) => key === entry.key)

  function begin(entry: Entry): void {
    // a fixed sentence that is still being typed is read to its end
    if (current.value?.state === 'replaced') current.value.typed = current.value.answer
    arrived = 'part'
    current.value = entry
    typing.typeOut(entry.answer)
    entries.value.push(entry)
  }

  function save(entry: Entry, answer: string): void {
    saveAnswer(entry.question, answer, (reply) => {
      if (done(reply)) entry.id = reply.data?.id
      else tell(reasonOf(reply))
    })
  }

  /** Saving costs a credit: what the line has cut is asked for again, and paid then. */
  function end(entry: Entry, state: 'complete' | 'stopped' | 'cut', answer = entry.answer): void {
    typing.stop()
    hangUp()
    entry.state = state
    busy.value = false
    if (state === 'cut') draft.value ||= entry.question
    if (entry.kind !== 'sample' && state !== 'cut') save(entry, answer)
  }

  /** Ends the exchange once all is typed; nobody waits for the typing of an answer that isn't shown any more. */
  function endWhenTyped(): void {
    const entry = current.value
    if (entry?.state !== 'typing' || arrived === 'part') return
    if (entry.typed !== entry.answer && isShown(entry)) return
    end(entry, arrived === 'cut' ? 'cut' : 'complete')
  }
  watch(
    typing.text,
    (text) => {
      if (!current.value) return
      current.value.typed = text
      endWhenTyped()
    },
    { flush: 'sync' },
  )

  function replace(entry: Entry, text: string): void {
    busy.value = false
    Object.assign(entry, { state: 'replaced', answer: text })
    typing.grow(text)
  }

  function hear(entry: Entry, message: string, received: string): string {
    const heard = readFrame(message)
    if (!heard) return received
    clearTimeout(waiting)
    if ('instead' in heard) {
      hangUp()
      const { text, after } = heard.instead
      if (after) waiting = setTimeout(replace, after, entry, text)
      else replace(entry, text)
      return received
    }
    const whole = received + heard.part
    Object.assign(entry, { state: 'typing', answer: replaceNames(whole) })
    if (heard.last) {
      arrived = 'all'
      hangUp()
    }
    typing.grow(entry.answer)
    endWhenTyped()
    return whole
  }

  /** The socket ended before the answer did. What has arrived is kept; without a word of it the question goes back. */
  function breakOff(entry: Entry | undefined): void {
    tell('网络异常，请稍后重试')
    if (entry?.state === 'typing') {
      arrived = 'cut'
      endWhenTyped()
      return
    }
    if (entry) {
      entries.value = entries.value.filter(({ key }) => key !== entry.key)
      draft.value = entry.question
    }
    busy.value = false
  }

  function open({ wssUrl, body }: StreamSession, question: string): void {
    const socket = connect(wssUrl, PATIENCE)
    hangUp = () => socket.close()
    let entry: Entry | undefined
    let received = ''
    socket.on('open', () => {
      const [first, ...others] = body.messages
      socket.send(JSON.stringify({ ...body, messages: [{ ...first, content: question }, ...others] }))
      entry = newEntry({ question, kind: 'live', state: 'searching' })
      draft.value = ''
      begin(entry)
      waiting = setTimeout(() => {
        hangUp()
        breakOff(entry)
      }, PATIENCE)
    })
    socket.on('message', (message) => {
      if (entry) received = hear(entry, message, received)
    })
    socket.on('end', () => {
      clearTimeout(waiting)
      breakOff(entry)
    })
  }

  async function ask(question: string): Promise<boolean> {
    if (!(await hasNetwork())) return false
    const reply = await attempt(startStream(question))
    if (!reply) return false
    if (!reply.data) throw new Error('no session for an answer')
    open(reply.data, question)
    return true
  }

  async function send(): Promise<void> {
    if (busy.value) return
    if (!draft.value.trim()) {
      draft.value = ''
      toast('不能发送空白信息')
      return
    }
    if (!requireSignIn()) return
    busy.value = true
    removeStorage(handedOver.id)
    const underWay = await ask(draft.value).catch(tellFailure)
    if (!underWay) busy.value = false
  }

  function askSample({ title, answer }: { title: string; answer: string }): void {
    if (busy.value) return
    busy.value = true
    removeStorage(handedOver.id)
    begin(newEntry({ question: title, answer, kind: 'sample', state: 'typing' }))
    arrived = 'all'
  }

  function stop(): void {
    const entry = current.value
    if (entry?.state === 'typing') end(entry, arrived === 'cut' ? 'cut' : 'stopped', entry.typed)
  }

  /** Shows the exchange that the user chose in one of the lists. */
  async function openHandedOver(): Promise<void> {
    const id = getStorage<number | ''>(handedOver.id)
    if (id === '' || userId() === '') return
    const [exchange] = readList<Exchange>(await whileSlow(listExchanges({ id }))).rows
    // on a slow line the user may have asked something else, or chosen another
    if (getStorage(handedOver.id) !== id) return
    removeStorage(handedOver.id)
    if (!exchange) return
    const { id: ownId, ask: question, ask_type, creation: time, is_like } = exchange
    const answer = exchange.answer ?? ''
    const opinion = ({ 1: 'liked', 2: 'disliked' } as const)[Number(is_like)]
    const quotes = ask_type !== '知识问答'
    const entry = { id: ownId, question, quotes, answer, typed: answer, time, opinion }
    entries.value = [newEntry({ ...entry, kind: 'stored', state: 'complete' })]
    endWhenTyped()
  }

  onScopeDispose(() => clearTimeout(waiting))

  return {
    entries,
    draft,
    busy,
    canStop: computed(() => busy.value && current.value?.state === 'typing' && isShown(current.value)),
    send,
    askSample,
    stop,
    openHandedOver,
    startAnew: () => {
      entries.value = []
    },
  }
}
