/*
 * Turns brush settings into changed pixels. Every press ends in `applyTipMask`, which lays a
 * square of coverage values on the buffer and either blends a colour in or lowers alpha.
 * `stampBrushDab` builds its tip anew for each press and draws its chance values from the stroke's
 * state, while `eraseDab` makes one round tip and hands it to `stampRoundDab`.
 */
import type { BrushDab, BrushOptions, BrushSettings, BrushStrokeState } from './brushSettings'
import { getBrushTexturePattern } from './brushTextures'
import { buildBrushTip, roundBrushTip, roundHalfUp, type TipShape, tipSize } from './brushTip'
import type { PixelBuffer } from './PixelBuffer'

/** Presses a tip onto pixels. Its first cell lies half of its size before the point. */
export function applyTipMask(
  buffer: PixelBuffer,
  tip: Uint8Array,
  n: number,
  x: number,
  y: number,
  half: number,
  r: number,
  g: number,
  b: number,
  alpha: number,
  eraser: boolean,
): void {
  // Fractions of a pixel are dropped before the half is taken off: x 10.7 with a half of 2 starts
  // at column 8.
  const [left, top] = [Math.floor(x) - half, Math.floor(y) - half]
  const { width, height, data } = buffer
  // Cells beyond the buffer are skipped: with `left` at -3 the columns begin at 3. A tip that lies
  // wholly outside changes nothing.
  for (let row = Math.max(0, -top); row < Math.min(n, height - top); row++)
    for (let column = Math.max(0, -left); column < Math.min(n, width - left); column++) {
      const coverage = tip[row * n + column] ?? 0
      if (coverage === 0) continue
      // Coverage 128 at alpha 0.5 takes or adds 64 of 255.
      const amount = roundHalfUp((coverage / 255) * alpha * 255)
      if (eraser) {
        // Only the fourth byte of the pixel, its alpha, is lowered; the colour stays.
        const at = ((top + row) * width + left + column) * 4 + 3
        data[at] = Math.max(0, (data[at] ?? 0) - amount)
      } else buffer.blendPixel(left + column, top + row, r, g, b, amount)
    }
}

/** One press of the brush, with that of the second brush around it. */
export function stampBrushDab(
  buffer: PixelBuffer,
  x: number,
  y: number,
  settings: BrushSettings,
  dab: BrushDab,
  options: BrushOptions,
  state: BrushStrokeState,
  shape?: TipShape,
): void {
  const { texture, protectTexture, noise, wetEdges, dualBrush } = options
  // Without a new draw for each tip, the offsets that the state holds already go on from press to
  // press.
  if (texture.enabled && texture.textureEachTip && !protectTexture) {
    state.texturePhaseX = Math.floor(state.random() * 256)
    state.texturePhaseY = Math.floor(state.random() * 256)
  }
  const tip = buildBrushTip(dab.size, settings.hardness, dab.angle, dab.roundness, {
    texture,
    pattern: texture.enabled ? getBrushTexturePattern(texture.pattern) : undefined,
    textureDepth: dab.textureDepth,
    phaseX: protectTexture ? 0 : state.texturePhaseX,
    phaseY: protectTexture ? 0 : state.texturePhaseY,
    noise,
    wetEdges,
    rng: state,
    shape,
  })
  const [r, g, b] = dab.color
  const alpha = (settings.flow / 100) * (settings.opacity / 100) * dab.flowMul * dab.opacityMul
  const n = tipSize(dab.size)
  applyTipMask(buffer, tip, n, x, y, Math.floor(n / 2), r, g, b, alpha, settings.eraser)
  if (!dualBrush.enabled) return
  // Here roundness is a percentage, whereas that of the dab is passed on as it is.
  const second = buildBrushTip(dualBrush.size, dualBrush.hardness, dualBrush.angle, dualBrush.roundness / 100)
  const cells = tipSize(dualBrush.size)
  for (let count = Math.max(1, roundHalfUp(dualBrush.count)); count > 0; count--) {
    const angle = state.random() * 2 * Math.PI
    // Scatter is a percentage of the second brush's size: 50 at size 40 keeps presses within 20
    // pixels.
    const far = (state.random() * dualBrush.scatter * dualBrush.size) / 100
    const [aside, down] = [x + Math.cos(angle) * far, y + Math.sin(angle) * far]
    applyTipMask(buffer, second, cells, aside, down, Math.floor(cells / 2), r, g, b, alpha * 0.5, settings.eraser)
  }
}

/** Presses a tip that is ready, and as large as the settings say. */
export function stampRoundDab(
  buffer: PixelBuffer,
  x: number,
  y: number,
  { size, flow, opacity, color: [r, g, b], eraser }: BrushSettings,
  tip: Uint8Array,
  multiplier = 1,
): void {
  const alpha = (flow / 100) * (opacity / 100) * multiplier
  applyTipMask(buffer, tip, size, x, y, Math.floor(size / 2), r, g, b, alpha, eraser)
}

const corners = [
  [-0.25, -0.25],
  [0.25, -0.25],
  [-0.25, 0.25],
  [0.25, 0.25],
]

/** Takes away what is there. Smoothly, four weaker presses lie a little beside each other. */
export function eraseDab(
  buffer: PixelBuffer,
  x: number,
  y: number,
  size: number,
  hardness: number,
  opacity: number,
  flow: number,
  multiplier: number,
  isSmooth: boolean,
): void {
  // `stampRoundDab` reads the tip by `size`, so the settings must carry the rounded size the tip
  // was built with.
  const whole = tipSize(size)
  const tip = roundBrushTip(whole, hardness)
  const settings: BrushSettings = {
    size: whole,
    hardness,
    opacity,
    flow,
    spacing: 25,
    blendMode: 'normal',
    color: [0, 0, 0],
    eraser: true,
  }
  if (!isSmooth) return stampRoundDab(buffer, x, y, settings, tip, multiplier)
  // At flow 100 each press has 25, and four on one cell take 4 × 64, which clears it. Since points
  // are floored, the presses part only near a pixel's border: x 10.1 gives columns 9 and 10, x
  // 10.5 only 10.
  const soft = { ...settings, flow: Math.max(1, flow * 0.25) }
  for (const [aside = 0, down = 0] of corners) stampRoundDab(buffer, x + aside, y + down, soft, tip, multiplier)
  return undefined
}
