import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h, reactive } from 'vue'
import { globalData } from '@/platform/app'
import type { AudioPlayer } from '@/platform/audio'
import Player from './audioPlayer.vue'
import { getTime, takePlayer } from './slots'

/** A silent sound */
function sound(seconds: number): string {
  const size = 8000 * seconds
  const [riff, wave, format, data] = [0x46464952, 0x45564157, 0x20746d66, 0x61746164]
  const head = [riff, size + 36, wave, format, 16, 0x10001, 8000, 8000, 0x80001, data, size]
  return URL.createObjectURL(new Blob([new Uint32Array(head), new Uint8Array(size).fill(128)], { type: 'audio/wav' }))
}

const shared = (slot: 1 | 2) => globalData[`audioInstance${slot}`] as AudioPlayer

let unmount = () => {}
function draw(...players: Record<string, unknown>[]) {
  const app = createApp(() => players.map((player) => h(Player, player)))
  app.mount(document.body.appendChild(document.createElement('div')))
  unmount = () => app.unmount()
}
afterEach(() => unmount())

/** What the players on the screen show: whether they play, and the elapsed time */
const shown = () =>
  Array.from(document.querySelectorAll('.audio-player'), (player) => [
    player.querySelector('button')?.ariaLabel,
    player.querySelector('.times span')?.textContent,
  ])
const tap = (index: number) => page.getByRole('button').nth(index).click()

test('a shared player serves 51 audio players, each slot its own', () => {
  const data = {}
  const other = takePlayer(data, 1)
  const served = Array.from({ length: 51 }, () => takePlayer(data, 2))
  expect(new Set(served).size).toBe(1)
  expect(takePlayer(data, 2)).not.toBe(served[0])
  expect(data).toMatchObject({ audioInstance1: other, audioCount1: 0, audioCount2: 0 })
})

test.each([
  [0.1, '00:00'],
  [65.4, '01:05'],
  [3600, '60:00'],
])('%f seconds are written %s', (seconds, text) => {
  expect(getTime(seconds)).toBe(text)
})

test('of two audio players on one slot each plays its own sound; the other slot falls silent', async () => {
  const third = reactive({ audioUrl: sound(90), playState: true })
  draw({ audioUrl: sound(70), audioNum: 'audioInstance1' }, { audioUrl: sound(80), audioNum: 'audioInstance1' }, third)
  await tap(0)
  await vi.waitFor(() => expect(shared(1).duration).toBe(70))
  shared(1).seek(30)
  await vi.waitFor(() => expect(shown()[0]).toEqual(['暂停', '00:30']))

  await tap(1)
  await vi.waitFor(() => expect(shared(1).duration).toBe(80))
  await vi.waitFor(() =>
    expect(shown().slice(0, 2)).toEqual([
      ['播放', '00:00'],
      ['暂停', '00:00'],
    ]),
  )

  await tap(2)
  await vi.waitFor(() => expect(shown().map(([label]) => label)).toEqual(['播放', '播放', '暂停']))
  expect(shared(1).paused).toBe(true)

  shared(2).seek(30)
  await vi.waitFor(() => expect(shown()[2]).toEqual(['暂停', '00:30']))
  third.playState = false
  await vi.waitFor(() => expect(shown()[2]).toEqual(['播放', '00:00']))

  await tap(2)
  expect(shared(2).paused).toBe(false)
  unmount()
  expect(shared(2).paused).toBe(true)
})
