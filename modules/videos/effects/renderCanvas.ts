export type RenderContext = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D
export type RenderCanvas = {
  canvas: HTMLCanvasElement | OffscreenCanvas
  ctx: RenderContext
  width: number
  height: number
}

/** `isRead` for one whose pixels are looked at again and again. */
export function createRenderCanvas(width: number, height: number, isRead = false): RenderCanvas {
  const isOffscreen = typeof OffscreenCanvas !== 'undefined'
  const canvas = isOffscreen
    ? new OffscreenCanvas(width, height)
    : Object.assign(document.createElement('canvas'), { width, height })
  const ctx = canvas.getContext('2d', { willReadFrequently: isRead }) as RenderContext | null
  if (!ctx) throw new Error(`Failed to create ${isOffscreen ? 'OffscreenCanvas' : 'Canvas'} 2D context`)
  ctx.imageSmoothingEnabled = true
  ctx.imageSmoothingQuality = 'high'
  return { canvas, ctx, width, height }
}

/** An empty one of that size: the known one, where it can be had. */
export function clearedCanvas(known: RenderCanvas | undefined, width: number, height: number): RenderCanvas {
  if (!known) return createRenderCanvas(width, height, true)
  const { canvas, ctx } = known
  if (known.width !== width || known.height !== height) {
    // A new size takes all settings back.
    Object.assign(canvas, { width, height })
    Object.assign(known, { width, height })
    ctx.imageSmoothingEnabled = true
    ctx.imageSmoothingQuality = 'high'
  } else ctx.clearRect(0, 0, width, height)
  return known
}
