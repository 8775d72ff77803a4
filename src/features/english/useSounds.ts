/** All sounds of a deck on one player: each control knows whether its own is heard, and a refusal has its words. */
import { onScopeDispose, reactive } from 'vue'
import { $solveImage } from '@/common/pictures'
import { AudioPlayer } from '@/platform/audio'
import { onPage } from '@/platform/page'
import { toast } from '@/platform/toast'
import type { DeckRow } from './decks'

type SoundKind = keyof DeckRow['sounds']

/** Where a sound stands: a whole address, one on the phone, or a file of the image host. */
const soundAddress = (name: string): string =>
  /^(https?|blob):/.test(name) ? name : $solveImage(`static/test-image/${name}`)

interface Playable {
  /** Tells this control from all others of the page */
  key: string
  kind: SoundKind
  /** A file name or an address */
  sound: string
  /** Each play begins anew and is heard to its end */
  whole?: boolean
  /** Called as it begins. False: it may not be heard any more */
  begin?: () => boolean
}

export function useSounds(row: DeckRow, isRecording: () => boolean = () => false) {
  const now = reactive({ key: '', kind: 'part' as SoundKind, paused: false, left: 0 })
  let player: AudioPlayer | undefined
  /** Players whose sounds are on their way or there, by file name: they start at the tap, and start again */
  const ready = new Map<string, AudioPlayer>()

  function stop() {
    player?.off()
    if (player && [...ready.values()].includes(player)) player.stop()
    else player?.destroy()
    player = undefined
    Object.assign(now, { key: '', paused: false, left: 0 })
  }

  function load(sound: string): AudioPlayer {
    const loaded = ready.get(sound) ?? new AudioPlayer()
    loaded.src = soundAddress(sound)
    return loaded
  }

  /** Fetches what the user is about to hear, in place of what was fetched before. */
  function prepare(sounds: string[]) {
    for (const [sound, prepared] of ready) {
      if (sounds.includes(sound)) continue
      ready.delete(sound)
      if (prepared !== player) prepared.destroy()
    }
    for (const sound of sounds) if (sound) ready.set(sound, load(sound))
  }

  const isHeard = () => Boolean(now.key) && !now.paused

  function refusal({ key, kind, sound, whole }: Playable): string | undefined {
    const rule = row.sounds[kind]
    if (!sound) return rule.none ?? ''
    if (isRecording() && rule.recording) return rule.recording
    // parts give way to whatever is tapped next
    if (isHeard() && rule.busy && (now.kind !== 'part' || (whole && now.key === key))) return rule.busy
    return undefined
  }

  function start({ key, kind, sound }: Playable) {
    stop()
    const started = load(sound)
    player = started
    const measure = () => {
      now.left = Math.max(0, Math.round(started.duration) - Math.round(started.currentTime))
    }
    started.on('canplay', measure)
    started.on('timeupdate', measure)
    started.on('ended', stop)
    started.on('error', () => {
      stop()
      toast(row.sounds[kind].error)
    })
    measure()
    started.play()
    Object.assign(now, { key, kind, paused: false })
  }

  /** What a tap on a sound's control does: begins it, lets it rest, goes on with it, or says why not. */
  function tap(playable: Playable) {
    if (now.key === playable.key && !playable.whole) {
      const { recording } = row.sounds[playable.kind]
      if (now.paused && recording && isRecording()) return toast(recording)
      now.paused = !now.paused
      if (now.paused) player?.pause()
      else player?.play()
      return
    }
    const words = refusal(playable)
    if (words) toast(words)
    if (words !== undefined) return
    if (playable.begin?.() !== false) start(playable)
  }

  onPage('hide', stop)
  onScopeDispose(() => {
    stop()
    prepare([])
  })

  return {
    now,
    tap,
    stop,
    prepare,
    /** Something is heard at this moment */
    isHeard,
    faceOf: (key: string): 'idle' | 'playing' | 'paused' => {
      if (now.key !== key) return 'idle'
      return now.paused ? 'paused' : 'playing'
    },
  }
}

export type Sounds = ReturnType<typeof useSounds>
