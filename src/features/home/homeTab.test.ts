/*
 * Mounts the real tab on a page of the page stack and checks what it does to storage as well as
 * what it shows. Storage and store are set up once and shared, so the tests depend on their order:
 * the first uses up the wipe of a fresh install, which would otherwise remove the answers that the
 * second one prepares.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { providePage } from '@/platform/page'
import { pageMounted, refreshPage, setUpPages, switchTab, topPage } from '@/platform/pageStack'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { homeRoute, routes } from '@/routes'
import { $store } from '@/store'
import HomeTab from './HomeTab.vue'

beforeAll(async () => {
  await openStorage('home-tab')
  $store.IS_OPEN_DATABASE()
  $store.OPEN_DATABASE()
  $store.IS_HAVE_TABLE()
})

function openTab() {
  setUpPages({ routes, tabs: [homeRoute], entry: '', home: homeRoute }, () => {})
  switchTab(homeRoute)
  const page = topPage()
  if (!page) throw new Error('no page')
  const app = createApp(
    defineComponent(() => {
      // Provided during setup, so that `HomeTab`, as a child, can find its page.
      providePage(page)
      return () => h(HomeTab)
    }),
  )
  const element = document.body.appendChild(document.createElement('div'))
  app.mount(element)
  // Reported only after mounting, when the tab has had its chance to register for visits.
  pageMounted(page)
  const close = () => {
    app.unmount()
    element.remove()
  }
  return { element, close }
}

/**
 * Title and set are built from the same rank and subject, since the frequent questions are looked
 * up by both.
 */
const choose = (title: string, contentsId: string, high_frequency: string) => {
  const [rank, subject] = title.split('-')
  setStorage('selectContent', { title, contentsId, qnum: 45 })
  setStorage(`${contentsId}-offlineExamData`, { answers: { 1: 'A', 2: 'A' } })
  $store.SET_CURRENT_SELECTED_BANK({ results: {}, extra_data: { simplifys: [{ rank, subject, high_frequency }] } })
}

test('a fresh install is wiped once; later the answers of banks that are not selected stay', () => {
  setStorage('12-offlineExamData', { answers: { 1: 'A' } })
  openTab().close()
  expect(getStorage('12-offlineExamData')).toBe('')

  setStorage('12-offlineExamData', { answers: { 1: 'A' } })
  const { element, close } = openTab()
  expect(getStorage('12-offlineExamData')).not.toBe('')
  // No bank has been chosen yet, so the tab shows the first step, downloading one.
  expect(element.textContent).toContain('第一步:下载对应题库')
  close()
})

test('coming back with another bank, the tab and the key for the practice pages follow it', async () => {
  choose('大副-船舶管理', '12', '5')
  const { element, close } = openTab()
  await vi.waitFor(() => expect(element.textContent).toContain('船舶管理'))
  expect(getStorage('highId')).toBe('5')

  choose('大副-航海学', '13', '')
  // The tab stays mounted; the new choice reaches it through the refresh alone.
  refreshPage()
  await vi.waitFor(() => expect(element.textContent).toContain('航海学'))
  // Two stored answers out of a `qnum` of 45.
  expect(element.textContent).toContain('2/45')
  // The key of the earlier bank must not linger: 13 has an empty `high_frequency`, so "5" has to
  // give way to an empty value.
  expect(getStorage('highId')).toBe('')
  close()
})
