/** One running exam: its questions, the place, the clock, what an answer does, and the one way out. */
import { computed, ref, shallowReactive, shallowRef, watch } from 'vue'
import { hasNoReply, Refusal, tellFailure } from '@/common/ajax'
import { clockText } from '@/common/clockText'
import { useCountdown } from '@/common/countdown'
import { leaveAfter, useEnding } from '@/common/submitOnce'
import type { QuestionSlot } from '@/components/jump-grid/slots'
import { type Answer, type AnswerMap, prepareQuestion, type SubQuestion } from '@/features/answering'
import { type ModalOptions, showModal } from '@/platform/modal'
import { onPage } from '@/platform/page'
import { goBack, type HandOver, type QueryValues, redirectPage } from '@/platform/pageStack'
import { toast, whileLoading } from '@/platform/toast'
import type { QuestionRecord } from '@/store'
import type { Exam } from './exams'
import { inOrder, toBank, toShown } from './optionOrder'
import type { AnswerStore, OpenedExam } from './types'
import { useOptionOrders } from './useOptionOrders'

const ANSWERED = 1
/** The type of question that an exam shows without its options */
const WITHOUT_CHOICES = 5
/** Seconds */
const KEPT_EVERY = 15
/** So many questions before it is needed the next page of a paper is fetched */
const AHEAD = 3

/** `handOn`: goes to the next page besides the result. */
export function useExam(exam: Exam, store: AnswerStore, handOn?: HandOver) {
  /** `none`: there is no paper, so there is nothing to time and nothing to hand in */
  const state = ref<'loading' | 'ready' | 'none' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  const questions = shallowRef<(QuestionRecord | undefined)[]>([])
  const slots = shallowRef<QuestionSlot[]>([])
  /** In the bank's letters */
  const answers = shallowReactive<AnswerMap>({})
  const index = ref(0)
  const paused = ref(false)
  const handovering = ref(false)
  /** The question that was needed last could not be fetched */
  const fetchFailed = ref(false)
  const answered = computed(() => slots.value.filter(({ status }) => status === ANSWERED).length)
  const current = computed(() => questions.value[index.value])
  const clock = useCountdown(() => timeUp())
  /** Seconds that were left when the exam was opened, or opened again */
  const begun = ref(0)
  /** The second that runs still counts: zero is shown only once the time is up */
  const countdownText = computed(() => clockText(clock.left.value && Math.min(begun.value, clock.left.value + 1)))
  const isRunning = () => state.value === 'ready' && !paused.value && !handovering.value && clock.running.value

  const orders = useOptionOrders(exam.reorders, index, (place) => {
    const record = questions.value[place]
    return record && !(record.id in answers) ? prepareQuestion(record) : undefined
  })

  /** Toasts and dialogs lie over all pages: none may come up once this one has gone. */
  const gone = new AbortController()
  let asking: AbortController | undefined
  onPage('unload', () => {
    gone.abort()
    asking?.abort()
  })
  onPage('hide', () => {
    if (state.value === 'ready' && !handovering.value) store.keepTime?.(clock.left.value)
  })

  // an app that dies without a word gives back no more time than this
  watch(clock.left, (left) => {
    if (left % KEPT_EVERY === 0 && isRunning()) store.keepTime?.(left)
  })

  /** One question at a time, which the end of the time takes back. */
  async function ask(options: ModalOptions): Promise<boolean> {
    if (asking) return false
    asking = new AbortController()
    const confirmed = await showModal({ ...options, signal: asking.signal })
    asking = undefined
    return confirmed
  }

  /** The slides stand still */
  const still = ref(true)
  function changeSwiper(place: number, fromTouch: boolean) {
    still.value = false
    if (fromTouch) moveTo(place)
  }
  function settled() {
    still.value = true
    orders.settled()
  }

  let load: OpenedExam['load']
  let fetching = false

  async function open() {
    state.value = 'loading'
    try {
      const opened = await store.open()
      if (gone.signal.aborted) return
      if (!opened) {
        state.value = 'none'
        return
      }
      if ('result' in opened) return void goOn(opened.result)
      load = opened.load
      questions.value = opened.questions
      slots.value = opened.slots
      Object.assign(answers, opened.answers)
      index.value = opened.place ?? 0
      state.value = 'ready'
      const { left, duration } = opened
      begun.value = left
      paused.value = Boolean(exam.pauses && opened.resumed && left > 0)
      clock.start(left, { of: duration, paused: paused.value })
    } catch (error) {
      if (gone.signal.aborted) return
      console.error(error)
      failure.value = error
      state.value = 'failed'
    }
  }

  async function fetchAt(place: number) {
    if (!load || fetching) return // one page at a time
    fetching = true
    failure.value = undefined
    try {
      const fetched = await load(place)
      questions.value = questions.value.map((known, at) => known ?? fetched.get(at))
    } catch (error) {
      console.error(`question ${place + 1}`, error)
      failure.value = error
    }
    fetching = false
    fetchFailed.value = !questions.value[place]
  }

  /** What the card of a place shows: the question, its options as they stand there, and the letter chosen there. */
  function cardAt(place: number) {
    const record = questions.value[place]
    if (!record) {
      if (place in questions.value && !fetchFailed.value) fetchAt(place)
      return undefined
    }
    const order = orders.orderAt(place, record.id)
    const answer = answers[record.id]
    const question = inOrder(prepareQuestion(record), order)
    return {
      question: question.type === WITHOUT_CHOICES ? { ...question, options: [] } : question,
      answer: typeof answer === 'string' ? toShown(order, answer) : answer,
    }
  }

  function moveTo(place: number, byGrid = false) {
    if (place === index.value || !(place in questions.value)) return
    fetchFailed.value = false
    const at = (where: number) => ({ place: where, id: questions.value[where]?.id })
    orders.moving(at(index.value), at(place), byGrid)
    index.value = place
    const ahead = place + AHEAD
    if (ahead in questions.value && !questions.value[ahead]) fetchAt(ahead)
  }

  /**
   * Takes the whole answer of a question. Another one takes its place; there is no way to clear it. False once the time
   * has stopped.
   */
  function give(record: QuestionRecord, answer: Answer): boolean {
    if (!isRunning()) return false
    const { id } = record
    answers[id] = answer
    slots.value = slots.value.map((slot) => (slot.id === id ? { ...slot, status: ANSWERED } : slot))
    store.save(prepareQuestion(record), answer, clock.left.value)
    return true
  }

  /** A tap on an option, by its letter as it is shown. */
  function selectOption(place: number, letter: string, part?: Pick<SubQuestion, 'id'>) {
    const record = questions.value[place]
    // a slide on its way out is not answered any more
    if (!record || place !== index.value) return
    const earlier = answers[record.id]
    const letters = typeof earlier === 'object' ? earlier : {}
    // a second tap changes nothing, and where the newest part counts there would be none
    if (part && letters[part.id] === letter) return
    give(record, part ? { ...letters, [part.id]: letter } : toBank(orders.orderAt(place, record.id), letter))
  }

  function pauseCountdown() {
    if (!exam.pauses || !isRunning()) return
    clock.pause()
    if (!clock.left.value) {
      timeUp() // the tap came with the last second
      return
    }
    paused.value = true
    store.keepTime?.(clock.left.value)
  }

  function continueTest() {
    paused.value = false
    clock.goOn()
  }

  const end = useEnding()
  const goOn = (result: QueryValues) => end(leaveAfter(exam.wait, () => redirectPage(exam.next, result, handOn)))

  /** False where it was refused, or the user would rather wait for answers that can't be saved. */
  async function deliver(): Promise<boolean> {
    const { signal } = gone
    const text = exam.counting ?? '交卷中，请稍后'
    const unsaved = store.unsaved ? await whileLoading(text, store.unsaved) : 0
    const question = {
      content: `${unsaved}道题的答案没能保存，仍要交卷？`,
      cancel: '稍后交卷',
      confirm: '仍要交卷',
      signal,
    }
    if (unsaved && !(await showModal(question))) return false
    if (signal.aborted) return false
    const work = async () => {
      const result = await store.handIn(clock.left.value)
      if (result && !signal.aborted) await goOn(result)
      return Boolean(result)
    }
    return whileLoading(text, work, { blocks: 'throughout' })
  }

  const hasFailed = ref(false)
  /** Hands the paper in without asking. Once, whoever calls. */
  async function handIn() {
    if (handovering.value || state.value !== 'ready') return
    handovering.value = true
    let why: unknown
    const isOver = await deliver().catch((error) => {
      why = error instanceof Refusal || hasNoReply(error) ? error : new Refusal('交卷失败，请重试', { cause: error })
    })
    if (isOver || gone.signal.aborted) return
    hasFailed.value = true
    handovering.value = false
    if (!clock.left.value) timeUp(why)
    else if (why) tellFailure(why)
  }

  /**
   * Without time there is nothing left to do but to hand in. Where that has failed the user can also leave, and hands in
   * when the exam is opened again. `why`: what has kept the paper from being handed in.
   */
  async function timeUp(why?: unknown): Promise<void> {
    if (handovering.value) return // which looks at the clock when it is over
    asking?.abort()
    store.keepTime?.(0)
    if (hasFailed.value || !exam.endsAtOnce) {
      const text = '时间已到,可以交卷了!'
      // a toast would lie under the dialog
      if (why instanceof Refusal) why.untell()
      const told = why instanceof Error ? { title: text, content: why.message } : { content: text }
      const agreed = await showModal({ ...told, cancel: hasFailed.value ? '退出' : null, signal: gone.signal })
      if (gone.signal.aborted) return
      if (hasFailed.value && !agreed) {
        if (!(await askToLeave())) timeUp(why)
        return
      }
    }
    handIn()
  }

  async function handoverTest() {
    if (!isRunning()) return
    const open = slots.value.length - answered.value
    const content = ['还有', { strong: String(open) }, '道未做，确认交卷？']
    if (await ask({ title: '提交试卷', content })) handIn()
  }

  async function askToLeave() {
    const content = '您还未交卷 退出可能会导致数据异常或丢失，是否确认退出?'
    const leaves = await ask({ title: '提示', content, confirm: '确认退出' })
    if (leaves) goBack()
    return leaves
  }
  onPage('backPress', () => {
    if (state.value !== 'ready') return false
    if (handovering.value) return true
    const back = hasFailed.value && exam.back === 'refuses' ? 'asks' : exam.back
    if (back === 'refuses') toast('如要退出请交卷')
    if (back === 'asks') askToLeave()
    return back !== 'leaves'
  })

  return {
    state,
    failure,
    questions,
    slots,
    index,
    current,
    answered,
    paused,
    handovering,
    hasFailed,
    fetchFailed,
    clock,
    countdownText,
    open,
    cardAt,
    moveTo,
    still,
    changeSwiper,
    settled,
    give,
    selectOption,
    pauseCountdown,
    continueTest,
    handoverTest,
    handIn,
  }
}

export type RunningExam = ReturnType<typeof useExam>
