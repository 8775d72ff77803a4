/** What the user says, card by card: a recording, its score and what became of them stay with the card they began on. */
import { computed, onScopeDispose, reactive, ref } from 'vue'
import { checkNetwork } from '@/common/network'
import type { SpeechScoreResult } from '@/common/speechScoring'
import { useToast } from '@/common/submitOnce'
import { openAppSettings } from '@/platform/device'
import { releaseAddress } from '@/platform/files'
import { showModal } from '@/platform/modal'
import { onPage } from '@/platform/page'
import { MicrophoneRefused, type Recording, type RunningRecording, record } from '@/platform/recorder'
import type { DeckRow } from './decks'
import type { Sounds } from './useSounds'

export interface Voice {
  /** `recorded` waits for the user to send it; `sending` until it is scored and kept */
  state: 'ready' | 'recording' | 'recorded' | 'sending'
  /** The newest recording */
  recording?: Recording
  /** The one that counts as the answer */
  sent?: Recording
  /** Of this visit */
  score?: SpeechScoreResult
}

interface SpeakingOptions<Card> {
  row: DeckRow
  sounds: () => Sounds
  /**
   * Scores or keeps what was said. Whatever it throws leaves the question unanswered. Nothing may be kept once `signal`
   * says that the list has been started over.
   */
  // biome-ignore lint/suspicious/noConfusingVoidType: an answer that isn't scored gives nothing
  deliver: (card: Card, recording: Recording, signal: AbortSignal) => Promise<SpeechScoreResult | void>
  /** Why nothing can be said here, if so */
  refuse?: (card: Card) => string | undefined
  /** What is being said when the card is left waits there, instead of being dropped */
  keeps?: boolean
}

const silence: Voice = { state: 'ready' }

const PERMISSION = '请打开手机麦克风功能（点击确定后在权限中授权麦克风功能），用于录音'

export function useSpeaking<Card extends { id: number }>(options: SpeakingOptions<Card>) {
  const { row, sounds, deliver, refuse, keeps } = options
  const toast = useToast()
  const voices = reactive<Record<number, Voice>>({})
  const recordingId = ref<number>()
  const addresses: string[] = []
  let running: RunningRecording | undefined
  let asking: AbortController | undefined
  /** Aborted when the list starts over */
  let round = new AbortController()
  const unsent = row.speaks === 'when sent' ? 'recorded' : 'ready'

  function ownVoice(id: number): Voice {
    voices[id] ??= { state: 'ready' }
    return voices[id]
  }

  async function send(card: Card) {
    const voice = ownVoice(card.id)
    const { recording, sent } = voice
    if (voice.state === 'sending') return
    if (!recording) return toast('录音提交异常 请重新录制')
    // its control goes, and unseen it would keep the microphone from the next card
    sounds().stop()
    voice.state = 'sending'
    const { signal } = round
    try {
      voice.score = (await deliver(card, recording, signal)) ?? undefined
      voice.sent = recording
      voice.state = 'ready'
      if (sent) toast('录音已替换')
    } catch (error) {
      if (signal.aborted) return
      console.error('spoken answer', error)
      voice.state = unsent
      toast((await checkNetwork()) ? '录音提交异常 请重新录制' : '网络异常，请检查网络后重试')
    }
  }

  async function startRecord(card: Card) {
    const voice = ownVoice(card.id)
    if (asking || recordingId.value !== undefined) return
    const words =
      refuse?.(card) ??
      (voice.state === 'sending' ? '智能评判中，暂不可录音' : undefined) ??
      (sounds().isHeard() ? row.playing : undefined)
    if (words) return toast(words)
    sounds().stop()
    asking = new AbortController()
    const { signal } = asking
    let begun: RunningRecording
    try {
      begun = await record(signal)
    } catch (error) {
      if (error instanceof MicrophoneRefused && !signal.aborted) {
        if (await showModal({ title: '提示', content: PERMISSION })) openAppSettings()
      } else if (!signal.aborted) {
        console.error('microphone', error)
        toast('录音提交异常 请重新录制')
      }
      return
    } finally {
      asking = undefined
    }
    running = begun
    recordingId.value = card.id
    voice.state = 'recording'
    const recording = await begun.finished
    running = undefined
    recordingId.value = undefined
    if (recording) {
      addresses.push(recording.address)
      voice.recording = recording
    }
    voice.state = recording ? unsent : 'ready'
    if (recording && row.speaks === 'at once') await send(card)
  }

  function endRecord() {
    running?.stop()
    // from here on it is no longer dropped by leaving
    running = undefined
  }

  /** Turns the microphone off at once. */
  function leave() {
    asking?.abort()
    if (keeps) endRecord()
    else running?.drop()
  }

  onPage('hide', leave)
  onPage('unload', leave)
  onScopeDispose(() => {
    leave()
    for (const address of addresses) releaseAddress(address)
  })

  return {
    voiceOf: (id: number): Readonly<Voice> => voices[id] ?? silence,
    startRecord,
    endRecord,
    send,
    /** Takes back a recording that was not sent */
    drop(card: Card) {
      sounds().stop()
      const voice = ownVoice(card.id)
      voice.recording = voice.sent
      voice.state = 'ready'
    },
    leave,
    isRecording: () => recordingId.value !== undefined,
    isSending: computed(() => Object.values(voices).some(({ state }) => state === 'sending')),
    /** Starts the list over, and forgets what was said unless that is refused. A score on its way counts no more. */
    async startOver(reset: () => Promise<boolean>): Promise<boolean> {
      leave()
      round.abort()
      round = new AbortController()
      for (const voice of Object.values(voices)) if (voice.state === 'sending') voice.state = unsent
      const isReset = await reset()
      if (isReset) for (const id of Object.keys(voices)) delete voices[Number(id)]
      return isReset
    },
  }
}

export type Speaking<Card extends { id: number }> = ReturnType<typeof useSpeaking<Card>>
