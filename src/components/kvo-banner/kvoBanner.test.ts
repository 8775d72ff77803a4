import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { relaunch, setUpPages, topPage } from '@/platform/pageStack'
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

test('a tap on a banner, which has a name, opens the outside page, else the page of the app, else the notice', async () => {
  setUpPages({ routes, tabs: [homeRoute], entry: entryRoute, home: homeRoute }, () => {})
  const url = 'https://example.com/a?b=1&c=锚'
  const path = '/pages/exercise/exercise?id=1'
  const cases = [
    [{ title: '船员社区', url, path }, '船员社区', url],
    [{ url: '', path, html: '<p>' }, '推荐1', path],
    [{ html: '<p>' }, '推荐1', '/pages/exercise/exercise-article/exercise-article?id=1'],
    [{}, '推荐1', homeRoute],
  ] as const
  for (const [banner, name, opened] of cases) {
    $store.setBannerLists([{ id: 1, image: 'a', ...banner }])
    relaunch(homeRoute)
    const element = draw()
    const button = await vi.waitUntil(() => element.querySelector('button'))
    expect(button.getAttribute('aria-label')).toBe(name)
    button.click()
    const page = topPage()
    expect(page?.query.url ?? page?.address).toBe(opened)
  }
})
