/*
 * Checks the comparison of version numbers, then whether a newer version can be had on the phone
 * in hand.
 */
import { expect, test, vi } from 'vitest'
import { isNewer, isOffered } from './versions'

// In 1.2.100 against 1.3.0 the second part decides, and the 100 is never looked at. 3.0 has only
// two parts, so it is never newer.
test.each([
  ['4.1.1', '4.1.1', false],
  ['2.10.0', '2.9.9', true],
  ['1.2.100', '1.3.0', false],
  ['1.3.0', '1.2.100', true],
  ['1.9.9', '2.0.0', false],
  ['soon', '1.0.0', false],
  ['3.0', '2.0.0', false],
])('%s is newer than %s: %s', (published, running, newer) => {
  expect(isNewer(published, running)).toBe(newer)
})

test.each([
  { agent: 'Android', apkUrl: 'https://a.example/app.apk', offered: true },
  { agent: 'Android', apkUrl: 'http://a.example/app.apk', offered: false },
  { agent: 'Android', versionLink: 'https://a.example/app', offered: false },
  { agent: 'iPhone', versionLink: 'https://a.example/app', offered: true },
])('a newer version on $agent, to be had at $apkUrl$versionLink, is offered: $offered', ({ agent, offered, ...at }) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  // 99.0.0 is meant to pass as newer, which leaves the address to decide.
  expect(isOffered({ versionNum: '99.0.0', ...at })).toBe(offered)
})
