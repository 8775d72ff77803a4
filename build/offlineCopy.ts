import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import type { Plugin } from 'vite'

/** What src/platform/offlineCopy.ts needs of the build: the list of the app's files, and the worker that serves them. */
export function offlineCopy(): Plugin {
  return {
    name: 'offline-copy',
    apply: 'build',
    generateBundle: {
      order: 'post',
      async handler(_, bundle) {
        const files = Object.keys(bundle).sort()
        const version = createHash('sha256')
        for (const file of files) {
          const output = bundle[file]
          version.update(file).update(output?.type === 'asset' ? output.source : '')
        }
        const addresses = files.map((file) => (file === 'index.html' ? '/' : `/${file}`))
        const list = JSON.stringify({ version: version.digest('hex').slice(0, 16), files: addresses })
        this.emitFile({ type: 'asset', fileName: 'files.json', source: list })
        const worker = await readFile(new URL('./offlineWorker.js', import.meta.url), 'utf8')
        this.emitFile({ type: 'asset', fileName: 'offline.js', source: worker })
      },
    },
  }
}
