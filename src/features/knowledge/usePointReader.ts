/** The state of the reader: the points, the place, the outline around them. */
import { computed, ref, shallowRef } from 'vue'
import { waitFor } from '@/common/known'
import type { QuestionSlot } from '@/components/jump-grid/slots'
import { usePageQuery } from '@/platform/page'
import { toast } from '@/platform/toast'
import { getOutline } from './api'
import { pointList } from './pointList'
import { linesOf, readerModes } from './readerModes'

/** A cell of the grid for a point whose questions nobody has answered */
const OPEN = 3

export function usePointReader() {
  const query = usePageQuery()
  const mode = readerModes[query.type ?? '']
  const id = (mode && query[mode.key]) || ''
  const { points, total, hold, prepare } = pointList(mode ? mode.load(id) : async () => ({ rows: [] }))

  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  const index = ref(0)
  const lines = ref(linesOf(query))
  const slots = shallowRef<QuestionSlot[]>([])
  /** One for each point, also for those that are still to come */
  const places = computed(() => Array.from({ length: total.value }, (_, place) => points.value[place]))
  const current = computed(() => points.value[index.value])

  async function findOutline() {
    const examinationPoint = mode?.outline?.(id, current.value)
    if (!examinationPoint) return
    const { book_subject, chapter_name, part_name } = await getOutline(examinationPoint)
    const names = [book_subject, chapter_name, part_name].filter((name) => name !== undefined)
    if (names.length) lines.value = names
  }

  async function findSlots() {
    const ids = (await mode?.ids?.(id))?.data?.ids ?? []
    slots.value = ids.map(({ id, status = OPEN }) => ({ id, status }))
  }

  async function open() {
    state.value = 'loading'
    const logged = (error: unknown) => console.error('reader', error)
    try {
      if (id) {
        findSlots().catch(logged) // asked for again when the grid is opened
        await hold(0)
        findOutline().catch(logged)
      }
      state.value = 'ready'
    } catch (error) {
      console.error(error)
      failure.value = error
      state.value = 'failed'
    }
  }

  /** The swiper shows another place: by a swipe, or because it was told to. */
  function changeSwiper(place: number) {
    const isForward = place > index.value
    index.value = place
    if (isForward) prepare(place)
  }

  /** Goes to a place once its point is there, so that nobody looks at an empty page. */
  async function jump(place: number) {
    if (place >= points.value.length && !(await waitFor(() => hold(place).then(() => true)))) return
    if (place < total.value) changeSwiper(place)
  }

  function next() {
    if (index.value + 1 >= total.value) toast('已经到头了')
    else jump(index.value + 1)
  }

  return {
    heading: mode?.heading,
    /** One point alone has no grid */
    hasGrid: Boolean(mode?.ids),
    findSlots,
    state,
    failure,
    index,
    total,
    places,
    current,
    lines,
    slots,
    open,
    hold,
    changeSwiper,
    jump,
    next,
  }
}
