import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { type App, createApp, defineComponent, h } from 'vue'
import { openPage } from '@/platform/madeUpPages'
import { providePage } from '@/platform/page'
import { pageMounted, setUpPages, topPage } from '@/platform/pageStack'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { homeRoute } from '@/routes'
import { $store } from '@/store'
import BankList from './BankList.vue'
import type { BankRecord } from './types'

const bank = (contentsId: string, title: string) =>
  ({ id: Number(contentsId), title, contentsId, relations: [], qnum: 2 }) as unknown as BankRecord
const press = (text: string) => page.getByText(text, { exact: true }).click()
const says = (text: string) => vi.waitFor(() => expect(document.querySelector('.van-toast')?.textContent).toBe(text))

let app: App
/** Opens the page with two banks, the first of them current, the second without its questions. */
beforeEach(async () => {
  await openStorage('bank-list')
  $store.IS_OPEN_DATABASE()
  $store.OPEN_DATABASE()
  $store.IS_HAVE_TABLE()
  await $store.needDel(['13'])
  setStorage('downloadedQuestionBanks', [bank('12', '三副-航海学'), bank('13', '大副-a-b')])
  setStorage('selectContent', bank('12', '三副-航海学'))
  setStorage('selectTitleRank', '三副')
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('{"code":0,"data":{}}'))

  setUpPages({ routes: { '/list': {}, [homeRoute]: {} }, tabs: [homeRoute], entry: '', home: homeRoute }, () => {})
  setStorage('12-offlineExamData', { simplifyanswers: { 1: 'A' } })
  openPage('/list')
  const opened = topPage()
  if (!opened) throw new Error('not opened')
  const layer = defineComponent(() => {
    providePage(opened)
    return () => h(BankList)
  })
  app = createApp(layer)
  app.mount(document.body.appendChild(document.createElement('div')))
  pageMounted(opened)
})
afterEach(() => {
  app.unmount()
  vi.restoreAllMocks()
})

test('a bank that can not be read leaves the current one; once it can, it is selected', async () => {
  await press('确定选择')
  await says('该题库已经是当前选中状态')

  vi.spyOn(console, 'error').mockImplementation(() => {})
  await press('a-b')
  await press('确定选择')
  await says('选择题库失败')
  expect([getStorage('selectContent').contentsId, getStorage('selectTitleRank')]).toEqual(['12', '三副'])

  await $store.writeBankRows(['13'], { results: { 13: [{ id: 1, type: 1, title: '' }] }, extra_data: {} })
  await press('确定选择')
  await vi.waitFor(() => expect(topPage()?.route).toBe(homeRoute))
  expect(getStorage('selectContent')).toMatchObject({ contentsId: '13', titlePrefix: '大副', titleSuffix: 'a-b' })
  expect(getStorage('downloadedQuestionBanks')[0]).toMatchObject({ progress: 1, simplifyAnswerNum: 1 })
})
