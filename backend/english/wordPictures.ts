/** Pictures of the things that a word can be seen by, from the app's own set of icons. */
import { createRequire } from 'node:module'
import { svg } from '../shared/media.ts'

const glyphs: Record<string, string> = {
  alarm: 'bell-ringing',
  anchor: 'anchor',
  'auxiliary engine': 'engine',
  carton: 'package',
  certificate: 'certificate',
  'compass error': 'compass-rose',
  diesel: 'gas-can',
  extinguisher: 'fire-extinguisher',
  'fire extinguisher': 'fire-extinguisher',
  flame: 'flame',
  food: 'bowl-food',
  fuel: 'gas-pump',
  garbage: 'trash',
  gps: 'map-pin',
  'gyro compass': 'compass',
  'leading lights': 'headlights',
  lifebuoy: 'lifebuoy',
  lighthouse: 'lighthouse',
  'main engine': 'engine',
  'nautical chart': 'map-trifold',
  'pilot ladder': 'ladder',
  pipeline: 'pipe',
  poisonous: 'skull',
  pressure: 'gauge',
  radio: 'radio',
  'spare part': 'wrench',
  squall: 'wind',
  swell: 'waves',
  tea: 'coffee',
  temperature: 'thermometer',
  toxic: 'skull',
  'watertight door': 'door',
}

export const wordsWithPicture = new Set(Object.keys(glyphs))

const icons: Record<string, { body: string }> = createRequire(import.meta.url)('@iconify-json/ph/icons.json').icons

export function wordPicture(word: string) {
  const { body = '' } = icons[`${glyphs[word]}-duotone`] ?? {}
  // the glyph is drawn on 256 × 256; the picture is twice as wide as it is high
  return svg(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 780 390" color="#0b5cad">
<path fill="#eaf4fd" d="M0 0h780v390H0z"/><g transform="translate(262 67)">${body}</g></svg>`)
}
