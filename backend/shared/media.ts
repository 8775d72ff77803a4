/** Pictures of the back end that belong to no question. They stay SVG: the phone has the fonts for their texts. */
import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { Content, type Routes } from './server.ts'

/** The address of backend/pictures/<name>.svg, without its host */
export const pictureUrl = (name: string) => `/image-host/media/${name}.svg`

export const svg = (text: string) => new Content('image/svg+xml', text)

export const media = (): Routes => ({
  'GET /image-host/media/:name': async ({ params: { name = '' } }) => {
    const source = new URL(`./pictures/${name}`, import.meta.url)
    return /^[\w-]+\.svg$/.test(name) && existsSync(source) ? svg(await readFile(source, 'utf8')) : undefined
  },
})
