import { spawn } from 'node:child_process'

/** Runs a command and keeps its words to itself: gives whether it went well, with all that it said. */
export function listen(command) {
  return new Promise((done) => {
    const child = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
    let said = ''
    for (const stream of [child.stdout, child.stderr]) {
      stream.setEncoding('utf8').on('data', (text) => {
        said += text
      })
    }
    child.on('close', (code) => done({ ok: code === 0, said }))
  })
}

/** A step that all others need: one line, and the command's own words only where it fails. */
export async function quietly(what, command) {
  console.log(`${what} …`)
  const { ok, said } = await listen(command)
  if (ok) return
  console.error(`${said}\n${what}: failed`)
  process.exit(1)
}
