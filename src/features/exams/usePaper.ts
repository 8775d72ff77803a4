/** The paper on the screen: its questions, the answers given so far, and the place where the user is. */
import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { type Answer, type AnswerMap, prepareQuestion, type SubQuestion } from '@/features/answering'
import type { QuestionRecord } from '@/store'
import type { Exam } from './exams'
import { inOrder, toBank, toShown } from './optionOrder'
import type { OpenedExam } from './types'
import { useOptionOrders } from './useOptionOrders'

const ANSWERED = 1
const OPEN = 3
/** The type of question that an exam shows without its options */
const WITHOUT_CHOICES = 5
/** Questions are fetched so many places before they are needed */
const AHEAD = 3

export function usePaper(reorders: Exam['reorders']) {
  /** A place is empty while the back end still has its question */
  const questions = shallowRef<OpenedExam['questions']>([])
  const listed = shallowRef<OpenedExam['slots']>([])
  /** In the bank's letters */
  const answers = shallowReactive<AnswerMap>({})
  const index = ref(0)
  const current = computed(() => questions.value[index.value])
  /** As the grid shows them */
  const slots = computed(() => listed.value.map((slot) => ({ ...slot, status: slot.id in answers ? ANSWERED : OPEN })))
  const answered = computed(() => slots.value.filter(({ status }) => status === ANSWERED).length)

  const orders = useOptionOrders(reorders, index, (place) => {
    const record = questions.value[place]
    return record && !(record.id in answers) ? prepareQuestion(record) : undefined
  })

  let load: OpenedExam['load']
  let isFetching = false
  /** Why the latest question that was needed is not there */
  const fetchFailure = shallowRef<unknown>()

  /** Fetches what the user is about to see, the question on the screen first. One call brings its neighbours along. */
  async function fetchMissing(): Promise<void> {
    const at = index.value
    const place = [at, at + 1, at - 1, at + AHEAD].find((near) => near in questions.value && !questions.value[near])
    if (!load || isFetching || place === undefined) return
    isFetching = true
    fetchFailure.value = undefined
    try {
      const fetched = await load(place)
      if (!fetched.has(place)) throw new Error('not in the reply')
      questions.value = questions.value.map((known, where) => known ?? fetched.get(where))
    } catch (error) {
      console.error(`question ${place + 1}`, error)
      fetchFailure.value = error
    }
    isFetching = false
    if (!fetchFailure.value) fetchMissing()
  }

  function lay(opened: OpenedExam) {
    load = opened.load
    questions.value = opened.questions
    listed.value = opened.slots
    Object.assign(answers, opened.answers)
    index.value = opened.place ?? 0
    fetchMissing()
  }

  function moveTo(place: number, byGrid = false) {
    if (place === index.value || !(place in questions.value)) return
    const at = (where: number) => ({ place: where, id: questions.value[where]?.id })
    orders.moving(at(index.value), at(place), byGrid)
    index.value = place
    fetchMissing()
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

  /** What the card of a place shows: the question, its options as they stand there, and the letter chosen there. */
  function cardAt(place: number) {
    const record = questions.value[place]
    if (!record) return undefined
    const order = orders.orderAt(place, record.id)
    const answer = answers[record.id]
    const question = inOrder(prepareQuestion(record), order)
    return {
      question: question.type === WITHOUT_CHOICES ? { ...question, options: [] } : question,
      answer: typeof answer === 'string' ? toShown(order, answer) : answer,
    }
  }

  /** What the whole answer to the question in sight becomes by a tap on this letter; nothing where its part has it already. */
  function answerWith({ id }: QuestionRecord, letter: string, part?: Pick<SubQuestion, 'id'>): Answer | undefined {
    if (!part) return toBank(orders.orderAt(index.value, id), letter)
    const earlier = answers[id]
    const letters = typeof earlier === 'object' ? earlier : {}
    return letters[part.id] === letter ? undefined : { ...letters, [part.id]: letter }
  }

  return {
    questions,
    slots,
    answers,
    index,
    current,
    answered,
    fetchFailure,
    fetchMissing,
    lay,
    moveTo,
    still,
    changeSwiper,
    settled,
    cardAt,
    answerWith,
  }
}
