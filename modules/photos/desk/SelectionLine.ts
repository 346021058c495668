/*
 * Keeps a moving outline of the selection in step with the view. A new view first moves and scales
 * the path already traced, then a short timer leads to a fresh trace. Tracing picks the finest
 * step whose edges are not too many, and an interval shifts the dashes after that. Nothing is
 * drawn before the first setView, and close stops both timers.
 */
import type { PhotoSelection } from '~/modules/photos/selections/photoSelection'
import { traceOutline } from '~/modules/photos/selections/selectionOutline'

/**
 * A pixel of the photo lies in the view at its place times zoom, plus x or y. Width and height
 * times ratio give the size of the canvas in its own pixels.
 */
export type LineView = { zoom: number; x: number; y: number; width: number; height: number; ratio: number }

const lineWidth = 1.5
const dash = 5
const every = 120
/** More edges than this are traced more coarsely. */
const most = 150_000

/** Draws the dashed line around what is selected. It is traced on the pixels in view only. */
export class SelectionLine {
  private readonly context: OffscreenCanvasRenderingContext2D | null
  private readonly isStill: boolean
  private view: LineView | undefined
  private path: Path2D | undefined
  private turn = 0
  private timer: ReturnType<typeof setInterval> | undefined
  private tracing: ReturnType<typeof setTimeout> | undefined
  /**
   * The view that the path was made for. The path's places count in it, so draw needs it to fit
   * the path to the present view.
   */
  private traced: LineView | undefined

  constructor(canvas: OffscreenCanvas, isStill: boolean) {
    this.context = canvas.getContext('2d')
    this.isStill = isStill
  }

  setView(view: LineView, selection: PhotoSelection): void {
    this.view = view
    // The line goes along at once, and is traced anew when the view rests.
    this.draw()
    // Each new view starts the wait over, so a moving view is not traced at every step.
    clearTimeout(this.tracing)
    if (selection.bounds) this.tracing = setTimeout(() => this.trace(selection), 60)
  }

  trace(selection: PhotoSelection): void {
    clearTimeout(this.tracing)
    const { view } = this
    this.path = undefined
    if (view && selection.bounds) {
      this.traced = view
      // Starts at one pixel of the canvas and doubles while there are too many edges: at a ratio
      // of 2 it tries 0.5, 1, 2 and so on up to 32. If even that fails, no line is shown.
      for (let step = 1 / view.ratio; !this.path && step < 64; step *= 2) this.path = outlineIn(view, selection, step)
    }
    clearInterval(this.timer)
    if (this.path && !this.isStill) this.timer = setInterval(() => this.draw(), every)
    this.draw()
  }

  close(): void {
    clearInterval(this.timer)
    clearTimeout(this.tracing)
  }

  private draw(): void {
    const { context, view, traced, path } = this
    if (!context || !view) return
    const { canvas } = context
    const [width, height] = [Math.round(view.width * view.ratio), Math.round(view.height * view.ratio)]
    // Setting the size empties a canvas and resets its state, so it is done only on a change.
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height })
    context.resetTransform()
    context.clearRect(0, 0, width, height)
    if (!path || !traced) return
    // Traced at zoom 1 and x 10, the photo's pixel 40 lies at 50. At zoom 2 and x 30 the scale is
    // 2 and the shift 10, which brings it to 110, just where 40 * 2 + 30 puts it.
    const scale = view.zoom / traced.zoom
    const [x, y] = [view.x - traced.x * scale, view.y - traced.y * scale]
    context.setTransform(scale * view.ratio, 0, 0, scale * view.ratio, x * view.ratio, y * view.ratio)
    // The transform enlarges the pen and the dashes too; dividing by the scale keeps them equally
    // large at any zoom.
    context.lineWidth = lineWidth / scale
    context.lineJoin = 'round'
    context.setLineDash([])
    context.strokeStyle = '#ffffff'
    context.stroke(path)
    context.setLineDash([dash / scale, dash / scale])
    // The pattern repeats after two dashes, so the count starts over there without a visible jump.
    context.lineDashOffset = this.isStill ? 0 : -(this.turn++ % (2 * dash)) / scale
    context.strokeStyle = '#000000'
    context.stroke(path)
  }
}

/** The edge as it is seen, or nothing where that has too many pieces. */
function outlineIn(view: LineView, { mask, width, height }: PhotoSelection, wanted: number): Path2D | undefined {
  // Closer than one pixel of the photo there is nothing more to see.
  const step = Math.max(wanted, view.zoom)
  // The raster reaches beyond the view on all sides, so that its own border falls out of sight.
  const margin = 2 * step
  const [columns, rows] = [Math.ceil((view.width + 2 * margin) / step), Math.ceil((view.height + 2 * margin) / step)]
  const strengths = new Uint8Array(columns * rows)
  const across = new Int32Array(columns)
  // Each place looks at the middle of the pixel under it.
  const first = Math.floor((-margin - view.x) / view.zoom)
  const top = Math.floor((-margin - view.y) / view.zoom)
  const by = step / view.zoom
  for (let column = 0; column < columns; column++) across[column] = Math.floor(first + column * by)
  for (let row = 0; row < rows; row++) {
    const y = Math.floor(top + row * by)
    // Places outside of the photo stay at 0, so a selection that reaches the photo's border gets a
    // line there.
    if (y < 0 || y >= height) continue
    for (let column = 0; column < columns; column++) {
      const x = across[column] ?? -1
      if (x >= 0 && x < width) strengths[row * columns + column] = mask[y * width + x] ?? 0
    }
  }
  const path = new Path2D()
  const toX = (column: number) => (first + column * by + 0.5) * view.zoom + view.x
  const toY = (row: number) => (top + row * by + 0.5) * view.zoom + view.y
  const isWhole = traceOutline(strengths, columns, rows, {
    most,
    line: (points) => {
      path.moveTo(toX(points[0] ?? 0), toY(points[1] ?? 0))
      for (let at = 2; at < points.length; at += 2) path.lineTo(toX(points[at] ?? 0), toY(points[at + 1] ?? 0))
    },
  })
  return isWhole ? path : undefined
}
