import { clearedCanvas, type RenderCanvas } from '~/modules/videos/effects/renderCanvas'

type Size = { width: number; height: number }

/** How a flat drawing turns away from us: around an upright line, or around one that lies. */
export type Tilt = { isUpright: boolean; angle: number }

export function tiltOf(transform = ''): Tilt | undefined {
  const [, axis, degrees = ''] = /rotate([XY])\(([^)]*)\)/.exec(transform) ?? []
  // What lies moves the other way: its upper end goes away where the right one would.
  const angle = (Number.parseFloat(degrees) * Math.PI) / 180
  return axis ? { isUpright: axis === 'Y', angle: axis === 'Y' ? angle : -angle } : undefined
}

/** From how far away films are seen, in their own pixels: a turn then looks the same in any size. */
export const depthOf = ({ width, height }: Size): number => Math.max(width, height)

/** The same turn on a film that is shown smaller. */
export const scaledDepth = (transform: string | undefined, resolution: Size, scale: number): string =>
  (transform ?? '').replace(/perspective\([^)]*\)/, () => `perspective(${depthOf(resolution) * scale}px)`)

/** Where a line of the flat drawing is that is seen so far from the middle, and how much larger it looks. */
export function seenLine(at: number, angle: number, depth: number): { from: number; scale: number } | undefined {
  const from = (at * depth) / (depth * Math.cos(angle) - at * Math.sin(angle))
  const scale = depth / (depth + from * Math.sin(angle))
  return Number.isFinite(from) && scale > 0 && scale < 100 ? { from, scale } : undefined
}

/** Turns a drawing around its middle, line by line. */
export function drawTilted(
  known: RenderCanvas | undefined,
  flat: RenderCanvas,
  { isUpright, angle }: Tilt,
  depth: number,
): RenderCanvas {
  const { width, height, canvas } = flat
  const tilted = clearedCanvas(known, width, height)
  const [length, across] = isUpright ? [width, height] : [height, width]
  const half = length / 2
  for (let line = 0; line < length; line++) {
    const seen = seenLine(line - half, angle, depth)
    const next = seenLine(line + 1 - half, angle, depth)
    if (!seen || !next) continue
    const [from, to] = [Math.max(0, seen.from + half), Math.min(length, next.from + half)]
    if (to <= from) continue
    const size = across * seen.scale
    const start = (across - size) / 2
    if (isUpright) tilted.ctx.drawImage(canvas, from, 0, to - from, height, line, start, 1, size)
    else tilted.ctx.drawImage(canvas, 0, from, width, to - from, start, line, size, 1)
  }
  return tilted
}
