// Runs all tests. The checks run side by side where the machine has room for it; the journeys have it for themselves, as
// they are played in real time.
import { spawnSync } from 'node:child_process'
import { availableParallelism, freemem, loadavg } from 'node:os'
import { stripVTControlCharacters } from 'node:util'
import { listen } from './quietly.mjs'

const [busy = 0] = loadavg()
const hasRoom = availableParallelism() - busy >= 4 && freemem() >= 4 * 1024 ** 3

const checks = {
  types: 'npm run -s types',
  lint: 'npm run -s lint',
  build: 'npx vite build --logLevel warn',
  'unit tests': 'npm run -s unit',
}

async function check([name, command]) {
  const start = Date.now()
  const { ok, said } = await listen(command)
  const seconds = Math.round((Date.now() - start) / 1000)
  // the closing lines of the unit tests, which count them
  const counts = ok ? (stripVTControlCharacters(said).match(/^ *Tests? .*passed.*$/gm) ?? []) : [said]
  console.log([`${ok ? '✓' : '✗'} ${name} (${seconds} s)`, ...counts].join('\n'))
  return ok
}

console.log(`Checking: ${Object.keys(checks).join(', ')} …`)
const results = []
if (hasRoom) results.push(...(await Promise.all(Object.entries(checks).map(check))))
else for (const one of Object.entries(checks)) results.push(await check(one))
if (!results.every(Boolean)) process.exit(1)

console.log('Journeys through the app …')
process.exit(spawnSync('npx playwright test', { shell: true, stdio: 'inherit' }).status ?? 1)
