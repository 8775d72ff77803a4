// Builds the app and serves it with the sample back end. The address to open stands last.
import { preview } from 'vite'
import { quietly } from './quietly.mjs'

await quietly('Building the app', 'npx vite build --logLevel warn')
try {
  const { resolvedUrls } = await preview()
  console.log(`\n  Ready: ${resolvedUrls.local[0]}\n`)
} catch (error) {
  console.error(error.message)
  process.exit(1)
}
