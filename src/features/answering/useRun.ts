/** One run through a list: its questions, the place, the mode, and what an answer does. */
import { computed, reactive, ref, shallowReactive, shallowRef } from 'vue'
import { attempt } from '@/common/ajax'
import { paperStorage } from '@/common/paperStorage'
import { useToast } from '@/common/submitOnce'
import type { QuestionSlot } from '@/components/jump-grid/slots'
import { onPage, usePageQuery } from '@/platform/page'
import { goBack } from '@/platform/pageStack'
import { getStorage, setStorage } from '@/platform/storage'
import { $store, type QuestionRecord } from '@/store'
import { idOf } from './lists'
import { forgetSimulationError, getCurrentDate, mark } from './marks'
import { type OpenedRun, openRun } from './openRun'
import { prepareQuestion } from './prepareQuestion'
import { OPEN, statusOf } from './record'
import { logChange, writeWhenLeft } from './recordLog'
import { resetRun } from './resetRun'
import { runs, type Screen } from './runs'
import type { AnswerMap, SubQuestion } from './types'

export const PRACTISE = 1
export const RECITE = 2
export const ASSIST = 3

/** The records of all class papers and tests, which belong to no bank of the user's. */
const CLASS_RECORDS = 999

function storageOf(screen: Screen, { id, storageId = '', qtype }: ReturnType<typeof usePageQuery>) {
  // without an id the list is empty, and nothing is recorded
  const own = id ?? CLASS_RECORDS
  if (screen === 'exercise-answers') return new paperStorage(own)
  if (qtype === 'teacher') return new paperStorage(CLASS_RECORDS)
  return new paperStorage(['', '0', '1', '2'].includes(storageId) ? own : storageId)
}

const titleOf = ({ pageType, subject, name }: ReturnType<typeof usePageQuery>): string =>
  (pageType === 'zhangjie' ? subject : (name ?? subject)) || getStorage('selectTitleName')

export function useRun(screen: Screen) {
  const query = usePageQuery()
  const run = runs[screen][query.pageType ?? '']
  const storage = storageOf(screen, query)
  const titleName = titleOf(query)

  const questions = shallowRef<(QuestionRecord | undefined)[]>([])
  const slots = shallowRef<QuestionSlot[]>([])
  /** What the cards show as answered. Taken as it comes: copying many thousand takes longer than a tap may */
  const answers = shallowRef(shallowReactive<AnswerMap>({}))
  const index = ref(0)
  const testType = ref(run?.recites ? RECITE : PRACTISE)
  const total = ref(Number(query.num) || 0)
  /** A wrong question that is answered right leaves the list */
  const removesSolved =
    query.pageType === 'myError' &&
    (screen === 'exercise-answer' ? getStorage('autoRemove') === true : query.deleteError === 'yes')
  const autoTz = ref(getStorage('autoTzFlag') === true)
  /** Of this visit, for the summary that some lists end with; each part of a composite question counts */
  const visit = reactive({ start: Date.now(), answered: 0, wrong: 0 })
  /** The newest answer, whatever the list */
  const judged = shallowRef({ count: 0, right: false })
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  /** The question that was needed last could not be fetched */
  const fetchFailed = ref(false)
  let load: OpenedRun['load']
  let removeThere: OpenedRun['remove']
  let fetching = false

  const current = computed(() => questions.value[index.value])

  writeWhenLeft(() => storage)

  const toast = useToast()
  let isGone = false
  onPage('unload', () => {
    isGone = true
  })

  async function open() {
    const loaded = $store.currentBankQuestions
    // class papers come from the back end: they need no bank on the phone
    const bank = Array.isArray(loaded) && query.qtype === 'teacher' ? { results: {}, extra_data: {} } : loaded
    if (Array.isArray(bank)) toast('请先选择有效的题库')
    if (Array.isArray(bank) || !run) {
      state.value = 'ready'
      return
    }
    state.value = 'loading'
    try {
      const opened = await openRun(screen, run, bank, storage, query)
      if (isGone) return
      load = opened.load
      removeThere = opened.remove
      questions.value = opened.questions
      answers.value = shallowReactive(opened.answers)
      slots.value = opened.slots
      // the opener counted what the records name: some of it may be gone from the bank, or stand there twice
      total.value = opened.questions.length
      index.value = opened.start ?? 0
      state.value = 'ready'
      if (!opened.questions.length && query.pageType === 'yicuo') toast('暂无易错题目')
    } catch (error) {
      if (isGone) return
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
      questions.value = slots.value.map((slot, at) => questions.value[at] ?? fetched.get(idOf(slot)))
    } catch (error) {
      console.error(`question ${place + 1}`, error)
      failure.value = error
    }
    fetching = false
    fetchFailed.value = !questions.value[place]
  }

  /** The question of a place as the card shows it; one that is still on the back end is fetched. */
  function questionAt(place: number) {
    const record = questions.value[place]
    if (record) return prepareQuestion(record)
    if (place in questions.value && !fetchFailed.value) fetchAt(place)
    return undefined
  }

  function moveTo(place: number) {
    fetchFailed.value = false
    index.value = Math.max(0, Math.min(place, questions.value.length - 1))
  }

  /**
   * Takes a question off the list of wrong or collected ones, and out of the records behind it. What a mock exam found
   * wrong may be a wrong answer of the practice too, and stays one until it is answered right.
   */
  function takeOut(id: number, { isSolved = false } = {}) {
    const place = slots.value.findIndex((slot) => idOf(slot) === String(id))
    if (place < 0 || !run) return
    const isWrongOnes = query.pageType === 'myError'
    const isMockError = query.type === 'test_total'
    if (!isWrongOnes) mark(storage, 'collectedQuestionIds', id, false)
    else if (isMockError) forgetSimulationError(storage, id)
    // it would come back as answered
    if (run.brings) logChange(storage, 'forgetAnswers', run.brings, [String(id)])
    if (isWrongOnes && (isSolved || !isMockError)) logChange(storage, 'forgetErrors', id, getCurrentDate())
    questions.value = questions.value.toSpliced(place, 1)
    slots.value = slots.value.toSpliced(place, 1)
    total.value = Math.max(0, total.value - 1)
    // the user may have moved on while the back end was asked
    moveTo(place < index.value ? index.value - 1 : index.value)
  }

  /** False where the back end keeps the list and the user has been told why it stays. */
  async function removeCurrent(): Promise<boolean> {
    const id = current.value?.id
    if (id === undefined || (removeThere && !(await attempt(removeThere(id))))) return false
    takeOut(id)
    return true
  }

  /** Judges a tap on an option and records it. Taps that answer nothing, such as a second one, are ignored. */
  function selectOption(letter: string, part?: SubQuestion) {
    const question = current.value
    if (!question || !run || run.recites || testType.value !== PRACTISE) return
    const earlier = answers.value[question.id]
    if (part ? run.solvesParts || (typeof earlier === 'object' && part.id in earlier) : earlier) return

    const right = letter === String((part ?? question).rightkey)
    const place = index.value
    const given = {
      questionId: question.id,
      subId: part?.id,
      letter,
      right,
      position: place + 1,
      total: questions.value.length,
    }
    logChange(storage, 'applyAnswer', given, run.writes, getCurrentDate())

    const answer = part ? { ...(typeof earlier === 'object' ? earlier : {}), [part.id]: letter } : letter
    answers.value[question.id] = answer
    judged.value = { count: judged.value.count + 1, right }
    if (run.summary) visit.answered++
    if (!right) visit.wrong++
    const slot = slots.value[place]
    if (slot) slots.value = slots.value.with(place, { ...slot, status: statusOf(question, answer) })

    if (!right || part) return
    if (removesSolved) {
      if (removeThere) void attempt(removeThere(question.id))
      takeOut(question.id, { isSolved: true })
      if (!questions.value.length) goBack()
    } else if (autoTz.value) moveTo(place + 1)
  }

  /** Starts the list over; answers that it brought with it go too. Tells whether it did. */
  async function reset(): Promise<boolean> {
    if (!run || !(await resetRun(run, query, storage, questions.value))) return false
    answers.value = shallowReactive<AnswerMap>({})
    slots.value = slots.value.map((slot) => ({ ...slot, status: OPEN }))
    index.value = 0
    return true
  }

  function switchTz(on: boolean) {
    autoTz.value = on
    setStorage('autoTzFlag', on)
  }

  return {
    screen,
    query,
    run,
    storage,
    titleName,
    isEnglish: titleName.includes('英语'),
    questions,
    slots,
    answers,
    index,
    current,
    testType,
    fetchFailed,
    total,
    autoTz,
    visit,
    judged,
    state,
    failure,
    open,
    questionAt,
    moveTo,
    removeCurrent,
    selectOption,
    reset,
    switchTz,
  }
}

export type RunState = ReturnType<typeof useRun>
