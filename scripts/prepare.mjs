// Makes a fresh machine ready: installs the packages when the lock file has changed since the last
// time, and with the word "chromium" a browser for the tests. Does nothing, and needs no network, when all is there.
import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { quietly } from './quietly.mjs'

const stamp = 'node_modules/.installed'
const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== wanted) {
  await quietly('Installing the packages', 'npm ci')
  writeFileSync(stamp, wanted)
}

function hasChromium() {
  try {
    execFileSync('sh', ['-c', 'command -v "$0"', process.env.CHROMIUM ?? 'chromium'])
    return true
  } catch {
    return false
  }
}

if (process.argv.includes('chromium') && !hasChromium()) {
  if (process.env.CHROMIUM || process.getuid?.() !== 0) {
    console.error('The tests need Chromium: install it, or name its path in CHROMIUM.')
    process.exit(1)
  }
  const install = 'apt-get update -q && DEBIAN_FRONTEND=noninteractive apt-get install -qy chromium fonts-noto-cjk'
  await quietly('Installing Chromium', install)
}
