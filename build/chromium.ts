import { execFileSync } from 'node:child_process'

const name = process.env.CHROMIUM ?? 'chromium'

/** How the tests start the browser: Debian's, or the one named in CHROMIUM. */
export const launchOptions = {
  executablePath: execFileSync('sh', ['-c', `command -v "$0"`, name], { encoding: 'utf8' }).trim(),
  args: [
    '--disable-gpu',
    '--disable-quic',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    // a microphone that hears a beep every second, and may be used
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
  ],
}
