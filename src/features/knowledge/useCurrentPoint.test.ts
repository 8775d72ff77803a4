import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { toast } from '@/platform/toast'
import { getPointInfo, toggleCollected } from './api'
import { useCurrentPoint } from './useCurrentPoint'

vi.mock('@/platform/toast', { spy: true })
vi.mock('@/common/session', () => ({ requireSignIn: () => true, userId: () => 7 }))
vi.mock('./api', () => ({ getPointInfo: vi.fn(), toggleCollected: vi.fn(async () => ({ code: 0, data: 'add' })) }))

test('the star is the one of the point in sight, asked for once more where that reply got lost', async () => {
  const infoOf = (point_id: number) => ({
    code: 0,
    data: { point_id, is_collection: point_id === 1, relation_question_count: 2 },
  })
  let answerFirst = () => {}
  vi.mocked(getPointInfo)
    .mockReturnValueOnce(
      new Promise((resolve) => {
        answerFirst = () => resolve(infoOf(1))
      }),
    )
    .mockRejectedValueOnce(new Error('no reply'))
    .mockResolvedValue(infoOf(2))
  const current = ref({ id: 1 })
  const scope = effectScope()
  const { info, collect } = scope.run(() => useCurrentPoint(current)) as ReturnType<typeof useCurrentPoint>

  current.value = { id: 2 }
  await nextTick()
  answerFirst()
  await nextTick()
  expect(info.value).toBeUndefined()
  await collect()
  expect(toggleCollected).toHaveBeenCalledExactlyOnceWith(2)
  expect(info.value?.is_collection).toBe(true)
  expect(toast).toHaveBeenCalledWith('收藏成功', expect.anything())
  scope.stop()
})
