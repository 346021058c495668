import {
  applyStroke,
  type Area,
  clearArea,
  copyArea,
  emptyMask,
  joinedArea,
  type KeepMask,
  putArea,
  type RefineBrush,
  stampBrushDab,
  stampBrushLine,
} from './refineMask'

type Point = { x: number; y: number }
/** Larger pictures are read and drawn in strips of so many rows. */
const strip = 512
/** All that can be taken back takes no more memory than this. */
const mostKept = 200 * 1024 * 1024

function* stripsOf({ x, y, width, height }: Area): Generator<Area> {
  for (let row = y; row < y + height; row += strip) {
    yield { x, y: row, width, height: Math.min(strip, y + height - row) }
  }
}

const contextOf = (canvas: HTMLCanvasElement | OffscreenCanvas) => {
  const context = canvas.getContext('2d', { willReadFrequently: canvas instanceof OffscreenCanvas })
  if (!context) throw new Error('Failed to create canvas context')
  return context as CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D
}

/** What a cut-out keeps of its picture, whatever size it has itself. */
function maskOf(cutOut: HTMLImageElement, width: number, height: number): KeepMask {
  const mask = emptyMask(width, height)
  for (const area of stripsOf({ x: 0, y: 0, width, height })) {
    const context = contextOf(new OffscreenCanvas(width, area.height))
    context.drawImage(cutOut, 0, -area.y, width, height)
    const { data } = context.getImageData(0, 0, width, area.height)
    const start = area.y * width
    for (let at = 0; at < width * area.height; at++) mask.values[start + at] = data[at * 4 + 3]!
  }
  return mask
}

export type RefiningCanvas = ReturnType<typeof createRefiningCanvas>

/**
 * A picture of which strokes take parts away or bring them back. The canvas has its natural size; of a large one only what a stroke
 * touches is worked out and drawn anew.
 */
export function createRefiningCanvas(canvas: HTMLCanvasElement, picture: HTMLImageElement, cutOut: HTMLImageElement) {
  const [width, height] = [picture.naturalWidth || 300, picture.naturalHeight || 150]
  Object.assign(canvas, { width, height })
  const shown = contextOf(canvas)
  const alpha = new OffscreenCanvas(1, 1)
  const mask = maskOf(cutOut, width, height)
  /** As it was before the stroke that is under way. */
  const before: KeepMask = { ...mask, values: mask.values.slice() }
  const stroke = emptyMask(width, height)
  const done: { area: Area; values: Uint8ClampedArray }[] = []
  const undone: typeof done = []
  let running: { brush: RefineBrush; last: Point; touched?: Area } | undefined
  let waiting: Area | undefined
  let frame = 0

  function draw({ x, y, width: wide, height: high }: Area): void {
    Object.assign(alpha, { width: wide, height: high })
    const pixels = new ImageData(wide, high)
    for (let row = 0; row < high; row++) {
      const start = (y + row) * width + x
      for (let column = 0; column < wide; column++) {
        pixels.data[(row * wide + column) * 4 + 3] = mask.values[start + column]!
      }
    }
    contextOf(alpha).putImageData(pixels, 0, 0)
    shown.save()
    shown.beginPath()
    shown.rect(x, y, wide, high)
    shown.clip()
    shown.clearRect(x, y, wide, high)
    shown.drawImage(picture, 0, 0, width, height)
    shown.globalCompositeOperation = 'destination-in'
    shown.drawImage(alpha, x, y)
    shown.restore()
  }

  function redrawRefineView(): void {
    cancelAnimationFrame(frame)
    frame = 0
    const area = waiting
    waiting = undefined
    if (!area) return
    if (running) applyStroke(mask, before, stroke, running.brush, area)
    for (const part of stripsOf(area)) draw(part)
  }

  function touch(area: Area | undefined): void {
    if (!area) return
    waiting = joinedArea(waiting, area)
    if (running) running.touched = joinedArea(running.touched, area)
    frame ||= requestAnimationFrame(redrawRefineView)
  }

  /** Puts back what an area was, and gives what it was until now. */
  function exchange({ area, values }: (typeof done)[0]) {
    const now = { area, values: copyArea(mask, area) }
    putArea(mask, area, values)
    putArea(before, area, values)
    touch(area)
    return now
  }
  const move = (from: typeof done, to: typeof done) => {
    const last = running ? undefined : from.pop()
    if (last) to.push(exchange(last))
  }

  touch({ x: 0, y: 0, width, height })
  redrawRefineView()
  return {
    width,
    height,
    begin(point: Point, brush: RefineBrush): void {
      running = { brush, last: point }
      touch(stampBrushDab(stroke, point.x, point.y, brush))
    },
    moveTo(point: Point): void {
      if (!running) return
      touch(stampBrushLine(stroke, running.last, point, running.brush))
      running.last = point
    },
    /** Ends the stroke; one that turned out to be no stroke leaves nothing. */
    end(isMeant = true): void {
      if (!running) return
      redrawRefineView()
      const { touched } = running
      running = undefined
      if (!touched) return
      clearArea(stroke, touched)
      const values = copyArea(before, touched)
      if (!isMeant) {
        putArea(mask, touched, values)
        touch(touched)
        return
      }
      putArea(before, touched, copyArea(mask, touched))
      done.push({ area: touched, values })
      undone.length = 0
      let kept = done.reduce((sum, one) => sum + one.values.length, 0)
      while (kept > mostKept && done.length > 1) kept -= done.shift()!.values.length
    },
    undo: () => move(done, undone),
    redo: () => move(undone, done),
    steps: () => ({ done: done.length, undone: undone.length }),
    async export(): Promise<Blob> {
      redrawRefineView()
      const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
      if (!blob) throw new Error('canvas.toBlob returned null')
      return blob
    },
  }
}

/** Reads a picture so that the page may read it back, also one from another address. */
export async function loadForRefining(address: string): Promise<HTMLImageElement> {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`The picture answered ${answer.status}`)
  const picture = new Image()
  picture.src = URL.createObjectURL(await answer.blob())
  // The canvas draws it as long as the person refines; the browser forgets the address with the page.
  await picture.decode()
  return picture
}
