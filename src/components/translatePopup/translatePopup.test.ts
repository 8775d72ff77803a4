/*
 * Covers the path from a tapped text to its meaning: splitting into words, finding a whole
 * question in the word pack, and looking up single words as they change. The store and the HTTP
 * client are replaced by spies, so each test decides what is found and when a reply arrives.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { $http } from '@/common/ajax'
import { $store } from '@/store'
import { questionText, translateQuestion } from './translateQuestion'
import { useWordLookup } from './useWordLookup'
import { hasMeaning, wordTokens } from './words'

afterEach(() => vi.restoreAllMocks())

test.each([
  ['A well-known VHF channel, No.16', 'A|well-known|VHF|channel|No|16'],
  ["The ship's light is ______ now", 'The|ship|s|light|is|now'],
  ['海图 (chart)  基准面', 'chart'],
  ['snake_case 3_4', ''],
])('%s: the words are %s', (text, words) => {
  const tokens = wordTokens(text)
  // No character may be lost: the tokens, words and gaps together, give back the text.
  expect(tokens.map((token) => token.text).join('')).toBe(text)
  expect(
    tokens
      .filter((token) => token.isWord)
      .map((token) => token.text)
      .join('|'),
  ).toBe(words)
})

test('a run of dashes has no meaning to look up', () => {
  expect(['---', '', '16', 'well-known'].map(hasMeaning)).toEqual([false, false, true, true])
})

test('a question is found in the word pack as it stands, and its line marks are mended', async () => {
  const question = questionText('Steer 045°, "Port five".', [
    { option: 'A', value: 'Turn' },
    { option: 'B', value: 'Stop' },
  ])
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const read = vi.spyOn($store, 'readWord')
  // Three damaged marks are mended here, and the last one, already right, stays as it is.
  read.mockResolvedValue(JSON.stringify({ trans_result: [{ dst: '左舵五<br/]A.转＜br/＞B.停＜br＞<br/>' }] }))
  expect(await translateQuestion(question)).toEqual(['左舵五<br/>A.转<br/>B.停<br/><br/>'])
  // The pack's key is the whole question in lower case, option letters included.
  expect(read).toHaveBeenCalledWith('steer 045°, "port five".<br/>a.turn<br/>b.stop')
  read.mockResolvedValue(undefined)
  expect(await translateQuestion(question)).toEqual([])
})

test('of two words tapped quickly the later one stays; a word that was not found can be looked up again', async () => {
  // Replies are held by their query, which lets the test answer in any order.
  const replies: Record<string, (reply: object) => void> = {}
  const post = vi.spyOn($http, 'post').mockImplementation((_, data) => {
    return new Promise((resolve) => {
      replies[(data as { query: string }).query] = resolve as () => void
    })
  })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn($store, 'readWord').mockResolvedValue(undefined)
  const answer = (src: string) => replies[src]?.({ code: 0, data: { trans_result: [{ src, dst: '' }] } })
  const word = ref('port')
  const scope = effectScope()
  const { lookup, lookUpAgain } = scope.run(() => useWordLookup(() => word.value)) ?? expect.fail()
  await vi.waitFor(() => expect(replies).toHaveProperty('port'))
  word.value = 'starboard'
  await vi.waitFor(() => expect(replies).toHaveProperty('starboard'))
  answer('starboard')
  // The late answer to the earlier word must not replace the one on show.
  answer('port')
  await vi.waitFor(() => expect(lookup.translateObj?.src).toBe('starboard'))
  lookUpAgain()
  // The word has been found, so looking it up again asks nothing.
  expect(post).toHaveBeenCalledTimes(2)

  word.value = 'abeam'
  await vi.waitFor(() => expect(replies).toHaveProperty('abeam'))
  replies.abeam?.({ code: 52003 })
  await vi.waitFor(() => expect(lookup.state).toBe('failed'))
  lookUpAgain()
  // The repeated request puts a new resolver under `abeam`; answering before this fourth call
  // would settle the old promise.
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(4))
  answer('abeam')
  await vi.waitFor(() => expect(lookup.translateObj?.src).toBe('abeam'))
  scope.stop()
})
