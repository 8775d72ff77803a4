import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref, shallowRef } from 'vue'
import PwSwiper from './pwSwiper.vue'

test('the page hears of every move, and an element put in front leaves the one in sight where it is', async () => {
  const list = shallowRef([1, 2, 3].map((id) => ({ id })))
  const dataIndex = ref(2)
  const swiper = ref<{ goPrevious(): void }>()
  const heard: number[] = []
  const app = createApp(() =>
    h(
      PwSwiper<{ id: number }>,
      {
        ref: swiper,
        list: list.value,
        dataIndex: dataIndex.value,
        getPreviousHandler: async () => {
          list.value = [{ id: 0 }, ...list.value]
          return true
        },
        onChange: (index: number) => heard.push(index),
      },
      { default: ({ item }: { item: { id: number } }) => `element ${item.id}` },
    ),
  )
  const root = document.body.appendChild(document.createElement('div'))
  root.style.cssText = 'position: absolute; inset: 0'
  app.mount(root)
  const shown = () => root.querySelector('.slide:not([inert])')?.textContent

  dataIndex.value = 1
  await nextTick()
  expect(heard).toEqual([2, 1])
  await vi.waitFor(() => expect(shown()).toBe('element 2'))
  swiper.value?.goPrevious()
  await vi.waitFor(() => expect(heard).toEqual([2, 1, 1]))
  await nextTick()
  expect(shown()).toBe('element 1')
  app.unmount()
})
