import { seededRandom } from '~/packages/core/seededRandom'
import type { Rgb } from '~/modules/photos/model/photoLayer'

/** A brush as the person sets it. Shares are in percent. */
export type BrushSettings = {
  /** Across, in pixels. */
  size: number
  hardness: number
  opacity: number
  flow: number
  /** Between two presses, in percent of the size. */
  spacing: number
  blendMode: string
  color: Rgb
  eraser: boolean
}

/** One press, after pressure and chance have had their say. */
export type BrushDab = {
  size: number
  angle: number
  /** 0 to 1, as the next one. */
  roundness: number
  textureDepth: number
  color: Rgb
  flowMul: number
  opacityMul: number
}

export type BrushTexture = { enabled: boolean; pattern: string; textureEachTip: boolean }

export type BrushOptions = {
  texture: BrushTexture
  /** Shows the same piece of the texture in each press. */
  protectTexture: boolean
  noise: boolean
  wetEdges: boolean
  dualBrush: {
    enabled: boolean
    size: number
    hardness: number
    angle: number
    roundness: number
    count: number
    scatter: number
  }
}

export type BrushStrokeState = { random: () => number; texturePhaseX: number; texturePhaseY: number }

export const startStroke = (seed: number): BrushStrokeState => ({
  random: seededRandom(seed),
  texturePhaseX: 0,
  texturePhaseY: 0,
})
