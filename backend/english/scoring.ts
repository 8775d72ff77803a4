/**
 * The speech-scoring service: hears a recording and marks it. It can't tell words apart. It follows how loud the speaker
 * is from moment to moment, and compares that with how the text would be spoken.
 */
import { createHash } from 'node:crypto'
import { type Routes, signedIn } from '../shared/server.ts'
import type { SocketRoutes } from '../shared/sockets.ts'
import { stored } from '../shared/stored.ts'

/** Of the mp3 files that the app records: 576 samples at 16 kHz */
const FRAME_SECONDS = 576 / 16_000
const BITRATES = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160]
const SAMPLE_RATES = [22_050, 24_000, 16_000]
/** Steps of a quarter of 6 dB: what is so far below the loud moments counts as silence */
const SILENCE = 22
/** The noise of a room */
const QUIET = 120
const SYLLABLES_A_SECOND = 3.5

/** How loud each frame of an mp3 file (MPEG-2, one channel) is, from the gain that its decoder would apply. */
function loudness(mp3: Buffer): number[] {
  const gains: number[] = []
  for (let at = 0; at + 13 < mp3.length; ) {
    const isFrame = mp3[at] === 0xff && ((mp3[at + 1] ?? 0) & 0xfe) === 0xf2
    const rate = BITRATES[(mp3[at + 2] ?? 0) >> 4] ?? 0
    const samples = SAMPLE_RATES[((mp3[at + 2] ?? 0) >> 2) & 3] ?? 0
    if (!isFrame || !rate || !samples) {
      at++
      continue
    }
    // after the head of 4 bytes: 9 bits, then 12 for the length of the data, 9 for its large values, 8 for the gain
    const side = mp3.readUIntBE(at + 4, 6)
    const bits = (from: number, count: number) => Math.floor(side / 2 ** (48 - from - count)) % 2 ** count
    gains.push(bits(9, 12) ? bits(30, 8) : 0)
    at += Math.floor((72_000 * rate) / samples) + (((mp3[at + 2] ?? 0) >> 1) & 1)
  }
  return gains
}

interface Heard {
  /** Whether somebody speaks, frame by frame, from the first sound to the last */
  speech: boolean[]
  seconds: number
  pauses: number
}

export function listen(mp3: Buffer): Heard {
  const gains = loudness(mp3)
  // a single knock on the microphone is louder than any voice
  const loud = [...gains].sort((one, other) => other - one)[Math.floor(gains.length / 10)] ?? 0
  const least = Math.max(QUIET, loud - SILENCE)
  const spoken = gains.map((gain) => gain > least)
  const speech = spoken.slice(spoken.indexOf(true), spoken.lastIndexOf(true) + 1)
  const text = speech.map((speaks) => (speaks ? 'x' : '.')).join('')
  return {
    speech,
    seconds: speech.filter(Boolean).length * FRAME_SECONDS,
    pauses: (text.match(/\.{10,}/g) ?? []).length,
  }
}

const syllables = (word: string) => Math.max(1, (word.toLowerCase().match(/[aeiouy]+/g) ?? []).length)
const percent = (share: number) => Math.round(Math.max(0, Math.min(share, 1)) * 100)

/** Word by word: each has its part of the time, and is marked by how much of that was spoken. */
export function markReading(text: string, heard: Heard, rank = 100) {
  const words = text.match(/[\w'-]+/g) ?? []
  const lengths = words.map(syllables)
  const all = lengths.reduce((sum, length) => sum + length, 0)
  const wanted = all / SYLLABLES_A_SECOND
  // half the time is enough for a quick speaker; beyond that words were left out
  const whole = wanted ? Math.min(1, heard.seconds / (wanted * 0.5)) : 0
  let passed = 0
  const details = words.map((word, place) => {
    const from = Math.floor((passed / all) * heard.speech.length)
    passed += lengths[place] ?? 0
    const part = heard.speech.slice(from, Math.max(from + 1, Math.floor((passed / all) * heard.speech.length)))
    const share = part.filter(Boolean).length / (part.length || 1)
    return { text: word, score: percent(whole * (0.45 + 0.55 * share)) }
  })
  const accuracy = details.reduce((sum, { score }) => sum + score, 0) / (details.length || 1)
  const flow = whole * (1 - 0.08 * heard.pauses) * Math.min(1, wanted / (heard.seconds || 1) + 0.3)
  const integrity = percent(whole)
  const overall = (accuracy * 0.6 + percent(flow) * 0.2 + integrity * 0.2) * (rank / 100)
  const minutes = (heard.speech.length * FRAME_SECONDS) / 60
  return {
    overall: Math.round(overall),
    details,
    fluency: { overall: percent(flow), pause: heard.pauses, speed: minutes ? Math.round(words.length / minutes) : 0 },
    integrity,
    accuracy: Math.round(accuracy),
  }
}

interface ScoreRequest {
  coreType?: string
  rank?: number
  refText?: string | { lm?: { text?: string }[] }
  keyWords?: string[]
}

function mark({ coreType, rank = 100, refText, keyWords = [] }: ScoreRequest, heard: Heard) {
  if (coreType !== 'en.prtl.exam') return markReading(String(refText ?? ''), heard, rank)
  const answers = typeof refText === 'object' ? (refText.lm ?? []).map(({ text }) => String(text)) : []
  // as much as the shortest model answer says is enough
  const shortest = answers.sort((one, other) => one.length - other.length)[0] ?? keyWords.join(' ')
  const { overall, accuracy, integrity, fluency } = markReading(shortest, heard, rank)
  return {
    overall,
    details: {
      multi_dim: { flu: fluency.overall, grammar: accuracy, cnt: integrity, pron: Math.round(accuracy * 0.95) },
    },
  }
}

type Fault = 'silent' | 'fails' | 'closes'
/** How the service treats a user, where a test wants it out of order */
const faults = stored('scoring faults', () => new Map<number, Fault>())

export const scoring = (): Routes => ({
  'POST /stand-ins/speech-scoring': signedIn(({ account, body }) => {
    if (body.fault) faults.set(account.id, body.fault)
    else faults.delete(account.id)
    return { code: 0 }
  }),
})

const digest = (text: string) => createHash('sha256').update(text).digest('hex')

export const scoringSockets = (env: Record<string, string>): SocketRoutes => ({
  '/sockets/ws': (socket) => {
    let user: number | undefined
    let request: ScoreRequest | undefined
    const sound: Buffer[] = []
    const answer = (reply: object) => socket.send(JSON.stringify(reply))
    const refuse = (id: number, reason: string) => {
      answer({ error: { id, reason } })
      socket.close()
    }

    function take(message: { app?: Record<string, string>; request?: ScoreRequest; cmd?: string }) {
      if (message.app) {
        const { applicationId, timestamp, sig, userId } = message.app
        const known = applicationId === env.VITE_SPEECH_APPLICATION
        if (!known || sig !== digest(`${applicationId}${timestamp}${env.VITE_SPEECH_KEY}`))
          return refuse(41_001, 'signature')
        user = Number(userId)
        if (faults.get(user) === 'closes') socket.close()
      } else if (user === undefined) refuse(41_000, 'no handshake')
      else if (message.request) request = message.request
      else if (message.cmd === 'stop') finish(user)
    }
    function finish(speaker: number) {
      const fault = faults.get(speaker)
      if (fault === 'silent') return
      if (fault === 'fails' || !request) return refuse(42_000, 'not scored')
      const heard = listen(Buffer.concat(sound))
      if (!heard.speech.length) return refuse(42_001, 'nothing heard')
      answer({ ccode: '1', result: mark(request, heard) })
    }
    socket.on('message', (data, isBinary) => {
      if (isBinary) return void sound.push(data as Buffer)
      try {
        take(JSON.parse(String(data)))
      } catch {
        refuse(40_000, 'not understood')
      }
    })
  },
})
