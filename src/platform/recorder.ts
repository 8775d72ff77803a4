/** The phone's microphone. One recording at a time, as mp3: 16 kHz, one channel, 96 kbit/s. */
import captureUrl from './recorder.capture?worker&url'
import type { Encoded } from './recorder.worker'

const RATE = 16_000
/** Milliseconds, after which a recording ends by itself */
const LONGEST = 300_000

export interface Recording {
  sound: Blob
  /** Under which it can be played, until that is given back */
  address: string
  /** Whole ones, rounded down */
  seconds: number
}

/** The user, or the phone, doesn't let the app listen. */
export class MicrophoneRefused extends Error {}

export interface RunningRecording {
  /** Comes after `stop`, and by itself when the time is up. Nothing was recorded where it was dropped */
  finished: Promise<Recording | undefined>
  stop: () => void
  drop: () => void
}

async function openMicrophone(): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1, autoGainControl: true } })
  } catch (cause) {
    throw new MicrophoneRefused('no microphone', { cause })
  }
}

/**
 * Begins once the user has let the app listen. Every way to end it turns the microphone off at once; so does `signal`,
 * also while the user is still being asked.
 */
export async function record(signal?: AbortSignal): Promise<RunningRecording> {
  const stream = await openMicrophone()
  const context = new AudioContext({ sampleRate: RATE })
  const encoder = new Worker(new URL('./recorder.worker.ts', import.meta.url), { type: 'module' })
  let samples = 0

  const turnOff = () => {
    for (const track of stream.getTracks()) track.stop()
    clearTimeout(limit)
    if (context.state !== 'closed') void context.close()
  }
  const limit = setTimeout(() => stop(), LONGEST)
  let finish: (recording?: Recording) => void = () => {}
  const finished = new Promise<Recording | undefined>((resolve) => {
    finish = (recording) => {
      turnOff()
      encoder.terminate()
      signal?.removeEventListener('abort', drop)
      resolve(recording)
    }
  })
  const drop = () => finish()
  const stop = () => {
    turnOff()
    encoder.postMessage('end')
  }
  signal?.addEventListener('abort', drop)

  encoder.onmessage = ({ data }: MessageEvent<Encoded>) => {
    const sound = new Blob(data, { type: 'audio/mpeg' })
    finish({ sound, address: URL.createObjectURL(sound), seconds: Math.floor(samples / RATE) })
  }
  encoder.onerror = (error) => {
    console.error('recorder', error.message)
    finish()
  }
  try {
    signal?.throwIfAborted()
    await context.audioWorklet.addModule(captureUrl)
    signal?.throwIfAborted()
    const capture = new AudioWorkletNode(context, 'capture', { numberOfOutputs: 0 })
    capture.port.onmessage = ({ data }: MessageEvent<Float32Array<ArrayBuffer>>) => {
      samples += data.length
      encoder.postMessage(data, [data.buffer])
    }
    context.createMediaStreamSource(stream).connect(capture)
    // a call takes the microphone away: what was said until then counts
    for (const track of stream.getTracks()) track.onended = stop
    await context.resume()
  } catch (error) {
    drop()
    throw error
  }
  return { finished, stop, drop }
}
