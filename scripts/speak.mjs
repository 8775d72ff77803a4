// Reads the sample back end's English texts aloud, those that have no sound yet: `node scripts/speak.mjs`.
// Needs espeak-ng, sox and lame. The sounds are kept in the repository, so nobody else does.
import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { runnerImport } from 'vite'

const folder = new URL('../backend/english/sounds/', import.meta.url).pathname
const { module } = await runnerImport('./backend/english/sounds.ts')
const voices = ['en-gb', 'en-gb+f3', 'en-us+m3', 'en-us+f4']

mkdirSync(folder, { recursive: true })
for (const [place, text] of module.heardTexts().entries()) {
  const file = join(folder, module.soundOf(text))
  if (existsSync(file)) continue
  const spoken = join(tmpdir(), `speak-${process.pid}.wav`)
  const even = join(tmpdir(), `speak-${process.pid}-even.wav`)
  execFileSync('espeak-ng', ['-v', voices[place % voices.length], '-s', '165', '-w', spoken, text])
  execFileSync('sox', [spoken, '-r', '16000', '-c', '1', even, 'norm', '-3', 'silence', '1', '0.01', '0.5%'])
  execFileSync('lame', ['--quiet', '-m', 'm', '--resample', '16', '--abr', '12', '-q', '0', '-t', even, file])
  rmSync(spoken)
  rmSync(even)
  console.log(text)
}
