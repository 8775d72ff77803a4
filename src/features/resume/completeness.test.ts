import { expect, test } from 'vitest'
import { type ResumeParts, resumeProgress, splitService, validCertificates, whyNotPublished } from './completeness'

const all = { basic: true, wish: true, certificates: true, service: true }

test.each<[ResumeParts, number | undefined, string | undefined]>([
  [all, 100, undefined],
  [{ ...all, certificates: false }, 75, undefined],
  [{ ...all, wish: false }, 75, '请先完善备注、期望'],
  // nothing is there that could be published
  [{ ...all, basic: false }, 75, '请先完善简历信息'],
  [{ basic: true, wish: false, certificates: false, service: false }, 25, '请先完善简历信息'],
  [{ ...all, service: undefined }, undefined, '请先完善简历信息'],
])('%o is worth %s', (parts, progress, why) => {
  expect(resumeProgress(parts)).toBe(progress)
  expect(whyNotPublished(parts)).toBe(why)
})

test('a photo record that is no list shows nothing, and hides no other record', () => {
  const { typed, photos } = splitService([
    { id: 1, seamanBook: null },
    { id: 2, seamanBook: '["/a.png"]' },
    { id: 3, seamanBook: 'a.png' },
    { id: 4, seamanBook: '' },
  ])
  expect(typed.map(({ id }) => id)).toEqual([1, 4])
  expect(photos).toEqual([
    { id: 2, pic: ['/a.png'] },
    { id: 3, pic: [] },
  ])
})

test('a certificate is shown to its last day, whichever way the date is written', () => {
  const dates = ['2026-9-30 00:00:00', '2026-10-01', '2026-10-2', '2027-1-1', '2026-09-05', '长期', '']
  const certificates = dates.map((expireTime) => ({ name: '海员证', certNo: 'A1', issueTime: '', expireTime }))
  const shown = validCertificates(certificates, new Date(2026, 9, 1, 23))
  expect(shown.map(({ expireTime }) => expireTime)).toEqual(['2026-10-01', '2026-10-2', '2027-1-1'])
})
