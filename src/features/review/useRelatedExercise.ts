/** The practice of one set of related questions. Its progress lives on the back end, whole with every answer. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { accepted } from '@/common/ajax'
import { confirm } from '@/common/confirm'
import { parseJson } from '@/common/json'
import { together } from '@/components/list-state/useRecord'
import { useChapter } from '@/features/english'
import { usePageQuery } from '@/platform/page'
import * as api from './api'

type Letters = Record<string, string>

const LETTERS = ['A', 'B', 'C', 'D']

/** The options that have a text. */
export function optionsOf({ option }: Pick<api.RelatedQuestion, 'option'>): { option: string; value: string }[] {
  const texts = parseJson<Letters>(option, {})
  return LETTERS.flatMap((letter) => (texts[letter] ? [{ option: letter, value: texts[letter] }] : []))
}

export function useRelatedExercise() {
  const { content, name = '', num = '0' } = usePageQuery()
  const set = Number(content)

  const state = ref<'loading' | 'failed' | 'ready'>(set ? 'loading' : 'ready')
  const failure = shallowRef<unknown>()
  const materials = shallowRef<api.Material[]>([])
  const position = ref(0)
  const place = ref(0)
  const known = reactive(new Map<number, api.RelatedQuestion[]>())
  const current = computed(() => materials.value[position.value])
  const questions = computed(() => (current.value && known.get(current.value.id)) ?? [])
  const questionsFailure = shallowRef<unknown>()

  /** The same as in an English chapter, which the user has heard and not spoken */
  const progress = useChapter(set, { path: 'heard', reset: api.resetRelatedSet })
  const answers = progress.answers as Letters

  async function loadQuestions() {
    const id = current.value?.id
    if (id === undefined || known.get(id)?.length) return
    questionsFailure.value = undefined
    try {
      known.set(id, accepted(await api.getRelatedQuestions(id)).data?.results ?? [])
    } catch (error) {
      console.error('material', id, error)
      if (id === current.value?.id) questionsFailure.value = error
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
      // without the earlier progress the first answer would take its place
      const [last, { data }] = await together(progress.open(), api.getMaterials(set))
      materials.value = data ?? []
      state.value = 'ready'
      show(Math.max(0, Math.min(last || 1, materials.value.length) - 1))
    } catch (error) {
      console.error('related questions', set, error)
      failure.value = error
      state.value = 'failed'
    }
  }
  if (set) void load()

  function selectOption(question: api.RelatedQuestion, letter: string) {
    const { id, rightkey } = question
    if (answers[id]) return
    answers[id] = letter
    const isRight = letter === rightkey
    if (!isRight) {
      progress.wrong[id] = letter
      progress.saveWrong(id, letter)
    }
    progress.save({ questionId: id, place: position.value, answer: letter, score: '0', errNum: isRight ? 0 : 1 })
    if (isRight && place.value < questions.value.length - 1) place.value++
  }

  async function reset() {
    const question = { title: '提示', text: '是否重置练习？', yes: '重置练习', no: '继续练习', deletes: true }
    if (await confirm({ ...question, deed: progress.reset })) show(0)
  }

  return {
    name,
    total: computed(() => (state.value === 'ready' ? materials.value.length : Number(num))),
    state,
    failure,
    materials,
    position,
    place,
    questions,
    questionsFailure,
    answers,
    load,
    loadQuestions,
    show,
    selectOption,
    reset,
  }
}
