import 'vant/lib/index.css'
import '@/tokens.css'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h, ref } from 'vue'
import { orNothing, wantedOf } from './choices'
import FilterSheet from './FilterSheet.vue'

test('marks outlive a closed sheet, and only its buttons apply them', async () => {
  const show = ref(true)
  const apply = vi.fn()
  const groups = [{ key: 'job', title: '职位', options: Array.from({ length: 12 }, (_, index) => `职位${index + 1}`) }]
  const app = createApp(() =>
    h(FilterSheet, { groups, show: show.value, 'onUpdate:show': (open) => (show.value = open), onApply: apply }),
  )
  app.mount(document.body.appendChild(document.createElement('div')))
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()

  await tap('展开')
  await tap('职位12')
  await tap('关闭')
  await expect.poll(() => show.value).toBe(false)
  expect(apply).not.toHaveBeenCalled()

  show.value = true
  await tap('确定')
  expect(wantedOf(apply.mock.lastCall?.[0])).toEqual({ job: '职位12' })
  await expect.poll(() => show.value).toBe(false)

  show.value = true
  await tap('重置')
  expect(orNothing(wantedOf(apply.mock.lastCall?.[0]))).toEqual({})
  app.unmount()
})
