// Builds the released app for a web server, into dist/: `npm run build`.
import { build, loadEnv } from 'vite'

process.env.VITE_RELEASED = '1'
await build({ logLevel: 'warn' })
console.log('\nThe released app is in dist/.')

const isOwn = ([name, address]) => name.endsWith('_HOST') && new URL(address, 'app://web').protocol === 'app:'
const own = Object.entries(loadEnv('production', '.')).filter(isOwn)
if (own.length) {
  console.log(`It looks for these on its own address, where the web server must pass them on to a back end:
  ${own.map(([name]) => name).join(', ')}
If they stand elsewhere, name them in the environment or in .env.local.`)
}
