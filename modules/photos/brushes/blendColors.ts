type Rgba = [red: number, green: number, blue: number, opacity: number]

/** Lays a painted colour (s) on a stored one (d). All values run to 255. */
export type BrushBlend = (
  sr: number,
  sg: number,
  sb: number,
  sa: number,
  dr: number,
  dg: number,
  db: number,
  da: number,
) => Rgba

type Mix = (backdrop: number, source: number) => number

const multiply: Mix = (backdrop, source) => backdrop * source
const screen: Mix = (backdrop, source) => backdrop + source - backdrop * source
const hardLight: Mix = (backdrop, source) =>
  source <= 0.5 ? multiply(backdrop, 2 * source) : screen(backdrop, 2 * source - 1)

function softLight(backdrop: number, source: number): number {
  if (source <= 0.5) return backdrop - (1 - 2 * source) * backdrop * (1 - backdrop)
  const light = backdrop <= 0.25 ? ((16 * backdrop - 12) * backdrop + 4) * backdrop : Math.sqrt(backdrop)
  return backdrop + (2 * source - 1) * (light - backdrop)
}

/** As the standard for compositing has them. */
const mixes: Record<string, Mix | undefined> = {
  multiply,
  screen,
  overlay: (backdrop, source) => hardLight(source, backdrop),
  darken: Math.min,
  lighten: Math.max,
  'color-dodge': (backdrop, source) => (backdrop === 0 ? 0 : source === 1 ? 1 : Math.min(1, backdrop / (1 - source))),
  'color-burn': (backdrop, source) =>
    backdrop === 1 ? 1 : source === 0 ? 0 : 1 - Math.min(1, (1 - backdrop) / source),
  'hard-light': hardLight,
  'soft-light': softLight,
  difference: (backdrop, source) => Math.abs(backdrop - source),
  exclusion: (backdrop, source) => backdrop + source - 2 * backdrop * source,
}

export const brushModes = ['normal', ...Object.keys(mixes)]

const round = (value: number) => Math.floor(value + 0.5)

export const blendNormal: BrushBlend = (sr, sg, sb, sa, dr, dg, db, da) => {
  const [above, below] = [sa / 255, da / 255]
  const both = above + below * (1 - above)
  if (both === 0) return [0, 0, 0, 0]
  const channel = (source: number, stored: number) => round((source * above + stored * below * (1 - above)) / both)
  return [channel(sr, dr), channel(sg, dg), channel(sb, db), round(both * 255)]
}

/** One channel, whose colours run from 0 to 1. */
export const blendSeparableChannel = (
  source: number,
  stored: number,
  mix: Mix,
  above: number,
  below: number,
  both: number,
): number => round(((mix(stored, source) * above + stored * below * (1 - above)) / both) * 255)

const blends = new Map<string, BrushBlend>()

/** How a brush lays its colour on a pixel. Modes that look at all channels at once paint as usual. */
export function brushBlendFunction(mode: string): BrushBlend {
  const mix = mixes[mode]
  if (!mix) return blendNormal
  const known = blends.get(mode)
  if (known) return known
  const blend: BrushBlend = (sr, sg, sb, sa, dr, dg, db, da) => {
    const [above, below] = [sa / 255, da / 255]
    const both = above + below * (1 - above)
    if (both === 0) return [0, 0, 0, 0]
    const channel = (source: number, stored: number) =>
      blendSeparableChannel(source / 255, stored / 255, mix, above, below, both)
    return [channel(sr, dr), channel(sg, dg), channel(sb, db), round(both * 255)]
  }
  blends.set(mode, blend)
  return blend
}
