import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { toast } from '@/platform/toast'
import { getPointInfo, toggleCollected } from './api'
import { useCurrentPoint } from './useCurrentPoint'

vi.mock('@/platform/toast', { spy: true })
vi.mock('@/common/session', () => ({ requireSignIn: () => true, userId: () => 7 }))
vi.mock('./api', () => ({ getPointInfo: vi.fn(), toggleCollected: vi.fn(async () => ({ code: 0, data: 'add' })) }))

test('the star is the one of the point in sight, and does nothing until that is known', async () => {
  const replies = new Map<unknown, () => void>()
  vi.mocked(getPointInfo).mockImplementation(
    (point_id) =>
      new Promise((resolve) => {
        const data = { point_id: Number(point_id), is_collection: point_id === 1, relation_question_count: 2 }
        replies.set(point_id, () => resolve({ code: 0, data }))
      }),
  )
  const current = ref({ id: 1 })
  const scope = effectScope()
  const { info, collect } = scope.run(() => useCurrentPoint(current)) as ReturnType<typeof useCurrentPoint>

  current.value = { id: 2 }
  await nextTick()
  replies.get(1)?.()
  await nextTick()
  await collect()
  expect(toggleCollected).not.toHaveBeenCalled()

  replies.get(2)?.()
  await vi.waitFor(() => expect(info.value?.is_collection).toBe(false))
  await collect()
  expect(toggleCollected).toHaveBeenCalledExactlyOnceWith(2)
  expect(info.value?.is_collection).toBe(true)
  expect(toast).toHaveBeenCalledWith('收藏成功', expect.anything())
  scope.stop()
})
