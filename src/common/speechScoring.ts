/** Has a recording judged by the speech-scoring service: one connection for each. */
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { Socket } from '@/platform/socket'
import { settings } from '@/settings'
import { parseJson } from './json'
import { userId } from './session'

/** As the service gives it; the back end keeps it as JSON text. */
export interface SpeechScoreResult {
  /** From 0 to the full marks that were asked for */
  overall: number
  /** The words that were heard; the dimensions of an answer that was judged by key words */
  details?:
    | { text: string; score: number }[]
    | { multi_dim?: { flu?: number; grammar?: number; cnt?: number; pron?: number } }
  fluency?: { overall?: number; pause?: number; speed?: number }
  integrity?: number
  accuracy?: number
}

/** Milliseconds. What the service doesn't say within this time it won't say any more. */
const PATIENCE = 30_000

const defaultKeywords = ['taking out', 'cylinder', 'head']
const defaultReference = {
  lm: [
    'They are hanging the cylinder head.',
    'They are taking out cylinder head.',
    'At the suspended cylinder head.',
    'Hanging cylinder head.',
  ].map((text) => ({ text })),
}

/** A text that is read aloud, scored word by word. */
export const readingRequest = (refText: string) => ({
  coreType: 'en.rltm.score',
  refText,
  accent: 1,
  rank: 100,
  attachAudioUrl: 1,
  userId: userId(),
  result: { details: { ext_cur_wrd: 0 } },
})

/** A free answer to what the text says. */
export const openRequest = (refText: string) => ({
  coreType: 'en.pred.score',
  rank: 100,
  attachAudioUrl: 1,
  refText,
  userId: String(userId()),
})

/** An answer that is held against key words and model answers, in the form in which its question has them. */
export const keywordRequest = (keyWords: unknown, refText: unknown, rank = 100) => ({
  coreType: 'en.prtl.exam',
  keyWords: keyWords || defaultKeywords,
  refText: refText || defaultReference,
  attachAudioUrl: 1,
  rank,
  precision: 1,
  userId: userId(),
  result: { details: { use_inherit_rank: 1 } },
})

export type ScoreRequest = ReturnType<typeof readingRequest | typeof openRequest | typeof keywordRequest>

export function handshake(now = Date.now()) {
  const { applicationId, signingKey } = settings.speech
  const timestamp = String(now)
  const sig = bytesToHex(sha256(utf8ToBytes(applicationId + timestamp + signingKey)))
  return { app: { applicationId, sig, alg: 'sha256', timestamp, userId: userId() } }
}

const audio = { sampleBytes: 2, channel: 1, sampleRate: '16000', audioType: 'mp3' }

/** Fails where the service refuses, breaks off or stays silent: then there is no score, and nothing was answered. */
export function scoreSpeech(sound: Blob, request: ScoreRequest): Promise<SpeechScoreResult> {
  const socket = new Socket(settings.speech.address, PATIENCE, PATIENCE)
  return new Promise((resolve, reject) => {
    socket.on('open', () => {
      socket.send(JSON.stringify(handshake()))
      socket.send(JSON.stringify({ tokenId: settings.speech.requestId, request, audio }))
      socket.send(sound)
      socket.send(JSON.stringify({ cmd: 'stop' }))
    })
    socket.on('message', (text) => {
      socket.close()
      const reply = parseJson<{ result?: SpeechScoreResult; error?: { id?: unknown } }>(text, {})
      if (reply.result) resolve(reply.result)
      else reject(new Error(`not scored: ${reply.error?.id}`))
    })
    socket.on('end', () => reject(new Error('the scoring service has gone, or is silent')))
  })
}
