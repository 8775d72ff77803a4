import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { addressOf, relaunch, setUpPages, topPage } from '@/platform/pageStack'
import { entryRoute, homeRoute, routes } from '@/routes'
import { $store } from '@/store'
import KvoBanner from './kvoBanner.vue'

function draw(platform = 1) {
  const element = document.body.appendChild(document.createElement('div'))
  createApp(KvoBanner, { platform }).mount(element)
  return element
}

const slides = (element: HTMLElement) => [...element.querySelectorAll<HTMLElement>('.van-swipe-item')]

test('the banners are asked for until there are some, then once for all screens', async () => {
  const asked = vi.spyOn(window, 'fetch').mockResolvedValueOnce(Response.json({ count: 0, results: [] }))
  expect(slides(draw())).toHaveLength(0)
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(1))

  const first = draw()
  await vi.waitFor(() => expect(slides(first).length).toBeGreaterThan(1))
  expect(slides(draw(2))).toHaveLength(slides(first).length)
  expect(asked).toHaveBeenCalledTimes(2)
})

test('a tap opens the outside page, else the page of the app, else the notice', () => {
  setUpPages({ routes, tabs: [homeRoute], entry: entryRoute, home: homeRoute }, () => {})
  const url = 'https://example.com/a?b=1&c=锚'
  const path = '/pages/exercise/exercise?id=1'
  $store.setBannerLists([
    { id: 1, image: 'a', url, path },
    { id: 2, image: 'b', url: '', path, html: '<p>' },
    { id: 3, image: 'c', html: '<p>' },
    { id: 4, image: 'd' },
  ])
  const opened = slides(draw()).map((slide) => {
    relaunch(homeRoute)
    slide.click()
    const page = topPage()
    return page?.query.url ?? (page && addressOf(page))
  })
  expect(opened).toEqual([url, path, '/pages/exercise/exercise-article/exercise-article?id=3', homeRoute])
})
