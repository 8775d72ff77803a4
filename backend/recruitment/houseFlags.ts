/** Shipping companies are known by the flags of their ships; the sample ones fly these. */
const fields = ['#0b5cad', '#b3261e', '#17694a', '#1f2d3d', '#d98200', '#3a4f9a']

const patterns: ((ground: string) => string)[] = [
  (ground) => `<path fill="${ground}" d="M0 0h120v90H0z"/><circle cx="60" cy="45" r="22" fill="#fff"/>`,
  (ground) => `<path fill="#fff" d="M0 0h120v90H0z"/><path fill="${ground}" d="M0 0h120v30H0zM0 60h120v30H0z"/>`,
  (ground) => `<path fill="${ground}" d="M0 0h120v90H0z"/><path fill="#fff" d="M60 14l34 31-34 31-34-31z"/>`,
  (ground) => `<path fill="#fff" d="M0 0h120v90H0z"/><path fill="${ground}" d="M0 0l70 45L0 90z"/>`,
  (ground) =>
    `<path fill="${ground}" d="M0 0h120v90H0z"/><path fill="#fff" d="M48 0h20v35h52v20H68v35H48V55H0V35h48z"/>`,
]

export function drawHouseFlag(id: number): string {
  const draw = patterns[id % patterns.length] as (typeof patterns)[number]
  // Five patterns meet six colours: id 7 takes pattern 7 % 5 = 2, the diamond, and colour (35 + 1)
  // % 6 = 0. Without the added quotient, ids 30 apart would get the same flag.
  const flag = draw(fields[(id * 5 + Math.floor(id / 6)) % fields.length] as string)
  // The flag measures 120 by 90; the square view box leaves 15 units at each side and 30 above and
  // below.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-15 -30 150 150"><path fill="#eef3f8" d="M-15-30h150v150H-15z"/>${flag}</svg>`
}
