import { existsSync, readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const vant = new URL('../node_modules/vant/es', import.meta.url).pathname
const src = new URL('../src', import.meta.url).pathname
const FONT = 'static/vant-icon.woff2'

/** Leaves only the styles of those Vant parts that the app uses, and makes the font of their icons a file of its own. */
export function vantStyles(): Plugin {
  return {
    name: 'vant-styles',
    apply: 'build',
    load(id) {
      if (!id.endsWith('/vant/lib/index.css')) return
      const sheets = new Set(partsInUse().flatMap(sheetsOf))
      const css = Array.from(sheets, (sheet) => readFileSync(sheet, 'utf8')).join('\n')
      // inside the styles it would hold up the first page, which draws none of these icons
      return css.replace(/src:\s*url\(data:font\/woff2;[^,]*,([^)]*)\)[^;}]*/, (_, font) => {
        this.emitFile({ type: 'asset', fileName: FONT, source: Buffer.from(font, 'base64') })
        return `src: url(/${FONT}) format('woff2')`
      })
    },
  }
}

/** Named in templates as <van-image-preview>, in scripts as showImagePreview */
function partsInUse(): string[] {
  const files = readdirSync(src, { recursive: true, encoding: 'utf8' }).filter((file) => /\.(vue|ts)$/.test(file))
  const code = files.map((file) => readFileSync(`${src}/${file}`, 'utf8')).join('\n')
  const tags = Array.from(code.matchAll(/<van-([\w-]+)/g), ([, tag = '']) => tag)
  const names = Array.from(code.matchAll(/import \{([^}]*)\} from 'vant'/g), ([, list = '']) => list.split(',')).flat()
  const parts = names.map((name) => name.trim().replace(/^(show|close)(Loading)?| as .*/g, ''))
  const kebab = parts.map((part) => part.replace(/\B[A-Z]/g, '-$&').toLowerCase())
  return [...new Set([...tags, ...kebab])].filter((part) => part && existsSync(`${vant}/${part}/style`)).sort()
}

/** A part's own styles come last, after those of the parts that it is made of. */
function sheetsOf(part: string): string[] {
  const imports = readFileSync(`${vant}/${part}/style/index.mjs`, 'utf8').matchAll(/import "(.*)"/g)
  return Array.from(imports, ([, path = '']) => new URL(path, `file://${vant}/${part}/style/`).pathname)
}
