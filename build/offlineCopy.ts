import { createHash } from 'node:crypto'
import { readFile, writeFile } from 'node:fs/promises'
import type { Plugin } from 'vite'

/** A build makes offlineWorker.js, which gives the browser the app's own files, with a list of those files. */
export function offlineCopy(): Plugin {
  return {
    name: 'offline-copy',
    // a built app may have run on this address before: its copy would stand before the files that are worked on
    configureServer({ middlewares }) {
      middlewares.use('/offline.js', (_, response) => {
        response.setHeader('Content-Type', 'text/javascript').end(withdraw)
      })
    },
    async writeBundle({ dir }, bundle) {
      const files: Record<string, string> = {}
      for (const name of Object.keys(bundle).sort()) {
        if (name === 'importmap.json') continue // stands in index.html
        const content = await readFile(`${dir}/${name}`)
        files[name === 'index.html' ? '/' : `/${name}`] = createHash('sha256').update(content).digest('hex')
      }
      const worker = await readFile(new URL('./offlineWorker.js', import.meta.url), 'utf8')
      await writeFile(`${dir}/offline.js`, `self.files = ${JSON.stringify(files)}\n${worker}`)
    },
  }
}

/** Runs in the browser as the newer worker: ends the copy, and shows the open pages as they are now. */
const withdraw = `
  self.oninstall = () => self.skipWaiting()
  self.onactivate = async () => {
    await caches.delete('app')
    await self.registration.unregister()
    for (const page of await self.clients.matchAll()) page.navigate(page.url)
  }`
