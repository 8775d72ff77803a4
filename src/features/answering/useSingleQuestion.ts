/** A question that comes alone from the back end, whether or not it is in a bank on the phone. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { attempt, tellFailure } from '@/common/ajax'
import { noMultipleClicks } from '@/common/clickGuards'
import { noteOf } from '@/common/notes'
import { paperStorage } from '@/common/paperStorage'
import { requireSignIn, userId } from '@/common/session'
import { useToast } from '@/common/submitOnce'
import { getSelectedBank } from '@/features/banks'
import { onVisit, usePageQuery } from '@/platform/page'
import { quietly } from '@/platform/pageStack'
import { getStorage } from '@/platform/storage'
import { whileSlow } from '@/platform/toast'
import { $store, type QuestionRecord } from '@/store'
import { getKnowledge, getNote } from './api'
import { isMarked, mark, setStars } from './marks'
import { writeWhenLeft } from './recordLog'
import type { Run } from './runs'
import { dropCollected, getMark, getQuestion, saveCollected, saveMark } from './singleQuestionApi'
import { noFacts } from './useCurrentQuestion'
import { RECITE } from './useRun'

/** What the bars offer */
const tools: Run = {
  writes: { bank: false, filtered: false, forgives: false },
  recites: true,
  collects: true,
}

/** The current bank, if the question is one of its own: its lists show what is marked here. */
function bankWith(id: number): string | undefined {
  const loaded = $store.currentBankQuestions
  const bank = getSelectedBank()?.contentsId
  if (Array.isArray(loaded) || !bank) return undefined
  return Object.values(loaded.results).some((questions) => questions.some((question) => question.id === id))
    ? String(bank)
    : undefined
}

export function useSingleQuestion() {
  const toast = useToast()
  const query = usePageQuery()
  const { id = '' } = query
  const questions = shallowRef<QuestionRecord[]>([])
  const current = computed(() => questions.value[0])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  const facts = reactive(noFacts())
  /** The user's own difficulty mark; the stars on the card are the question's */
  const ownMark = ref(0)
  let bank: string | undefined
  const records = () => (bank ? new paperStorage(bank) : undefined)
  writeWhenLeft(records)

  async function findNote(question: number) {
    const own = noteOf(question)
    Object.assign(facts, { note: own?.note ?? '', noteId: own?.id ?? '' })
    // a note that the back end doesn't have yet is the question's note
    if (own?.unsent || userId() === '') return
    const { results } = await getNote(question)
    if (results) Object.assign(facts, { note: results[0]?.note ?? '', noteId: results[0]?.id ?? '' })
  }

  /** Counts what the user has changed: a question that was asked for before doesn't tell of it */
  let changes = 0
  async function load() {
    const asked = changes
    if (id && !facts.knowledge) findKnowledge().catch((error) => console.error('knowledge point', error))
    try {
      const question = id ? await getQuestion(id) : undefined
      if (question) {
        bank = bankWith(question.id)
        const storage = records()
        questions.value = [question]
        if (asked === changes) {
          facts.collected =
            question.status === 1 || Boolean(storage && isMarked(storage, 'collectedQuestionIds', question.id))
          facts.stars = Number(question.star) || 0
        }
        facts.comments = question.comment_count
        findNote(question.id).catch((error) => console.error('note', error))
      }
      state.value = 'ready'
    } catch (error) {
      // what is shown stays
      if (current.value) return void tellFailure(error)
      console.error(error)
      failure.value = error
      state.value = 'failed'
    }
  }

  async function findKnowledge() {
    facts.knowledge = (await getKnowledge(id)).results?.[0]?.point_get
  }

  let collecting = false
  async function toggleCollected() {
    const question = current.value?.id
    if (question === undefined || collecting || !requireSignIn()) return
    collecting = true
    const on = !facts.collected
    if (await whileSlow(attempt((on ? saveCollected : dropCollected)(question)))) {
      const storage = records()
      if (storage) mark(storage, 'collectedQuestionIds', question, on)
      changes += 1
      facts.collected = on
      toast(on ? '收藏成功' : '取消收藏成功', { duration: 1000 })
      void quietly(load)
    }
    collecting = false
  }

  async function findMark() {
    ownMark.value = 0
    ownMark.value = (await getMark(id)).results?.[0]?.mark ?? 0
  }

  async function saveStars(stars: number): Promise<boolean> {
    const question = current.value?.id
    if (question === undefined || !(await attempt(saveMark(question, stars)))) return false
    const storage = records()
    if (storage) setStars(storage, question, stars, true)
    changes += 1
    facts.stars = stars
    // four and five stars collect it, too
    facts.collected ||= stars >= 4
    return true
  }

  onVisit(load)

  const taps = { noClick: true }
  return {
    query,
    run: tools,
    questions,
    current,
    index: ref(0),
    total: computed(() => questions.value.length),
    testType: ref(RECITE),
    isEnglish: (query.subject ?? getStorage<string>('selectTitleName')).includes('英语'),
    state,
    failure,
    facts,
    ownMark,
    load,
    /** The bank whose notes the question's note joins */
    bank: () => bank,
    findMark,
    saveStars,
    handleCollect: () => noMultipleClicks.call(taps, toggleCollected),
  }
}
