/** Where a picture stands under the crop frame: `x` and `y` lead from the frame's middle to the picture's. */
export interface View {
  x: number
  y: number
  /** 1: the picture just fills the frame */
  zoom: number
}

export interface Size {
  width: number
  height: number
}

export const FRAME = 295
const MOST = 2.5

/** Screen pixels for each pixel of the picture. */
export const scaleOf = ({ width, height }: Size, { zoom }: View): number => (FRAME / Math.min(width, height)) * zoom

/** Keeps the frame filled: no move and no pinch leaves a gap in it. */
export function keepFilled(picture: Size, { x, y, zoom }: View): View {
  const view = { x, y, zoom: Math.min(MOST, Math.max(1, zoom)) }
  const scale = scaleOf(picture, view)
  const within = (distance: number, length: number) => {
    const most = (length * scale - FRAME) / 2
    return Math.min(most, Math.max(-most, distance))
  }
  return { ...view, x: within(x, picture.width), y: within(y, picture.height) }
}

/** The square of the picture that lies in the frame, in its own pixels. */
export function cutOut(picture: Size, view: View): { x: number; y: number } & Size {
  const scale = scaleOf(picture, view)
  const side = FRAME / scale
  return {
    x: picture.width / 2 - view.x / scale - side / 2,
    y: picture.height / 2 - view.y / scale - side / 2,
    width: side,
    height: side,
  }
}
