/** One running exam: it brings together the paper, the clock and the way out. */
import { computed, ref, shallowRef, watch } from 'vue'
import { clockText } from '@/common/clockText'
import { useCountdown } from '@/common/countdown'
import { useOnTop } from '@/common/submitOnce'
import { type Answer, prepareQuestion, type SubQuestion } from '@/features/answering'
import { onPage } from '@/platform/page'
import type { HandOver } from '@/platform/pageStack'
import type { QuestionRecord } from '@/store'
import type { Exam } from './exams'
import type { AnswerStore } from './types'
import { useHandIn } from './useHandIn'
import { usePaper } from './usePaper'

/** Seconds */
const KEPT_EVERY = 15

/** `handOn`: goes to the next page besides the result. */
export function useExam(exam: Exam, store: AnswerStore, handOn?: HandOver) {
  /** `none`: there is no paper, so there is nothing to time and nothing to hand in */
  const state = ref<'loading' | 'ready' | 'none' | 'failed'>('loading')
  /** Why it could not be opened */
  const failure = shallowRef<unknown>()
  const { lay, answerWith, answers, ...paper } = usePaper(exam.reorders)
  const clock = useCountdown(() => timeUp())
  const { goOn, timeUp, askToHandIn, pressBack, ...ending } = useHandIn(exam, store, clock, handOn)

  const isRunning = () => clock.running.value && !ending.handovering.value
  const paused = computed(() => !clock.running.value && clock.left.value > 0)
  /** Seconds that were left when the exam was opened, or opened again */
  const begun = ref(0)
  /** The second that runs still counts: zero is shown only once the time is up */
  const countdownText = computed(() => clockText(clock.left.value && Math.min(begun.value, clock.left.value + 1)))

  const onTop = useOnTop()
  async function open() {
    state.value = 'loading'
    try {
      const opened = await store.open()
      await onTop()
      if (!opened) {
        state.value = 'none'
        return
      }
      if ('result' in opened) return void goOn(opened.result)
      lay(opened)
      state.value = 'ready'
      const { left, duration, resumed } = opened
      begun.value = left
      clock.start(left, { of: duration, paused: Boolean(exam.pauses && resumed && left > 0) })
    } catch (error) {
      console.error(error)
      failure.value = error
      state.value = 'failed'
    }
  }

  /** An app that dies without a word gives back no more time than what was kept last. */
  function keepTime() {
    if (isRunning()) store.keepTime?.(clock.left.value)
  }
  watch(clock.left, (left) => {
    if (left % KEPT_EVERY === 0) keepTime()
  })
  onPage('hide', keepTime)
  onPage('unload', keepTime)

  function pauseCountdown() {
    if (!exam.pauses || !isRunning()) return
    clock.pause()
    if (clock.left.value) store.keepTime?.(clock.left.value)
    else timeUp() // the tap came with the last second
  }

  /**
   * Takes the whole answer of a question. Another one takes its place; there is no way to clear it. False once the time
   * has stopped.
   */
  function give(record: QuestionRecord, answer: Answer): boolean {
    if (!isRunning()) return false
    answers[record.id] = answer
    store.save(prepareQuestion(record), answer, clock.left.value)
    return true
  }

  /** A tap on an option, by its letter as it is shown. */
  function selectOption(place: number, letter: string, part?: Pick<SubQuestion, 'id'>) {
    const record = paper.current.value
    // a slide on its way out is not answered any more
    if (!record || place !== paper.index.value) return
    const answer = answerWith(record, letter, part)
    if (answer !== undefined) give(record, answer)
  }

  onPage('backPress', () => state.value === 'ready' && pressBack())

  return {
    ...paper,
    ...ending,
    state,
    failure,
    clock,
    countdownText,
    paused,
    open,
    pauseCountdown,
    continueTest: clock.goOn,
    give,
    selectOption,
    handoverTest() {
      if (isRunning()) askToHandIn(paper.slots.value.length - paper.answered.value)
    },
  }
}

export type RunningExam = ReturnType<typeof useExam>
