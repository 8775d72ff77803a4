/** Encodes while the user speaks, so that a recording is ready as soon as it ends. */

/** Pieces of one mp3 file */
export type Encoded = Uint8Array<ArrayBuffer>[]

const RATE = 16_000
const KBIT = 96

const encoded: Encoded = []
// LAME is under the LGPL: it stays as it is, in a file of its own
const encoder = import('@breezystack/lamejs').then(({ Mp3Encoder }) => new Mp3Encoder(1, RATE, KBIT))

/** Messages wait for the encoder in the order in which they came. */
self.onmessage = async ({ data }: MessageEvent<Float32Array | 'end'>) => {
  const mp3 = await encoder
  if (data === 'end') {
    encoded.push(new Uint8Array(mp3.flush()))
    self.postMessage(encoded)
    return
  }
  const samples = Int16Array.from(data, (sample) => Math.max(-1, Math.min(sample, 1)) * 32_767)
  encoded.push(new Uint8Array(mp3.encodeBuffer(samples)))
}
