/** Runs beside the sound card and hands on what the microphone hears, in pieces of 64 ms. */
declare class AudioWorkletProcessor {
  readonly port: MessagePort
}
declare function registerProcessor(name: string, processor: typeof AudioWorkletProcessor): void

const PIECE = 1024

registerProcessor(
  'capture',
  class extends AudioWorkletProcessor {
    private piece = new Float32Array(PIECE)
    private filled = 0

    process(inputs: Float32Array[][]): boolean {
      const heard = inputs[0]?.[0]
      if (!heard) return true
      this.piece.set(heard, this.filled)
      this.filled += heard.length
      if (this.filled < PIECE) return true
      this.port.postMessage(this.piece, [this.piece.buffer])
      this.piece = new Float32Array(PIECE)
      this.filled = 0
      return true
    }
  },
)

export {}
