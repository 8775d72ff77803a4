/** What belongs to the point in sight: whether the user has starred it, and how many questions are about it. */
import { type Ref, watch } from 'vue'
import { accepted, attempt } from '@/common/ajax'
import { useKnown } from '@/common/known'
import { requireSignIn } from '@/common/session'
import { stay, useSubmitOnce } from '@/common/submitOnce'
import { getPointInfo, type PointInfo, toggleCollected } from './api'
import type { KnowledgePoint } from './types'

export function useCurrentPoint(current: Readonly<Ref<KnowledgePoint | undefined>>) {
  /** Missing until the back end has told it of this very point */
  const {
    value: info,
    clear,
    read,
    settled,
  } = useKnown<PointInfo>(
    async () => {
      const { data } = accepted(await getPointInfo(current.value?.id ?? ''))
      if (!data) throw new Error('a reply without the point')
      return data
    },
    { start: 'call', readOnce: true },
  )
  watch(
    () => current.value?.id,
    (id) => {
      clear()
      // with every swipe: only a tap that needs it hears of a failure
      if (id !== undefined) void read(undefined, true)
    },
    { immediate: true },
  )

  const { busy: collecting, submit: collect } = useSubmitOnce(async () => {
    // until it is known, the star looks empty
    const wanted = !info.value?.is_collection
    const point = requireSignIn() && (await settled())
    if (!point) return false
    let { is_collection } = point
    // twice where it had been as wanted: an earlier answer got lost
    for (let tries = 0; is_collection !== wanted && tries < 2; tries++) {
      const reply = await attempt(toggleCollected(point.point_id))
      if (!reply?.data) return false
      is_collection = reply.data === 'add'
    }
    if (info.value?.point_id === point.point_id) info.value = { ...info.value, is_collection }
    return stay(is_collection ? '收藏成功' : '取消收藏成功', { icon: 'success' })
  })

  return { info, collecting, collect }
}
