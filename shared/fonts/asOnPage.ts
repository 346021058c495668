/**
 * Browsers make the letters of a canvas bolder, or slant them, where their typeface has no such form. The page doesn't, nor does a
 * canvas that stands on it. So one for words stands there, unseen, while they are drawn.
 */
export function asOnPage<Result>(canvas: HTMLCanvasElement, draw: () => Result): Result {
  if (canvas.isConnected) return draw()
  join(canvas)
  try {
    return draw()
  } finally {
    canvas.remove()
  }
}

function join(canvas: HTMLCanvasElement): void {
  canvas.style.fontSynthesis = 'none'
  document.head.append(canvas)
}

/** What words are measured with, as wide as they are on the page. */
export function newMeasure(): CanvasRenderingContext2D {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This browser draws no canvas')
  join(canvas)
  return context
}

/** Words as a picture that a worker can take. */
export function drawAsBitmap(
  width: number,
  height: number,
  draw: (context: CanvasRenderingContext2D) => void,
): ImageBitmap {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const [context, taken] = [canvas.getContext('2d'), new OffscreenCanvas(width, height)]
  if (!context) throw new Error('This browser draws no canvas')
  asOnPage(canvas, () => draw(context))
  taken.getContext('2d')?.drawImage(canvas, 0, 0)
  return taken.transferToImageBitmap()
}
