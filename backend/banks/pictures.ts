/** The questions' pictures: drawn as SVG, sent as PNG, alone or as a bank's package. */
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { zipSync } from 'fflate'
import sharp from 'sharp'

/** Sharp on a phone, whose pixels are three to the layout's one */
const DENSITY = 72 * 3

const made = new Map<string, Promise<Buffer>>()

/** A picture by its name in the questions, such as handling-1.png; none where nothing is drawn under that name. */
export function picture(name: string): Promise<Buffer> | undefined {
  const source = new URL(`./pictures/${name.replace(/\.png$/, '.svg')}`, import.meta.url)
  // a name from outside must not lead out of the folder
  if (!/^[\w-]+\.png$/.test(name) || !existsSync(source)) return undefined
  const known = made.get(name)
  if (known) return known
  const picture = readFile(source).then((svg) => sharp(svg, { density: DENSITY }).png().toBuffer())
  made.set(name, picture)
  return picture
}

/** An archive of these pictures. A bank without any has an empty one. */
export async function packageOf(names: string[]): Promise<Uint8Array> {
  const files: Record<string, Uint8Array> = {}
  for (const name of names) {
    const content = await picture(name)
    if (content) files[name] = content
    else console.warn(`no picture ${name}`)
  }
  return zipSync(files, { level: 0 })
}
