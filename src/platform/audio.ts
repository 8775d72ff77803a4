/** The phone's sound player: one sound at a time. */

/** `canplay`: the length is known */
type AudioEvent = 'canplay' | 'timeupdate' | 'play' | 'pause' | 'ended' | 'error'

export class AudioPlayer {
  private readonly element = new Audio()
  private address = ''
  private listening = new AbortController()

  /** The address that the player already has leaves its sound undisturbed. */
  set src(address: string) {
    if (address === this.address) return
    this.address = address
    this.element.src = address
  }
  get paused(): boolean {
    return this.element.paused
  }
  /** Seconds; 0 while unknown */
  get duration(): number {
    return Number.isFinite(this.element.duration) ? this.element.duration : 0
  }
  get currentTime(): number {
    return this.element.currentTime
  }

  play(): void {
    // a sound that could not be fetched is asked for again: there may be a network now
    if (this.element.error) this.element.load()
    this.element.play().catch((error: Error) => {
      // a broken sound tells by its own event, and being interrupted is no failure
      if (error.name === 'NotAllowedError') this.element.dispatchEvent(new Event('error'))
    })
  }
  pause(): void {
    this.element.pause()
  }
  /** Pauses and goes back to the start. */
  stop(): void {
    this.element.pause()
    this.element.currentTime = 0
  }
  seek(seconds: number): void {
    this.element.currentTime = seconds
  }

  on(event: AudioEvent, listener: () => void): void {
    this.element.addEventListener(event, listener, { signal: this.listening.signal })
  }
  /** Removes every listener. */
  off(): void {
    this.listening.abort()
    this.listening = new AbortController()
  }
  /** Lets go of the sound and of everybody who listens. */
  destroy(): void {
    this.off()
    this.element.pause()
    this.element.removeAttribute('src')
    this.element.load()
  }
}
