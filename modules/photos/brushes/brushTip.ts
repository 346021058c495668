import type { BrushStrokeState, BrushTexture } from './brushSettings'
import type { BrushTexturePattern } from './brushTextures'

type Options = {
  texture?: BrushTexture
  pattern?: BrushTexturePattern
  textureDepth?: number
  phaseX?: number
  phaseY?: number
  noise?: boolean
  wetEdges?: boolean
  rng?: BrushStrokeState
  /** Round without one. */
  shape?: TipShape
}

export const tipShapes = ['round', 'square', 'cross', 'line'] as const
export type TipShape = (typeof tipShapes)[number]

/** How far a place is from the middle: 1 is the edge of the tip. Across and down run from -1 to 1. */
const reaches: Record<TipShape, (across: number, down: number) => number> = {
  round: Math.hypot,
  square: (across, down) => Math.max(Math.abs(across), Math.abs(down)),
  cross: (across, down) => {
    const [near, far] = [Math.min(Math.abs(across), Math.abs(down)), Math.max(Math.abs(across), Math.abs(down))]
    return Math.max(near * 4, far)
  },
  line: (across, down) => Math.max(Math.abs(across), Math.abs(down) * 8),
}

export const roundHalfUp = (value: number): number => Math.floor(value + 0.5)
const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

export const tipSize = (size: number): number => Math.max(1, roundHalfUp(size))

/** How strongly each cell of a tip covers, from 0 to 255. */
export function buildBrushTip(
  size: number,
  hardness: number,
  angle: number,
  roundness: number,
  options: Options = {},
): Uint8Array {
  const { texture, pattern, textureDepth = 0, phaseX = 0, phaseY = 0, noise, wetEdges, rng, shape = 'round' } = options
  const cells = tipSize(size)
  const radius = cells / 2
  const hard = clamp(hardness / 100, 0, 1)
  const flat = clamp(roundness, 0.05, 1)
  const turn = (-angle * Math.PI) / 180
  const [cosine, sine] = [Math.cos(turn), Math.sin(turn)]
  const reach = reaches[shape]
  const grain = texture?.enabled && pattern && textureDepth > 0 ? pattern : undefined
  const tip = new Uint8Array(cells * cells)
  for (let row = 0; row < cells; row++)
    for (let column = 0; column < cells; column++) {
      const [dx, dy] = [column - radius + 0.5, row - radius + 0.5]
      const u = dx * cosine - dy * sine
      const v = (dx * sine + dy * cosine) / flat
      const distance = reach(u / radius, v / radius)
      if (distance >= 1) continue
      const share = (distance - hard) / (1 - hard)
      let coverage = hard >= 1 || distance <= hard ? 1 : 1 - share * share
      if (wetEdges) coverage *= 0.55 + 0.45 * Math.min(1, 1.4 * distance)
      if (grain) {
        const [x, y] = [Math.floor(u + phaseX), Math.floor(v + phaseY)].map(
          (place) => ((place % grain.size) + grain.size) % grain.size,
        )
        const grey = (grain.data[(y ?? 0) * grain.size + (x ?? 0)] ?? 0) / 255
        coverage *= clamp(1 - (1 - grey) * textureDepth, 0, 1)
      }
      if (noise && rng) coverage *= 0.5 + 0.5 * rng.random()
      tip[row * cells + column] = roundHalfUp(clamp(coverage, 0, 1) * 255)
    }
  return tip
}

const roundTips = new Map<string, Uint8Array>()

/** The plain tip of erasers and of what retouches. */
export function roundBrushTip(size: number, hardness: number): Uint8Array {
  const key = `${size} ${hardness}`
  const known = roundTips.get(key)
  if (known) return known
  const tip = buildBrushTip(size, hardness, 0, 1)
  if (roundTips.size > 8) roundTips.clear()
  roundTips.set(key, tip)
  return tip
}
