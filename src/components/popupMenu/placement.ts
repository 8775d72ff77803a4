/** Where the pointer of a menu sits on its box. */
export type Placement = 'top-start' | 'top-end' | 'bottom-start' | 'bottom-end'

interface Anchor {
  x: number
  y: number
  /** Screen coordinates, kept `gap` away from the edges; else those of a design 375 wide */
  dynamic?: boolean
  gap?: number
}

const DESIGN_WIDTH = 375

export function anchorOf({ x, y, dynamic, gap = 20 }: Anchor, width: number, height: number): { x: number; y: number } {
  if (!dynamic) return { x: (x * width) / DESIGN_WIDTH, y: (y * width) / DESIGN_WIDTH }
  const within = (value: number, size: number) => Math.min(Math.max(value, gap), size - gap)
  return { x: within(x, width), y: within(y, height) }
}

export function placementOf(anchor: Anchor, width: number, height: number): Placement {
  const { x, y } = anchorOf(anchor, width, height)
  const side = x > width / 2 ? 'end' : 'start'
  return y > height / 2 && x !== width / 2 ? `bottom-${side}` : `top-${side}`
}
