import { onScopeDispose, ref } from 'vue'
import { AudioPlayer } from '@/platform/audio'
import { onPage } from '@/platform/page'
import { toast } from '@/platform/toast'

/** Plays short sounds, such as words read aloud: the later one ends the earlier, and leaving the page ends both. */
export function useSound() {
  const isPlaying = ref(false)
  let player: AudioPlayer | undefined
  /** An address may still have been on its way when the user left */
  let away = false

  function stop(): void {
    player?.destroy()
    player = undefined
    isPlaying.value = false
  }

  function play(address?: string | null): void {
    if (away) return
    stop()
    if (!address) {
      toast('暂无音频')
      return
    }
    player = new AudioPlayer()
    player.on('ended', stop)
    player.on('error', () => {
      stop()
      toast('音频错误或组件出错')
    })
    player.src = address
    player.play()
    isPlaying.value = true
  }

  const leave = () => {
    away = true
    stop()
  }
  onPage('show', () => {
    away = false
  })
  onPage('hide', leave)
  onScopeDispose(leave)
  return { isPlaying, play, stop }
}
