// Films the sample back end's scenes, those that have no film yet: `node scripts/film.mjs`.
// Needs ffmpeg. The films are kept in the repository, so nobody else does.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { runnerImport } from 'vite'

const WIDTH = 540
const HEIGHT = 960
const RATE = 20
const SECONDS = 8

const folder = new URL('../backend/community/films/', import.meta.url).pathname
const { module: samples } = await runnerImport('./backend/community/samples.ts')
const { module: scenes } = await runnerImport('./backend/community/scenes.ts')

mkdirSync(folder, { recursive: true })
for (const { file } of samples.videos) {
  const film = `${folder}${file}.mp4`
  if (existsSync(film)) continue
  const [, hour, subject] = file.split('-')
  const input = ['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', `${WIDTH}x${HEIGHT}`, '-r', String(RATE), '-i', '-']
  const coding = [
    '-c:v',
    'libx264',
    '-preset',
    'veryslow',
    '-crf',
    '30',
    '-pix_fmt',
    'yuv420p',
    '-movflags',
    '+faststart',
  ]
  const encoder = spawn('ffmpeg', ['-loglevel', 'error', ...input, ...coding, film], {
    stdio: ['pipe', 'inherit', 'inherit'],
  })
  for (let frame = 0; frame < RATE * SECONDS; frame++) {
    const picture = scenes.drawScene({ hour, subject }, WIDTH, HEIGHT, frame / (RATE * SECONDS))
    const pixels = await sharp(Buffer.from(picture)).removeAlpha().raw().toBuffer()
    if (!encoder.stdin.write(pixels)) await once(encoder.stdin, 'drain')
  }
  encoder.stdin.end()
  await once(encoder, 'close')
  console.log(file)
}
