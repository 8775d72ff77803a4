/** Reads words aloud from their phonetics, roughly: a buzz and a hiss, shaped as a mouth shapes them. */
const RATE = 16_000
/**
 * In milliseconds: the gap between two words, and the tail after the last one.
 */
const REST = 120

interface Sound {
  /** Resonances of the mouth, in Hz */
  mouth: [number, number, number]
  milliseconds: number
  buzz: number
  hiss: number
  /** Where the hiss is strongest, in Hz */
  hissAt: number
}

const sound = (mouth: Sound['mouth'], milliseconds: number, buzz: number, hiss = 0, hissAt = 0): Sound => ({
  mouth,
  milliseconds,
  buzz,
  hiss,
  hissAt,
})
const vowel = (...mouth: Sound['mouth']) => sound(mouth, 110, 1)
const hum = (...mouth: Sound['mouth']) => sound(mouth, 70, 0.5)
const hiss = (hissAt: number, strength: number, buzz = 0) => sound([300, 1500, 2500], 90, buzz, strength, hissAt)
const burst = (hissAt: number, buzz = 0) => sound([250, 1500, 2500], 25, buzz, 0.5, hissAt)
const pause = (milliseconds: number) => sound([500, 1500, 2500], milliseconds, 0)

/**
 * A sign without an entry here is passed over in silence, so a new sign in the phonetics needs its
 * own row.
 */
const sounds: Record<string, Sound> = {
  i: vowel(290, 2250, 2950),
  ɪ: vowel(400, 1950, 2560),
  e: vowel(550, 1800, 2500),
  æ: vowel(690, 1660, 2490),
  a: vowel(740, 1300, 2500),
  ɑ: vowel(720, 1100, 2540),
  ɔ: vowel(590, 880, 2540),
  o: vowel(500, 900, 2500),
  ʊ: vowel(440, 1030, 2380),
  u: vowel(310, 900, 2250),
  ʌ: vowel(620, 1220, 2550),
  ə: sound([500, 1450, 2500], 70, 0.8),
  ɜ: vowel(490, 1350, 1750),
  m: hum(250, 1000, 2200),
  n: hum(250, 1600, 2600),
  ŋ: hum(250, 2100, 2800),
  l: hum(360, 1100, 2700),
  r: hum(320, 1100, 1450),
  w: hum(290, 650, 2150),
  j: hum(270, 2150, 3000),
  s: hiss(6000, 0.5),
  z: hiss(6000, 0.3, 0.3),
  ʃ: hiss(3000, 0.5),
  ʒ: hiss(3000, 0.3, 0.3),
  f: hiss(4500, 0.15),
  v: hiss(4500, 0.1, 0.4),
  θ: hiss(5500, 0.15),
  ð: hiss(5500, 0.08, 0.4),
  h: hiss(1600, 0.2),
  p: burst(900),
  b: burst(900, 0.3),
  t: burst(4500),
  d: burst(4500, 0.3),
  k: burst(2100),
  ɡ: burst(2100, 0.3),
  ' ': pause(REST),
}
const stops = 'pbtdkɡ'

/** A resonance at this frequency: rings on, and fades the faster the wider it is. */
function resonator(width: number) {
  // What is left of the ring after one sample: a width of 70 Hz gives about 0.986, one of 140 Hz
  // about 0.973.
  const decay = Math.exp((-Math.PI * width) / RATE)
  let last = 0
  let before = 0
  return (input: number, frequency: number): number => {
    const turn = 2 * decay * Math.cos((2 * Math.PI * frequency) / RATE)
    // The factor before the input evens out the gain, so that a steady input comes out unchanged
    // whatever the frequency.
    const output = (1 - turn + decay * decay) * input + turn * last - decay * decay * before
    before = last
    last = output
    return output
  }
}

function* soundsOf(phonetics: string): Generator<Sound> {
  for (const [place, sign] of [...phonetics].entries()) {
    const found = sounds[sign]
    if (!found) continue
    // lips and tongue close before they burst open
    if (stops.includes(sign)) yield pause(45)
    // The length mark has no sound of its own. It stretches the sign before it, a vowel from 110
    // to 176 ms.
    const long = phonetics[place + 1] === 'ː'
    // The copy keeps the shared table as it is.
    yield long ? { ...found, milliseconds: found.milliseconds * 1.6 } : found
  }
}

function speak(phonetics: string): number[] {
  const samples: number[] = []
  // Each filter remembers its last two outputs, so one set serves the whole text. New ones for
  // each sound would cut off the ringing at every border.
  const filters = [resonator(70), resonator(100), resonator(140)]
  const hissing = resonator(900)
  const now = { mouth: [500, 1500, 2500], buzz: 0, hiss: 0 }
  // The closing pause lets the last sound fade, and gives even an empty text a length of 1,920
  // samples.
  const all = [...soundsOf(phonetics), pause(REST)]
  const length = all.reduce((sum, { milliseconds }) => sum + milliseconds, 0) * (RATE / 1000)
  let wave = 0
  for (const { mouth, milliseconds, buzz, hiss, hissAt } of all) {
    for (let left = (milliseconds * RATE) / 1000; left > 0; left -= 1) {
      // a mouth moves, it doesn't jump; and the voice falls towards the end
      now.mouth = now.mouth.map((frequency, index) => frequency + ((mouth[index] ?? 0) - frequency) * 0.004)
      // Each sample closes 0.6% of the gap, so the voice needs about 10 ms for two thirds of the
      // way. Without this, sounds would begin with a click.
      now.buzz += (buzz - now.buzz) * 0.006
      now.hiss += (hiss - now.hiss) * 0.01
      // The place within one wave, from 0 up to 1. The pitch falls from 135 Hz to about 95 Hz over
      // the whole text.
      wave = (wave + (135 - (40 * samples.length) / length) / RATE) % 1
      // The filters stand in a row: a sawtooth enters the first, and each of the others takes what
      // the one before it gives.
      const voice = filters.reduce((sum, filter, index) => filter(sum, now.mouth[index] ?? 0), now.buzz * (0.5 - wave))
      samples.push(voice + now.hiss * hissing(Math.random() - 0.5, hissAt))
    }
  }
  return samples
}

/** One channel of 16 bits a sample */
function wav(samples: number[]): Buffer {
  // Starting from 0.01 keeps a silent text from being divided by zero.
  const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0.01)
  const head = Buffer.alloc(44)
  const size = samples.length * 2
  head.write('RIFF')
  head.writeUInt32LE(36 + size, 4)
  head.write('WAVEfmt ', 8)
  // Low bytes go first, so 0x10001 fills two fields of 16 bits with 1 each: plain samples, one
  // channel.
  for (const [place, value] of [16, 0x10001, RATE, RATE * 2, 0x100002].entries())
    head.writeUInt32LE(value, 16 + place * 4)
  head.write('data', 36)
  head.writeUInt32LE(size, 40)
  // The loudest sample comes to 28,000, below the 32,767 that 16 bits can hold.
  const sound = Int16Array.from(samples, (sample) => (sample / loudest) * 28_000)
  return Buffer.concat([head, new Uint8Array(sound.buffer)])
}

/** Words read aloud, given as phonetics with blanks between them. */
export const readAloud = (phonetics: string): Uint8Array => wav(speak(phonetics))
