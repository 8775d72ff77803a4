import { expect, test } from 'vitest'
import { commands } from 'vitest/browser'
import { getStorage, openStorage, setStorage } from '@/platform/storage'
import { clearSession, ofUser, sessionKeys, userKeys } from './session'

/** Settings and notices of the phone, its question banks, and what names its user by itself. */
const phoneKeys = [
  ...['root_font_size', 'soundState', 'autoRemove', 'autoTzFlag', 'newoptFlag', 'mnautoRemoves', 'yxautoRemoves'],
  ...[
    'user_first_use_app',
    'updateFilePath',
    'aistate',
    'needClearDataOnLogin',
    'showUploadTime',
    'stand-in-sim-number',
  ],
  ...[
    'downloadedQuestionBanks',
    'selectContent',
    'selectTitleRank',
    'selectTitleName',
    'now-offline-bank-extra',
    'questionIds:',
  ],
  ...['lastResourceUpdateTime', 'resourceUpdate', 'highId', 'book_Id', 'bookId', 'jkcontentsName'],
  ...['chongciItem', 'chongciQuestions', 'videolist', 'saveputOutList1', 'lastSyncTime'],
  ...['noteQuestionIds', 'noteStatistics', 'paperMsgStr', 'unsettledOrders', 'unsureCoinOrder'],
]

test("every stored key is the phone's, or goes with its user", async () => {
  const files = Object.keys(import.meta.glob(['/src/**/*.{ts,vue}', '!/src/**/*.test.ts']))
  const sources = await Promise.all(files.map((file) => commands.readFile(file.slice(1))))
  const written = sources.flatMap((source) =>
    [...source.matchAll(/\b(?:setStorage|useSearchHistory)\(\s*(?:'([^']+)'|([A-Z_]+)\b)/g)].flatMap(
      ([, key, name]) => key ?? source.match(new RegExp(`const ${name} = '([^']+)'`))?.[1] ?? [],
    ),
  )
  expect(written.length).toBeGreaterThan(50)
  const known = new Set<string>([...sessionKeys, ...userKeys, ...phoneKeys])
  expect(written.filter((key) => !known.has(key))).toEqual([])
})

test('what a user leaves goes with the session; what a guest leaves is there after signing in', async () => {
  await openStorage('leavings')
  const kept = ofUser(() => ({ draft: '' }))
  const leave = () => {
    setStorage('kaoshiDate', '2027-05-01')
    kept.draft = '什么是瞭望'
  }
  leave()
  clearSession()
  expect([getStorage('kaoshiDate'), kept.draft]).toEqual(['2027-05-01', '什么是瞭望'])
  setStorage('user_id', 7)
  clearSession()
  expect([getStorage('kaoshiDate'), kept.draft, getStorage('user_id')]).toEqual(['', '', ''])
})
