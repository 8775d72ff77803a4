// Builds the released app and puts it into its packages for Android and iOS: `npm run phone`.
// android/ and ios/ keep only what differs from the template of Capacitor's own tool; the rest is made here, once.
import { execFileSync } from 'node:child_process'
import { copyFileSync, cpSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import sharp from 'sharp'
import { build, loadEnv } from 'vite'

/** The oldest systems whose web view can run the app: see the README */
const OLDEST = { android: 24, ios: '16.4' }

const { webDir } = JSON.parse(readFileSync('capacitor.config.json', 'utf8'))
const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
const tool = resolve('node_modules/@capacitor/cli/bin/capacitor')
const capacitor = (args, options) =>
  execFileSync(process.execPath, [tool, ...args], { stdio: ['ignore', 'inherit', 'inherit'], ...options })

Object.assign(process.env, { VITE_RELEASED: '1', VITE_PACKAGED: '1' })
await build({ logLevel: 'warn', build: { outDir: webDir } })
copyFileSync('android/too-old.html', `${webDir}/too-old.html`)

/** The tool makes projects only where there are none: so in a folder of their own, from where ours are filled up. */
function makeProjects() {
  const workshop = 'node_modules/.cache/phone'
  rmSync(workshop, { recursive: true, force: true })
  mkdirSync(workshop, { recursive: true })
  for (const file of ['package.json', 'capacitor.config.json']) copyFileSync(file, `${workshop}/${file}`)
  for (const platform of ['android', 'ios']) {
    capacitor(['add', platform], { cwd: workshop, stdio: 'pipe' })
    const isWanted = (file) => basename(file) !== '.gitignore'
    cpSync(`${workshop}/${platform}`, platform, { recursive: true, force: false, filter: isWanted })
  }
  rmSync(workshop, { recursive: true })
}
if (!existsSync('android/gradlew') || !existsSync('ios/App/Podfile')) makeProjects()

function change(file, ...changes) {
  let text = readFileSync(file, 'utf8')
  for (const [pattern, value] of changes) {
    if (!pattern.test(text)) throw new Error(`${file}: nothing like ${pattern}`)
    text = text.replace(pattern, (_, name) => name + value)
  }
  writeFileSync(file, text)
}
// 4.1.1 is build 40101: stores want a number that grows
const number = version.split('.').reduce((sum, part) => sum * 100 + Number(part), 0)
change('android/app/build.gradle', [/(versionCode )\d+/, number], [/(versionName )".*"/, `"${version}"`])
change('android/variables.gradle', [/(minSdkVersion = )\d+/, OLDEST.android])
change('ios/App/Podfile', [/(platform :ios, )'.*'/, `'${OLDEST.ios}'`])
change(
  'ios/App/App.xcodeproj/project.pbxproj',
  [/(IPHONEOS_DEPLOYMENT_TARGET = )[^;]+/g, OLDEST.ios],
  [/(MARKETING_VERSION = )[^;]+/g, version],
  [/(CURRENT_PROJECT_VERSION = )[^;]+/g, number],
  // an iPad runs it as a phone
  [/(TARGETED_DEVICE_FAMILY = )[^;]+/g, '1'],
)

const drawing = (name) => readFileSync(`art/${name}.svg`, 'utf8')
const sized = (svg, size) =>
  Buffer.from(svg.replace(/width="[\d.]+" height="[\d.]+"/, `width="${size}" height="${size}"`))
const icon = drawing('logos/icon')
const filled = drawing('logos/icon-filled')
const logo = drawing('images/logo')

/** By the names of the template's pictures: each is drawn anew at its own size. */
const pictures = {
  ic_launcher: (width) => sharp(sized(icon, width)),
  ic_launcher_round: (width) => sharp(sized(icon, width)),
  // home screens show two thirds of it
  ic_launcher_foreground: (width) => sharp(sized(filled.replace('0 0 64 64', '-16 -16 96 96'), width)),
  // stores refuse a transparent one
  AppIcon: (width) => sharp(sized(filled, width)).removeAlpha(),
  // the app's own splash screen, which follows, has the mark at the same place and about as large
  splash: (width, height) =>
    sharp({ create: { width, height, channels: 3, background: '#fff' } }).composite([
      { input: sized(logo, Math.round(Math.max(width, height) * 0.115)) },
    ]),
}
for (const folder of ['android/app/src/main/res', 'ios/App/App/Assets.xcassets']) {
  for (const file of readdirSync(folder, { recursive: true })) {
    if (!file.endsWith('.png')) continue
    const { width, height } = await sharp(`${folder}/${file}`).metadata()
    const draw = pictures[basename(file, '.png').replace(/-.*/, '')]
    if (draw) await draw(width, height).png().toFile(`${folder}/${file}`)
  }
}

capacitor(['sync'])
if (new URL(loadEnv('production', '.').VITE_API_HOST, 'app://phone').protocol === 'app:') {
  console.log('\nThese packages have no back end yet: name its host in VITE_API_HOST and the other hosts of .env.')
}
