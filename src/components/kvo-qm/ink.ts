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
  private lines: [from: Point, to: Point][] = []
  /** What the ink covers, without the pen's width; nothing while there is none */
  private covered?: { from: Point; to: Point }

  constructor(private readonly canvas: HTMLCanvasElement) {
    const pen = canvas.getContext('2d')
    if (!pen) throw new Error('no canvas')
    this.pen = pen
    this.fit()
    new ResizeObserver(() => this.fit()).observe(canvas)
  }

  /** The phone may be turned at any time: the ink stays, and comes closer where there is less room. */
  private fit(): void {
    const { canvas, density, pen, lines, covered } = this
    const width = Math.round(canvas.clientWidth * density)
    const height = Math.round(canvas.clientHeight * density)
    if (!width || (width === canvas.width && height === canvas.height)) return
    canvas.width = width
    canvas.height = height
    pen.scale(density, density)
    Object.assign(pen, { lineWidth: PEN, lineCap: 'round', lineJoin: 'round', strokeStyle: '#000' })
    if (!covered) return
    const { x, y } = covered.to
    const scale = Math.min(1, canvas.clientWidth / (x + PEN), canvas.clientHeight / (y + PEN))
    const scaled = (point: Point) => ({ x: point.x * scale, y: point.y * scale })
    this.clear()
    for (const [from, to] of lines) this.line(scaled(from), scaled(to))
  }

  /** The pad itself lies turned by a quarter on a screen that is wide, not high. */
  private place({ clientX, clientY }: PointerEvent): Point {
    const { left, top, bottom } = this.canvas.getBoundingClientRect()
    const isTurned = this.canvas.offsetParent && getComputedStyle(this.canvas.offsetParent).transform !== 'none'
    return isTurned ? { x: bottom - clientY, y: clientX - left } : { x: clientX - left, y: clientY - top }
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
    this.line(from, to)
    this.stroke.at = to
  }

  private line(from: Point, to: Point): void {
    this.lines.push([from, to])
    this.pen.beginPath()
    this.pen.moveTo(from.x, from.y)
    this.pen.lineTo(to.x, to.y)
    this.pen.stroke()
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
    this.lines = []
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
