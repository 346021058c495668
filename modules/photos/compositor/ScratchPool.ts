import { countMetric } from '~/modules/photos/metrics/metrics'

const SCRATCH_POOL_MAX = 8
const quietMs = 3000

/** A canvas that covers a part of the photo, whose corner lies at x and y. */
export type Surface = { canvas: HTMLCanvasElement; context: CanvasRenderingContext2D; x: number; y: number }

function contextOf(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const context = canvas.getContext('2d')
  if (!context) throw new Error('This browser draws no canvas')
  return context
}

export function newCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  return canvas
}

/** Sets a canvas to its size, empty and as new. */
function clean(canvas: HTMLCanvasElement, width: number, height: number): void {
  if (canvas.width !== width || canvas.height !== height) {
    canvas.width = width
    canvas.height = height
    countMetric('scratch.resized')
    countMetric('scratch.resizedBytes', width * height * 4)
    return
  }
  const context = contextOf(canvas)
  context.setTransform(1, 0, 0, 1, 0, 0)
  context.globalCompositeOperation = 'source-over'
  context.globalAlpha = 1
  context.filter = 'none'
  context.shadowColor = 'transparent'
  context.shadowOffsetX = context.shadowOffsetY = context.shadowBlur = 0
  context.clearRect(0, 0, width, height)
}

const release = (canvas: HTMLCanvasElement) => {
  canvas.width = canvas.height = 0
}

/** Canvases to draw on for a moment. Those that rest for a while are given back to the browser. */
export class ScratchPool {
  private readonly named = new Map<string, HTMLCanvasElement>()
  private free: HTMLCanvasElement[] = []
  private readonly busy = new Set<HTMLCanvasElement>()
  private readonly oneShots = new WeakSet<HTMLCanvasElement>()
  private evictTimer: ReturnType<typeof setTimeout> | undefined

  /** One that stays until the pool is emptied. Those whose pixels are read again and again say so. */
  getScratch(name: string, width: number, height: number, willReadFrequently = false): Surface {
    const canvas = this.named.get(name) ?? newCanvas(width, height)
    // The first question settles it for good.
    if (!this.named.has(name)) canvas.getContext('2d', { willReadFrequently })
    this.named.set(name, canvas)
    clean(canvas, width, height)
    return { canvas, context: contextOf(canvas), x: 0, y: 0 }
  }

  acquireScratch(width: number, height: number, x = 0, y = 0): Surface {
    const pooled = this.free.pop()
    countMetric(pooled ? 'scratch.reused' : 'scratch.allocated')
    const canvas = pooled ?? newCanvas(width, height)
    if (!pooled && this.busy.size >= SCRATCH_POOL_MAX) this.oneShots.add(canvas)
    this.busy.add(canvas)
    clean(canvas, width, height)
    const context = contextOf(canvas)
    context.translate(-x, -y)
    return { canvas, context, x, y }
  }

  releaseScratch({ canvas }: Surface): void {
    this.busy.delete(canvas)
    if (this.oneShots.has(canvas)) release(canvas)
    else this.free.push(canvas)
  }

  /** Hands a canvas over for good. */
  giveAway({ canvas }: Surface): void {
    this.busy.delete(canvas)
  }

  releaseNamed(): void {
    this.named.forEach(release)
    this.named.clear()
  }

  scheduleScratchEviction(): void {
    clearTimeout(this.evictTimer)
    this.evictTimer = setTimeout(() => this.evictScratchPool(), quietMs)
  }

  evictScratchPool(): void {
    this.free.forEach(release)
    this.free = []
  }

  get bytes(): number {
    const all = [...this.named.values(), ...this.free, ...this.busy]
    return all.reduce((sum, { width, height }) => sum + width * height * 4, 0)
  }

  get pooled(): number {
    return this.free.length
  }

  destroy(): void {
    clearTimeout(this.evictTimer)
    this.evictScratchPool()
    for (const canvas of [...this.named.values(), ...this.busy]) release(canvas)
    this.named.clear()
    this.busy.clear()
  }
}
