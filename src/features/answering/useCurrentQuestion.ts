/**
 * What the screen shows around the current question: marks, note, comments, knowledge point. One handler runs
 * whenever the question changes, however it changed; replies that belong to a former one are dropped.
 */
import { reactive, watch } from 'vue'
import { readList } from '@/common/listReply'
import { checkNetwork } from '@/common/network'
import { noteOf } from '@/common/notes'
import { userId } from '@/common/session'
import { fetchComments } from '@/components/exercise-comment/comments'
import { onPage, onVisit } from '@/platform/page'
import { getKnowledge, getNote, getOpenBreakings, type KnowledgePoint } from './api'
import { isMarked, mark, setStars, starsOf } from './marks'
import type { RunState } from './useRun'

/** What a swipe starts on the network waits until the swipe has settled. */
const SETTLED_AFTER = 300

export const noFacts = () => ({
  hidden: false,
  collected: false,
  stars: 0,
  note: '',
  noteId: '' as number | string,
  comments: undefined as number | undefined,
  knowledge: undefined as KnowledgePoint | undefined,
  /** A request to have it explained in depth still waits for its answer */
  breaking: false,
})

export function useCurrentQuestion({ screen, current, storage, run, query }: RunState) {
  const facts = reactive(noFacts())
  let settling: ReturnType<typeof setTimeout> | undefined

  function readPhone(id: number) {
    const note = noteOf(id)
    Object.assign(facts, {
      hidden: isMarked(storage, 'hiddenQuestionIds', id),
      collected: isMarked(storage, 'collectedQuestionIds', id),
      stars: starsOf(storage, id),
      note: note?.note ?? '',
      noteId: note?.id ?? '',
    })
    return note
  }

  /** What the card of another question shows until that is the current one. */
  const factsAhead = (id: number): Pick<typeof facts, 'stars' | 'note'> => ({
    stars: starsOf(storage, id),
    note: noteOf(id)?.note ?? '',
  })

  /** Counts up whenever everything is read anew */
  let reading = 0

  async function askBackEnd(id: number, noteIsNewer: boolean) {
    const asked = reading
    if (!(await checkNetwork())) return
    const take = <Reply>(request: Promise<Reply>, use: (reply: Reply) => void) =>
      request.then(
        (reply) => asked === reading && use(reply),
        (error) => console.error(`question ${id}`, error),
      )
    take(fetchComments(id, true), ({ length }) => {
      facts.comments = length || undefined
    })
    take(getKnowledge(id), ({ results }) => {
      facts.knowledge = results?.[0]?.point_get
    })
    if (userId() === '') return
    if (!noteIsNewer) {
      take(getNote(id), ({ results }) => {
        if (!results) return
        facts.note = results[0]?.note ?? ''
        facts.noteId = results[0]?.id ?? ''
      })
    }
    if (run?.breaking) {
      take(getOpenBreakings(id), (reply) => {
        facts.breaking = readList(reply).rows.length > 0
      })
    }
  }

  function refresh() {
    reading++
    clearTimeout(settling)
    const id = current.value?.id
    if (id === undefined) return
    const note = readPhone(id)
    // a note that the cloud doesn't have yet is the question's note
    settling = setTimeout(() => askBackEnd(id, Boolean(note?.unsent)), SETTLED_AFTER)
  }

  watch(
    () => current.value?.id,
    () => {
      Object.assign(facts, noFacts())
      refresh()
    },
    { immediate: true },
  )
  onVisit(refresh) // a note or a breaking request may have been written on another page
  onPage('unload', () => clearTimeout(settling))

  const toggle = (fact: 'hidden' | 'collected', list: 'hiddenQuestionIds' | 'collectedQuestionIds') => (): boolean => {
    const id = current.value?.id
    if (id === undefined) return false
    facts[fact] = !facts[fact]
    mark(storage, list, id, facts[fact])
    return facts[fact]
  }

  return {
    facts,
    factsAhead,
    isClassRun: query.qtype === 'teacher',
    toggleHidden: toggle('hidden', 'hiddenQuestionIds'),
    toggleCollected: toggle('collected', 'collectedQuestionIds'),
    saveStars(stars: number) {
      const id = current.value?.id
      if (id === undefined) return
      setStars(storage, id, stars, screen === 'exercise-answer')
      facts.stars = stars
      facts.collected = isMarked(storage, 'collectedQuestionIds', id)
    },
  }
}

export type CurrentQuestion = ReturnType<typeof useCurrentQuestion>
