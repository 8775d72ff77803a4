import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, offlineTest as test } from './app'

test('an update reaches the copy only as it was built, and the app starts meanwhile', async ({ page }) => {
  const worker = await readFile('build/offlineWorker.js', 'utf8')
  const built = (version: string) => `<p>${version}</p><script>navigator.serviceWorker.register('/offline.js')</script>`
  let version = 'first'
  let gateway: [status: number, body: string] | undefined
  const server = createServer(({ url }, response) => {
    if (url === '/offline.js') {
      const files = { '/': createHash('sha256').update(built(version)).digest('hex') }
      response.setHeader('Content-Type', 'text/javascript').end(`self.files = ${JSON.stringify(files)}\n${worker}`)
    } else {
      const [status, body] = gateway ?? [200, built(version)]
      response.writeHead(status, { 'Content-Type': 'text/html' }).end(body)
    }
  }).listen(0)
  const update = () =>
    page.evaluate(async () => {
      const registration = await navigator.serviceWorker.ready
      await registration.update()
      const newer = registration.installing
      while (newer && !['activated', 'redundant'].includes(newer.state)) {
        await new Promise((changed) => newer.addEventListener('statechange', changed, { once: true }))
      }
    })

  await page.goto(`http://localhost:${(server.address() as AddressInfo).port}`)
  await page.waitForFunction(() => navigator.serviceWorker.controller)

  version = 'second'
  for (gateway of [
    [200, 'Please sign in to the ship network'],
    [503, 'Service unavailable'],
  ] satisfies [number, string][]) {
    await update()
    await page.reload()
    await expect(page.getByText('first')).toBeVisible()
  }

  gateway = undefined
  await update()
  await page.reload()
  await expect(page.getByText('second')).toBeVisible()
  server.close()
})
