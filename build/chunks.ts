import { readdirSync, readFileSync } from 'node:fs'
import { parse } from 'node:path'
import type { Plugin } from 'vite'
import { entryRoute, homeRoute, routes } from '../src/routes.ts'

const src = new URL('../src', import.meta.url).pathname
const first = [entryRoute, homeRoute]
const PAGES = 'pages-of/'

/**
 * Cuts the built app into few files: one that starts it and draws its first page, one for each feature with all of its
 * pages, and what several features share. Several hundred pages, each a file, would take longer to fetch and to keep.
 */
export function chunks(): Plugin {
  return {
    name: 'chunks',
    apply: 'build',
    config: () => ({
      build: {
        // files name each other without their contents' hashes: where one changes, only that one is fetched anew
        chunkImportMap: true,
        rolldownOptions: {
          output: {
            // shared files can need each other: what one defines must not depend on which of them came first
            strictExecutionOrder: true,
            codeSplitting: {
              groups: [
                { name: 'start', tags: ['$initial'] },
                // come by themselves behind the first page, and should bring nothing but what they draw
                { name: 'second', test: /(EnglishTab|HomeNotices|PasswordReminder)\.vue/ },
                // a feature may load a little that it doesn't use: better than another file
                { name: 'shared', minShareCount: 2, entriesAware: true, entriesAwareMergeThreshold: 30_000 },
              ],
            },
            chunkFileNames: ({ name }) => `assets/${short(name)}-[hash].js`,
            assetFileNames: ({ names: [name = ''] }) => `assets/${short(parse(name).name)}-[hash][extname]`,
          },
        },
      },
    }),
    resolveId: (id) => (id.startsWith(PAGES) ? `\0${id}` : undefined),
    load(id) {
      if (id === `${src}/loadPage.ts`) return loadPage()
      if (id.startsWith(`\0${PAGES}`)) return table(pagesByFeature()[id.slice(PAGES.length + 1)] ?? [])
    },
  }
}

/** What several features share is named after all of them. */
const short = (name: string) => name.replace(/~.*/, '')

/** The routes that are built, under the feature that each page draws. */
function pagesByFeature(): Record<string, string[]> {
  const features: Record<string, string[]> = {}
  for (const file of readdirSync(`${src}/pages`, { recursive: true, encoding: 'utf8' }).sort()) {
    const route = `/pages/${file.replace('.vue', '')}`
    if (!file.endsWith('.vue') || first.includes(route)) continue
    const feature = /@\/features\/([\w-]+)/.exec(readFileSync(`${src}/pages/${file}`, 'utf8'))?.[1] ?? 'others'
    features[feature] = [...(features[feature] ?? []), route]
  }
  return features
}

function table(routes: string[]): string {
  const imports = routes.map((route, index) => `import page${index} from '${src}${route}.vue'`)
  return `${imports.join('\n')}\nexport default { ${routes.map((route, index) => `'${route}': page${index}`)} }`
}

/** In place of src/loadPage.ts. Follows the order of the route table, whose addresses would else be fetched twice. */
function loadPage(): string {
  const features = Object.entries(pagesByFeature())
  const loads = features.map(([feature]) => `() => import('${PAGES}${feature}')`)
  const places = Object.keys(routes).map((route) => features.findIndex(([, pages]) => pages.includes(route)))
  return `import { routes } from '${src}/routes.ts'
    ${table(first).replace('export default', 'const first =')}
    const loads = [${loads}]
    const places = [${places}]
    const pages = new Map(Object.keys(routes).map((route, at) => [route, loads[places[at]]]))
    export async function loadPage(route) {
      return first[route] ?? (await pages.get(route)?.())?.default[route]
    }`
}
