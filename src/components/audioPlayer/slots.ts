/**
 * Two sound players serve all audio players of the app, one a slot. They stand in the app's shared data,
 * where pages find them to stop them.
 */
import { AudioPlayer } from '@/platform/audio'

export type Slot = 1 | 2

const MOST_REUSES = 50

/** Gives the slot's player to its next user; one that has served long enough is made anew. */
export function takePlayer(shared: Record<string, unknown>, slot: Slot): AudioPlayer {
  const [instance, count] = [`audioInstance${slot}`, `audioCount${slot}`]
  shared.audioCount1 ??= 0
  shared.audioCount2 ??= 0
  const present = shared[instance] as AudioPlayer | undefined
  const reuses = shared[count] as number
  if (present && reuses < MOST_REUSES) {
    shared[count] = reuses + 1
    return present
  }
  present?.destroy()
  const made = new AudioPlayer()
  shared[instance] = made
  shared[count] = 0
  return made
}

/** Minutes and seconds: 01:05 */
export function getTime(seconds: number): string {
  return [seconds / 60, seconds % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':')
}
