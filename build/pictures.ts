import { readFileSync } from 'node:fs'
import { readdir, readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import sharp from 'sharp'
import type { Plugin } from 'vite'
import { type Glyph, glyphs, type Style, styles } from '../art/glyphs.ts'

const SCALE = 3
const FRAMES = 12
const FRAME_MS = 100
const types = { png: 'image/png', gif: 'image/gif', jpg: 'image/jpeg' }
type Type = keyof typeof types

const art = new URL('../art/', import.meta.url).pathname
const require = createRequire(import.meta.url)

/**
 * Makes the pictures under /static, on request and for the build. The source of X.png is art/X.svg or a row of
 * art/glyphs.ts. Another type stands in its source's name: art/X.gif.svg, art/X.jpg.svg.
 */
export function pictures(): Plugin {
  return {
    name: 'pictures',
    configureServer(server) {
      server.middlewares.use('/static', async (request, response, next) => {
        try {
          const name = request.url?.split('?')[0]?.slice(1) ?? ''
          const source = (await sources()).get(name)
          // a sound is a file of public/; an unknown picture ends here: next() would answer with the app's page
          if (!source) return typeOf(name) in types ? response.writeHead(404).end() : next()
          const picture = await make(name, source)
          response.writeHead(200, { 'Content-Type': types[typeOf(name)], 'Cache-Control': 'no-cache' }).end(picture)
        } catch (error) {
          next(error)
        }
      })
    },
    async generateBundle() {
      const all = Array.from(await sources(), async ([name, source]) => {
        this.emitFile({ type: 'asset', fileName: `static/${name}`, source: await make(name, source) })
      })
      await Promise.all(all)
    },
  }
}

/** Gives a picture's SVG */
type Source = () => string | Promise<string>

async function sources(): Promise<Map<string, Source>> {
  const found = new Map<string, Source>()
  for (const [name, row] of Object.entries(glyphs)) found.set(`${name}.png`, () => glyph(row))
  for (const file of await readdir(art, { recursive: true })) {
    if (!file.endsWith('.svg')) continue
    const name = file.slice(0, -'.svg'.length)
    found.set(/\.(gif|jpg)$/.test(name) ? name : `${name}.png`, () => readFile(art + file, 'utf8'))
  }
  return found
}

function glyph([phosphorName, styleName, size]: Glyph): string {
  const { set, line, tone, strength }: Style = styles[styleName]
  const body = require('@iconify-json/ph/icons.json').icons[`${phosphorName}-${set}`]?.body
  if (!body) throw new Error(`no Phosphor glyph ${phosphorName}-${set}`)
  // only the tone of a duotone glyph has an opacity
  const toned = tone ? `<style>[opacity] { fill: ${colour(tone)}; opacity: ${strength} }</style>` : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 256 256"
    color="${colour(line)}">${toned}${body}</svg>`
}

function colour(token: string): string {
  const value = new RegExp(`--${token}: (#\\w+)`).exec(readFileSync(`${art}../src/tokens.css`, 'utf8'))?.[1]
  if (!value) throw new Error(`no colour --${token} in tokens.css`)
  return value
}

const typeOf = (name: string) => name.slice(name.lastIndexOf('.') + 1) as Type
const made = new Map<string, Promise<Buffer>>()

async function make(name: string, source: Source): Promise<Buffer> {
  try {
    const svg = await source()
    const key = typeOf(name) + svg
    const picture = made.get(key) ?? render(svg, typeOf(name))
    made.set(key, picture)
    return await picture
  } catch (error) {
    throw new Error(`/static/${name}: ${error instanceof Error ? error.message : error}`)
  }
}

function render(svg: string, type: Type): Promise<Buffer> {
  const density = 72 * SCALE
  if (type !== 'gif') {
    const picture = sharp(Buffer.from(svg), { density })
    return (type === 'jpg' ? picture.jpeg() : picture.png({ palette: true })).toBuffer()
  }
  const frames = Array.from({ length: FRAMES }, (_, i) => Buffer.from(frame(svg, i / FRAMES)))
  return sharp(frames, { density, join: { animated: true } })
    .gif({ delay: frames.map(() => FRAME_MS) })
    .toBuffer()
}

/** A moving picture writes what changes as {from..to}, or with stops between: rotate({-3..3..-3}) */
function frame(svg: string, time: number): string {
  return svg.replace(/\{([-.\d]+)\}/g, (_, range: string) => {
    const stops = range.split('..').map(Number)
    const place = time * (stops.length - 1)
    const [from = 0, to = from] = stops.slice(Math.floor(place))
    return String(from + (to - from) * (place % 1))
  })
}
