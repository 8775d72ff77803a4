import { expect, test, vi } from 'vitest'
import { aesCipher, decryptTitle } from './ciphers'

vi.mock('@/settings', () => ({ settings: { titleKey: 'Qk7mT2xWc9RbZ4Lh' } }))

// enciphered with OpenSSL under that key
const title = 'pFMU89cedYz0qPJjMLPNUZaQsn9NR0bUCy7iOjHLqPbLsjulvGdrXrUPh4R7nruWESC5kqbD2A3sJcUeAJ0xoA=='

test('a title of the back end becomes readable', () => {
  expect(decryptTitle(title)).toBe('船舶在航行中，GM值越大，稳性越<b>好</b>。👍')
})

test.each([
  ['empty', ''],
  ['readable already', '船舶稳性'],
  ['no whole blocks', title.slice(0, 40)],
  ['wrong padding', title.slice(0, 64)],
  ['not UTF-8', 'ri1Rv3s/zCQfWiuSYSZLYQ=='],
])('a title that does not decipher stays as it is: %s', (_, text) => {
  expect(decryptTitle(text)).toBe(text)
})

test('a phone number travels enciphered, each time differently', () => {
  const cipher = new aesCipher('QwertyuiopAsdfghjklZ')
  const [first, second] = [cipher.encrypt('13800000000'), cipher.encrypt('13800000000')]
  expect(first).toHaveLength(44)
  expect(first).not.toBe(second)
  expect([first, second].map((text) => cipher.decrypt(text))).toEqual(['13800000000', '13800000000'])
  // enciphered with OpenSSL under the pass phrase's SHA-256 digest
  expect(cipher.decrypt('AAECAwQFBgcICQoLDA0OD8adPizhxbEzc+frV/MfpnU=')).toBe('13800000000')
})
