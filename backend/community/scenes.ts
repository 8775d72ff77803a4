/** Draws what sailors photograph and film: the sea at three hours of the day and in fog, and the sheet with their results. */

const hours = {
  day: { sky: ['#7fc4ee', '#e3f3fc'], sea: ['#3b8fc4', '#1d5c8f'], light: '#fff7d6', glow: 0.5, dark: '#27455e' },
  dusk: { sky: ['#41588f', '#f6a978'], sea: ['#a8697a', '#2b3a66'], light: '#ffe0a3', glow: 0.75, dark: '#232c4d' },
  fog: { sky: ['#c3ccd2', '#dde2e5'], sea: ['#c2cbd1', '#84939f'], light: '#d6dde1', glow: 0.15, dark: '#7f8d98' },
  night: { sky: ['#0c1730', '#2b456f'], sea: ['#1f3557', '#0a1428'], light: '#f2f0dd', glow: 0.35, dark: '#060c1a' },
}
/**
 * The keys are the subjects a scene may name, and the pattern in sceneOf repeats them, so a new
 * one has to be added in both places. The functions stand further down, which works because
 * function declarations are hoisted. The open sea has no subject and draws an empty string.
 */
const subjects = { container, bulker, lighthouse, crane, open: () => '' }

export interface Scene {
  hour: keyof typeof hours
  subject: keyof typeof subjects
}
/**
 * What drawScene hands to a subject. The drawings read only dark, light and moment; drawScene
 * itself uses x, y and scale to move and size the finished group. A subject is therefore drawn
 * around its own origin at the waterline, with negative y above the water.
 */
interface Place {
  x: number
  /** The waterline */
  y: number
  /** One is drawn for a width of 600 */
  scale: number
  dark: string
  light: string
  /** From 0 to 1, after which everything is where it began */
  moment: number
}

const TURN = 2 * Math.PI
/**
 * One decimal is enough for coordinates and keeps the markup short: 12.345 becomes 12.3.
 */
const round = (value: number) => Math.round(value * 10) / 10

/** Cargo in stacks, the same ones every time. */
function container({ dark, light }: Place): string {
  const colours = ['#c9573f', '#2f7fb5', '#d9a441', '#5a8f6b', '#8793a3']
  // Four rows of eleven, counted from the bottom left: number 25 is column 3, row 2. The last
  // column ends at x 90, just short of the white bridge at 100.
  const boxes = Array.from({ length: 44 }, (_, at) => {
    const [column, row] = [at % 11, Math.floor(at / 11)]
    // Leaves out columns 1, 5 and 9 of the top row, so that the stack has an uneven top.
    if (row === 3 && column % 4 === 1) return ''
    // Along a row the colour moves on by 2 of 5, and from one row to the next by 3, so boxes side
    // by side or on top of each other never match. Steps of 19 and 11 for boxes of 18 by 10 leave
    // a gap of 1.
    return `<rect x="${-118 + column * 19}" y="${-35 - row * 11}" width="18" height="10" fill="${colours[(at * 7 + row) % 5]}"/>`
  })
  return `<path d="M-150-24H172l-20 32H-134z" fill="${dark}"/><path d="M-138 1H156l-4 7H-134z" fill="#a3402f"/>${boxes.join('')}
    <path d="M100-24v-62h30v62zM94-92h42v8H94z" fill="#f3f5f7"/><path d="M98-91h34v5H98z" fill="${light}"/><path d="M112-92v-16M104-104h16" stroke="${dark}" stroke-width="2"/>`
}

function bulker({ dark, light }: Place): string {
  // The cranes stand 50 apart and each arm reaches 34 to the right, so no arm touches the next
  // post, and the last one ends at 44, before the deckhouse at 82.
  const cranes = [-90, -40, 10].map(
    (x) => `<path d="M${x}-24v-38M${x}-60l34 22" stroke="#d9a441" stroke-width="5" stroke-linecap="round"/>`,
  )
  return `<path d="M-150-22H160l-16 30H-136z" fill="#a3402f"/><path d="M-152-24H161l-6 12H-146z" fill="${dark}"/>${cranes.join('')}
    <path d="M82-24v-54h40v54zM76-84h52v8H76z" fill="#f3f5f7"/><path d="M80-83h44v5H80z" fill="${light}"/><path d="M128-24v-36h14v36z" fill="#2f7fb5"/>`
}

function lighthouse({ dark, light, moment }: Place): string {
  // The beam's far end swings from 420 on the right at moment 0, through 0 at a quarter, to -420
  // at a half, and back. Seen from the side, this looks like a turning lamp.
  const reach = round(Math.cos(moment * TURN) * 420)
  return `<path d="M-4-150 ${reach}-182v64z" fill="${light}" opacity=".35"/><path d="M-120 12c20-40 60-46 90-50 50-8 110 10 150 50z" fill="${dark}"/>
    <path d="M-20-38l5-98h22l5 98z" fill="#f3f5f7"/><path d="M-17-78l2-26h22l1 26z" fill="#c9573f"/><path d="M-15-136v-22h22v22z" fill="${light}"/><path d="M-20-158l16-14 16 14z" fill="#c9573f"/>`
}

function crane({ dark, light, moment }: Place): string {
  // The rope's length, between 24 and 76. The box hangs at drop - 140, exactly where the rope from
  // -140 ends, so both must use this value. At its lowest the box's underside is at -46, still
  // above the cargo at -40 beneath it.
  const drop = round(50 + Math.sin(moment * TURN) * 26)
  return `<path d="M-300-8H40v30H-300z" fill="${dark}"/><g stroke="#c9573f" stroke-width="8" fill="none"><path d="M-170-8v-190M-90-8v-190M-200-140H150M-90-198 140-144M-90-198l-100 54"/></g>
    <path d="M96-140v${drop}" stroke="${dark}" stroke-width="2"/><path d="M78 ${drop - 140}h36v18H78z" fill="#2f7fb5"/><path d="M60-18H290v26H72z" fill="${dark}"/>
    <path d="M110-18v-22h24v22zM136-18v-34h24v34zM162-18v-22h24v22z" fill="#d9a441"/><path d="M226-18v-58h34v58z" fill="#f3f5f7"/><path d="M226-70h34v6h-34z" fill="${light}"/>`
}

/** A line of waves that has moved on by whole waves once the moment is over. */
function waves(width: number, y: number, height: number, length: number, moment: number): string {
  // One point every 20 units, plus one for the start: a width of 600 gives 31 points, from 0 to
  // 600. Without the extra one the line would stop at 580.
  const points = Array.from({ length: Math.ceil(width / 20) + 1 }, (_, at) => {
    const x = at * 20
    // A growing moment shifts the wave to the left, a falling one to the right. A whole moment
    // shifts it by one full length, so a loop has no jump.
    return `${x} ${round(y + Math.sin((x / length + moment) * TURN) * height)}`
  })
  return `M${points.join('L')}`
}

/**
 * Paints from back to front: sky, stars, sun or moon, clouds, sea, four rows of waves, the
 * subject, then three more rows. Nothing is random, so the same arguments give the same picture,
 * and moments 0 and 1 match. The horizon follows the height, but the subject's size follows the
 * width alone.
 */
export function drawScene({ hour, subject }: Scene, width = 600, height = 450, moment = 0): string {
  const { sky, sea, light, glow, dark } = hours[hour]
  const horizon = height * 0.56
  const scale = width / 600
  const sway = Math.sin(moment * TURN)
  // Only the ships rise, fall and tilt; the lighthouse stands on rock and the crane on its quay.
  const isAfloat = subject === 'container' || subject === 'bulker'
  const place = { x: width * 0.5, y: horizon + 34 * scale, scale: scale * 1.25, dark, light, moment }
  // Rows lie further apart and have higher, longer, fainter waves the nearer they come: at height
  // 450 they run from y 270 to about 395. Odd and even rows drift in opposite directions.
  const rows = Array.from({ length: 7 }, (_, row) => {
    const y = horizon + 18 + row * row * (height / 130)
    return `<path d="${waves(width, y, 1.5 + row, 90 + row * 30, row % 2 ? moment : -moment)}" opacity="${round(0.5 - row * 0.05)}"/>`
  })
  const lines = (some: string[]) =>
    `<g fill="none" stroke="${light}" stroke-width="${2 * scale}" stroke-linecap="round">${some.join('')}</g>`
  // The remainders scatter the stars without chance, so they stay put from frame to frame. The one
  // for the height keeps them at least 40 above the horizon.
  const stars = Array.from({ length: hour === 'night' ? 40 : 0 }, (_, at) => {
    return `<circle cx="${(at * 97) % width}" cy="${(at * 53) % (horizon - 40)}" r="${1 + (at % 3) * 0.5}"/>`
  })
  const clouds = [0.2, 0.72].map((at, index) => {
    const [x, y] = [round(width * at + sway * 8), horizon * (0.28 + index * 0.24)]
    return `<path d="M${x - 60} ${y}a18 18 0 0 1 26-16 28 28 0 0 1 50 4 16 16 0 0 1 24 12z"/>`
  })
  // The sky reaches one unit below the horizon so that no gap shows above the sea. The last three
  // wave rows come after the subject and cover its foot, which sets a hull into the water.
  // Multiplying the scale by 10 around round keeps a second decimal: 1.25 would otherwise become
  // 1.3.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
  <defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="${sky[0]}"/><stop offset="1" stop-color="${sky[1]}"/></linearGradient>
  <linearGradient id="sea" x2="0" y2="1"><stop stop-color="${sea[0]}"/><stop offset="1" stop-color="${sea[1]}"/></linearGradient></defs>
  <path fill="url(#sky)" d="M0 0h${width}v${horizon + 1}H0z"/><g fill="#fff" opacity=".7">${stars.join('')}</g>
  <circle cx="${width * 0.76}" cy="${horizon * (hour === 'dusk' ? 0.86 : 0.3)}" r="${32 * scale}" fill="${light}"/>
  <g fill="#fff" opacity="${glow * 0.8}">${clouds.join('')}</g>
  <path fill="url(#sea)" d="M0 ${horizon}h${width}V${height}H0z"/>
  ${lines(rows.slice(0, 4))}
  <g transform="translate(${place.x} ${round(place.y + (isAfloat ? sway * 4 : 0))}) scale(${round(place.scale * 10) / 10}) rotate(${isAfloat ? round(sway) : 0})">${subjects[subject](place)}</g>
  ${lines(rows.slice(4))}
</svg>`
}

/** The sheet that a candidate is given: each subject with its points. */
export function drawResults(subjects: [name: string, points: number][]): string {
  // Lines are 58 apart, the first at 176 with its rule at 196. Five subjects fit, the fifth with
  // its rule at 428; a sixth would fall below the picture's edge at 450.
  const rows = subjects.map(([name, points], at) => {
    const y = 176 + at * 58
    return `<path d="M60 ${y + 20}h480" stroke="#e8edf2" stroke-width="2"/><text x="64" y="${y}">${name}</text><text x="536" y="${y}" text-anchor="end" font-weight="600" fill="#0a7a4b">${points}</text>`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="450" viewBox="0 0 600 450"><path fill="#cfd8e0" d="M0 0h600v450H0z"/><path fill="#fff" d="M30 26h540v424H30z"/>
  <g font-family="-apple-system, PingFang SC, HarmonyOS Sans SC, MiSans, Noto Sans SC, Noto Sans CJK SC, sans-serif" font-size="25" fill="#1f2d3d">
  <text x="300" y="82" text-anchor="middle" font-size="30" font-weight="600">理论考试成绩</text><text x="300" y="116" text-anchor="middle" font-size="18" fill="#5b6b7b">海船船员适任考试</text>${rows.join('')}</g></svg>`
}

/** A portrait for the sample sailors, who have uploaded none: cap, face, collar. */
export function drawSailor(at: number, longHair = false): string {
  // With 6 grounds and 4 coats the pair repeats only after 12 places, so the twelve sailors all
  // differ; place 12 would look like place 0 again.
  const ground = ['#bfe0f5', '#f5d9bf', '#cfe8d5', '#e3d5ee', '#f3e2ad', '#d3dbe4'][at % 6]
  const coat = ['#0b5cad', '#27455e', '#c9573f', '#0a7a4b'][at % 4]
  // Drawn before coat, face and cap, which cover its middle and leave only the sides visible.
  const hair = longHair ? '<path d="M28 46c-4 22 0 30 4 34h36c4-4 8-12 4-34z" fill="#2b2320"/>' : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100" viewBox="0 0 100 100"><path fill="${ground}" d="M0 0h100v100H0z"/>${hair}
  <path d="M14 100c2-22 18-28 36-28s34 6 36 28z" fill="${coat}"/><path d="M40 72l10 12 10-12v-8H40z" fill="#efc7a5"/><circle cx="50" cy="50" r="19" fill="#f3d0b1"/>
  <path d="M28 42c0-16 10-22 22-22s22 6 22 22c-12-5-32-5-44 0z" fill="#fff"/><path d="M30 42c12-5 28-5 40 0l2 5c-14-5-30-5-44 0z" fill="${coat}"/><path d="M43 57q7 6 14 0" fill="none" stroke="#a86b4c" stroke-width="2" stroke-linecap="round"/></svg>`
}
