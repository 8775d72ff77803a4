/** The end of an exam: its one way out is the hand-in. Once that has failed the user may also leave, and find it again. */
import { ref } from 'vue'
import { hasNoReply, Refusal, tellFailure } from '@/common/ajax'
import type { useCountdown } from '@/common/countdown'
import { leaveAfter, useEnding, useOnTop } from '@/common/submitOnce'
import { type ModalOptions, showModal } from '@/platform/modal'
import { goBack, type HandOver, type QueryValues, redirectPage } from '@/platform/pageStack'
import { toast, whileLoading } from '@/platform/toast'
import type { Exam } from './exams'
import type { AnswerStore } from './types'

const TIME_IS_UP = '时间已到,可以交卷了!'
const FAILED = '交卷失败，请重试'

/** `handOn`: goes to the next page besides the result. */
export function useHandIn(
  exam: Exam,
  store: AnswerStore,
  { left }: Pick<ReturnType<typeof useCountdown>, 'left'>,
  handOn?: HandOver,
) {
  /** A hand-in is under way */
  const handovering = ref(false)
  /** One has failed before */
  const hasFailed = ref(false)
  const onTop = useOnTop()
  const end = useEnding()
  const goOn = (result: QueryValues) => end(leaveAfter(exam.wait, () => redirectPage(exam.next, result, handOn)))

  /** The latest question to the user */
  let asked: AbortController | undefined
  /** Takes the place of the question before. */
  async function ask(options: ModalOptions): Promise<boolean> {
    asked?.abort()
    asked = new AbortController()
    const agreed = await showModal({ ...options, signal: asked.signal })
    await onTop()
    return agreed
  }

  /** False where the user would rather wait for answers that can't be saved. */
  async function deliver(): Promise<boolean> {
    const text = exam.counting ?? '交卷中，请稍后'
    const unsaved = store.unsaved ? await whileLoading(text, store.unsaved) : 0
    await onTop()
    const content = `${unsaved}道题的答案没能保存，仍要交卷？`
    if (unsaved && !(await ask({ content, cancel: '稍后交卷', confirm: '仍要交卷' }))) return false
    const work = async () => {
      const result = await store.handIn(left.value)
      if (!result) throw new Refusal(FAILED)
      await goOn(result)
    }
    await whileLoading(text, work, { blocks: 'throughout' })
    return true
  }

  /** Hands the paper in without asking. Once, whoever calls. */
  async function handIn(): Promise<void> {
    if (handovering.value) return
    handovering.value = true
    let why: unknown
    try {
      if (await deliver()) return
    } catch (error) {
      why = error instanceof Refusal || hasNoReply(error) ? error : new Refusal(FAILED, { cause: error })
    }
    await onTop()
    handovering.value = false
    hasFailed.value = true
    if (!left.value) timeUp(why)
    else if (why) tellFailure(why)
  }

  /** Without time there is nothing left to do but to hand in. `why`: what has kept the paper from it. */
  async function timeUp(why?: unknown): Promise<void> {
    if (handovering.value) return // which looks at the clock when it is over
    asked?.abort()
    store.keepTime?.(0)
    if (!hasFailed.value) {
      if (!exam.endsAtOnce) await ask({ content: TIME_IS_UP, cancel: null })
      return handIn()
    }
    const told = why instanceof Error ? { title: TIME_IS_UP, content: why.message } : { content: TIME_IS_UP }
    if (await ask({ ...told, cancel: '退出' })) return handIn()
    if (!(await askToLeave())) return timeUp(why)
  }

  async function askToHandIn(open: number) {
    const content = ['还有', { strong: String(open) }, '道未做，确认交卷？']
    if (await ask({ title: '提交试卷', content })) handIn()
  }

  async function askToLeave(): Promise<boolean> {
    const content = '您还未交卷 退出可能会导致数据异常或丢失，是否确认退出?'
    const leaves = await ask({ title: '提示', content, confirm: '确认退出' })
    if (leaves) goBack()
    return leaves
  }

  /** What the phone's back key does while the exam runs. False: it leaves as it would elsewhere. */
  function pressBack(): boolean {
    if (handovering.value) return true
    const back = hasFailed.value && exam.back === 'refuses' ? 'asks' : exam.back
    if (back === 'refuses') toast('如要退出请交卷')
    if (back === 'asks') askToLeave()
    return back !== 'leaves'
  }

  return { handovering, hasFailed, goOn, handIn, timeUp, askToHandIn, pressBack }
}
