/** What is drawn on a canvas by hand, sharp on every screen. */

/** In layout pixels */
const PEN = 15
/** The longer side of the exported picture */
const LARGEST = 900

interface Point {
  x: number
  y: number
}

export class Ink {
  private readonly pen: CanvasRenderingContext2D
  private readonly density = Math.max(1, devicePixelRatio)
  /** The finger that draws, and where it was last */
  private stroke?: { finger: number; at: Point }
  /** What the ink covers, without the pen's width; nothing while there is none */
  private covered?: { from: Point; to: Point }

  constructor(private readonly canvas: HTMLCanvasElement) {
    canvas.width = Math.round(canvas.clientWidth * this.density)
    canvas.height = Math.round(canvas.clientHeight * this.density)
    const pen = canvas.getContext('2d')
    if (!pen) throw new Error('no canvas')
    this.pen = pen
    pen.scale(this.density, this.density)
    Object.assign(pen, { lineWidth: PEN, lineCap: 'round', lineJoin: 'round', strokeStyle: '#000' })
  }

  private place({ clientX, clientY }: PointerEvent): Point {
    const { left, top } = this.canvas.getBoundingClientRect()
    return { x: clientX - left, y: clientY - top }
  }

  begin(event: PointerEvent): void {
    if (this.stroke) return
    this.canvas.setPointerCapture(event.pointerId)
    this.stroke = { finger: event.pointerId, at: this.place(event) }
  }

  /** Draws the way from the last point to this one; what is there stays as it is. */
  draw(event: PointerEvent): void {
    if (this.stroke?.finger !== event.pointerId) return
    const { at: from } = this.stroke
    const to = this.place(event)
    if (from.x === to.x && from.y === to.y) return
    this.pen.beginPath()
    this.pen.moveTo(from.x, from.y)
    this.pen.lineTo(to.x, to.y)
    this.pen.stroke()
    this.stroke.at = to
    const { from: least, to: most } = this.covered ?? { from, to: from }
    this.covered = {
      from: { x: Math.min(least.x, from.x, to.x), y: Math.min(least.y, from.y, to.y) },
      to: { x: Math.max(most.x, from.x, to.x), y: Math.max(most.y, from.y, to.y) },
    }
  }

  end({ pointerId }: PointerEvent): void {
    if (this.stroke?.finger === pointerId) this.stroke = undefined
  }

  clear(): void {
    this.pen.clearRect(0, 0, this.canvas.clientWidth, this.canvas.clientHeight)
    this.covered = undefined
  }

  /** The part with ink on it as a PNG data address; nothing while there is none. A whole screen would be megabytes. */
  picture(): string | undefined {
    if (!this.covered) return undefined
    const { from, to } = this.covered
    const left = Math.max(0, from.x - PEN)
    const top = Math.max(0, from.y - PEN)
    const width = Math.min(this.canvas.clientWidth, to.x + PEN) - left
    const height = Math.min(this.canvas.clientHeight, to.y + PEN) - top
    const scale = Math.min(this.density, LARGEST / Math.max(width, height))
    const cut = document.createElement('canvas')
    cut.width = Math.ceil(width * scale)
    cut.height = Math.ceil(height * scale)
    const source = [left, top, width, height].map((length) => length * this.density) as [number, number, number, number]
    cut.getContext('2d')?.drawImage(this.canvas, ...source, 0, 0, cut.width, cut.height)
    return cut.toDataURL('image/png')
  }
}
