import type { ComputedMode } from '~/modules/photos/model/photoLayer'

const vividLight = (b: number, s: number): number => {
  if (s <= 0.5) return s === 0 ? 0 : Math.max(0, 1 - (1 - b) / (2 * s))
  return s === 1 ? 1 : Math.min(1, b / (2 * (1 - s)))
}

const modes: Record<ComputedMode, (backdrop: number, source: number) => number> = {
  'linear-burn': (b, s) => Math.max(0, b + s - 1),
  subtract: (b, s) => Math.max(0, b - s),
  divide: (b, s) => (s === 0 ? 1 : Math.min(1, b / s)),
  'vivid-light': vividLight,
  'linear-light': (b, s) => (s <= 0.5 ? Math.max(0, b + 2 * s - 1) : Math.min(1, b + 2 * (s - 0.5))),
  'pin-light': (b, s) => (s <= 0.5 ? Math.min(b, 2 * s) : Math.max(b, 2 * (s - 0.5))),
  'hard-mix': (b, s) => (vividLight(b, s) >= 0.5 ? 1 : 0),
}

export const isComputedMode = (mode: string): mode is ComputedMode => mode in modes

/** One channel of a layer on what lies beneath it, from 0 to 255. */
export function blendChannel(backdrop: number, source: number, mode: string): number {
  if (!isComputedMode(mode)) return source
  return Math.round(modes[mode](backdrop / 255, source / 255) * 255)
}

/** All results of a mode, worked out once: a photo asks for them millions of times. */
const tables = new Map<string, Uint8Array>()
function tableOf(mode: string): Uint8Array {
  const known = tables.get(mode)
  if (known) return known
  const table = new Uint8Array(65_536)
  for (let backdrop = 0; backdrop < 256; backdrop++)
    for (let source = 0; source < 256; source++) table[backdrop * 256 + source] = blendChannel(backdrop, source, mode)
  tables.set(mode, table)
  return table
}

/** Lays pixels on others in a mode that browsers don't draw. Where nothing lies beneath, the plain colour shows. */
export function blendPixels(target: Uint8ClampedArray, source: Uint8ClampedArray, opacity: number, mode: string): void {
  const table = tableOf(mode)
  for (let at = 0; at < target.length; at += 4) {
    const above = ((source[at + 3] ?? 0) / 255) * opacity
    if (above <= 0) continue
    const below = (target[at + 3] ?? 0) / 255
    const both = above + below * (1 - above)
    for (let channel = at; channel < at + 3; channel++) {
      const [old, own] = [target[channel] ?? 0, source[channel] ?? 0]
      const mixed = own * (1 - below) + (table[old * 256 + own] ?? 0) * below
      target[channel] = Math.round((mixed * above + old * below * (1 - above)) / both)
    }
    target[at + 3] = Math.round(both * 255)
  }
}

/** The same for canvases whose corners lie on each other. */
export function blendLayerPixels(
  target: CanvasRenderingContext2D,
  layer: HTMLCanvasElement,
  opacity: number,
  mode: string,
): void {
  const width = Math.min(target.canvas.width, layer.width)
  const height = Math.min(target.canvas.height, layer.height)
  const source = layer.getContext('2d')?.getImageData(0, 0, width, height)
  if (!source || opacity <= 0) return
  const pixels = target.getImageData(0, 0, width, height)
  blendPixels(pixels.data, source.data, opacity, mode)
  target.putImageData(pixels, 0, 0)
}
