/** Where an arrow of the video viewer leads: a place in the collection, or what the user is told instead. */
export type Step = { place: number } | { end: string } | undefined

export const FIRST = '这是第一条'
export const LAST = '没有下一条了'

/**
 * `remembered` is the place last moved to; a video from outside the collection leads there. Nothing where there is
 * no video to go back to.
 */
export function stepFrom(
  ids: readonly (number | string)[],
  current: number | string,
  remembered: number,
  by: 1 | -1,
): Step {
  const last = ids.length - 1
  const place = ids.findIndex((id) => Number(id) === Number(current))
  if (by === 1) {
    if ((place < 0 ? remembered : place) >= last) return { end: LAST }
    return { place: place < 0 ? remembered : place + 1 }
  }
  if (!ids.length) return undefined
  if (place === 0) return { end: FIRST }
  return { place: place < 0 ? remembered : place - 1 }
}
