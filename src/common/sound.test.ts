import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { AudioPlayer } from '@/platform/audio'
import { useSound } from './sound'

const speech = (word: string) => `/file-host/speech/${word}.wav`

test('the later of two sounds ends the earlier, a broken one ends itself, and leaving ends what plays', async () => {
  const ended = vi.spyOn(AudioPlayer.prototype, 'destroy')
  let sound = null as unknown as ReturnType<typeof useSound>
  const app = createApp({
    setup() {
      sound = useSound()
      return () => null
    },
  })
  app.mount(document.createElement('div'))

  sound.play(speech('port'))
  sound.play(speech('starboard'))
  expect([ended.mock.calls.length, sound.isPlaying.value]).toEqual([1, true])
  sound.play('/file-host/nothing.wav')
  await vi.waitFor(() => expect(sound.isPlaying.value).toBe(false))

  sound.play(speech('abeam'))
  app.unmount()
  sound.play(speech('too-late'))
  expect([ended.mock.calls.length, sound.isPlaying.value]).toEqual([4, false])
})
