/** The practice of one set of related questions. Its progress lives on the back end, whole with every answer. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { attempt, done, reasonOf, tellFailure } from '@/common/ajax'
import { confirm } from '@/common/confirm'
import { parseJson } from '@/common/json'
import { usePageQuery } from '@/platform/page'
import * as api from './api'

type Letters = Record<string, string>

const LETTERS = ['A', 'B', 'C', 'D']

/** The options that have a text. */
export function optionsOf({ option }: Pick<api.RelatedQuestion, 'option'>): { option: string; value: string }[] {
  const texts = parseJson<Letters>(option, {})
  return LETTERS.flatMap((letter) => (texts[letter] ? [{ option: letter, value: texts[letter] }] : []))
}

function accepted<Reply extends { code?: number | string; msg?: string }>(reply: Reply): Reply {
  if (!done(reply)) throw new Error(reasonOf(reply))
  return reply
}

export function useRelatedExercise() {
  const { content, name = '', num = '0' } = usePageQuery()
  const set = Number(content)

  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  const materials = shallowRef<api.Material[]>([])
  const position = ref(0)
  const place = ref(0)
  const known = reactive(new Map<number, api.RelatedQuestion[]>())
  const current = computed(() => materials.value[position.value])
  const questions = computed(() => (current.value && known.get(current.value.id)) ?? [])
  const questionsFailed = ref(false)

  const answers = ref<Letters>({})
  let wrong: Letters = {}

  async function loadQuestions() {
    const id = current.value?.id
    if (id === undefined || known.get(id)?.length) return
    questionsFailed.value = false
    try {
      known.set(id, accepted(await api.getRelatedQuestions(id)).data?.results ?? [])
    } catch (error) {
      console.error('material', id, error)
      if (id === current.value?.id) questionsFailed.value = true
    }
  }

  function show(index: number) {
    position.value = index
    place.value = 0
    void loadQuestions()
  }

  async function load() {
    state.value = 'loading'
    try {
      // an error isn't "no progress yet": the first answer would take the place of all earlier ones
      const [{ data: progress }, { data: list = [] }] = await Promise.all([
        api.getProgress(set).then(accepted),
        api.getMaterials(set).then(accepted),
      ])
      answers.value = parseJson(progress?.answerData, {})
      wrong = parseJson(progress?.errAnswer, {})
      materials.value = list
      state.value = 'ready'
      show(Math.max(0, Math.min(Number(progress?.currIndex) || 1, list.length) - 1))
    } catch (error) {
      console.error('related questions', set, error)
      state.value = 'failed'
    }
  }
  void load()

  let ids: Promise<{ chapterExerciseId: number; userExerciseId: number }> | undefined
  async function askForIds() {
    const practice = accepted(await api.getPractice(set)).data || accepted(await api.createPractice(set)).data?.id
    const run = practice && accepted(await api.createRun(practice)).data?.id
    if (!practice || !run) throw new Error('a practice without an id')
    return { chapterExerciseId: practice, userExerciseId: run }
  }
  /** Without them no answer is sent. */
  function practiceIds() {
    ids ??= askForIds()
    ids.catch(() => {
      ids = undefined
    })
    return ids
  }
  practiceIds().catch((error) => console.error('practice', set, error))

  /** Answers go one after the other: each brings the whole progress, and the last one stays. */
  let sending: Promise<unknown> = Promise.resolve()
  function save({ id, rightkey }: api.RelatedQuestion, answer: string) {
    const isWrong = answer !== rightkey
    const progress = {
      currIndex: position.value + 1,
      errAnswer: JSON.stringify(wrong),
      answerData: JSON.stringify(answers.value),
    }
    const send = async () => {
      const practice = await practiceIds()
      if (isWrong) await attempt(api.saveWrongAnswer(id, answer))
      const errNum = isWrong ? 1 : 0
      await attempt(
        api.saveAnswer({ questionId: id, ...practice, answer, score: '0', contentsId: set, errNum, ...progress }),
      )
    }
    sending = sending.then(send).catch(tellFailure)
  }

  function selectOption(question: api.RelatedQuestion, letter: string) {
    if (answers.value[question.id]) return
    answers.value = { ...answers.value, [question.id]: letter }
    const isRight = letter === question.rightkey
    if (!isRight) wrong = { ...wrong, [question.id]: letter }
    save(question, letter)
    if (isRight && place.value < questions.value.length - 1) place.value++
  }

  async function reset() {
    const deed = async () => {
      await sending
      return Boolean(await attempt(api.resetProgress(set)))
    }
    const question = { title: '提示', text: '是否重置练习？', yes: '重置练习', no: '继续练习', deletes: true }
    if (!(await confirm({ ...question, deed }))) return
    answers.value = {}
    wrong = {}
    show(0)
  }

  return {
    name,
    total: computed(() => (state.value === 'ready' ? materials.value.length : Number(num))),
    state,
    materials,
    position,
    place,
    questions,
    questionsFailed,
    answers,
    load,
    loadQuestions,
    show,
    selectOption,
    reset,
  }
}
