/** Where the corners of a radar chart lie: the first axis points up, the others follow clockwise. */

export interface Point {
  x: number
  y: number
}

/** One point on each axis, so many hundredths from the middle at 0,0. */
export const radarPoints = (values: readonly number[], radius: number): Point[] =>
  values.map((value, at) => {
    const angle = (2 * Math.PI * at) / values.length - Math.PI / 2
    const distance = (radius * Math.min(100, Math.max(0, value))) / 100
    return { x: distance * Math.cos(angle), y: distance * Math.sin(angle) }
  })

export const outline = (points: readonly Point[]): string => points.map(({ x, y }) => `${x},${y}`).join(' ')
