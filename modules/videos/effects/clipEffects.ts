/*
 * Runs the enabled effects of a clip over a canvas context in two passes: first those that rewrite
 * pixels, then shade, tint and light on top. Effects work on what the earlier ones left, so the
 * order of the calls is part of the look. `drawClipLayer` calls the passes apart, because it
 * copies the clip's outline between them and cuts the overlays to it.
 */
import { type ClipEffects, effectiveIntensity, usualEffects } from './effects'
import { applyColorTint, applyLightLeak, applyVignette } from './overlayEffects'
import {
  applyBlur,
  applyChromaticAberration,
  applyGlitch,
  applyGrain,
  applyPixelate,
  applySharpen,
  applyVhs,
  isGlitching,
  type Region,
} from './pixelEffects'
import type { RenderContext } from './renderCanvas'

/** Changes the pixels of a clip that is drawn already. `progress` is how much of it has passed, `time` in ms seeds its noise. */
export function applyClipEffects(
  context: RenderContext,
  effects: ClipEffects,
  progress: number,
  time: number,
  region: Region,
  strength = 1,
): void {
  // `strength` scales the whole pass, so one near zero skips the work altogether.
  if (region.width < 1 || region.height < 1 || strength <= 0.001) return
  const { sharpen, grain, blur, chromaticAberration, vhs, pixelate, glitch } = effects
  // A static effect of 80 at `strength` 0.5 is applied with 40. The parameter type is taken from
  // the function because `Effect` isn't exported.
  const power = (effect: Parameters<typeof effectiveIntensity>[0]) =>
    effectiveIntensity(effect, progress, time) * strength
  if (sharpen?.enabled) applySharpen(context, power(sharpen), region)
  if (grain?.enabled) {
    // Grain that stands still has one pattern for the whole clip.
    const moment = grain.animated === false ? 0 : time
    applyGrain(context, power(grain), grain.size ?? usualEffects.grain.size, region, moment)
  }
  if (blur?.enabled) applyBlur(context, power(blur), blur.radius ?? usualEffects.blur.radius, region)
  if (chromaticAberration?.enabled) {
    const { offset = usualEffects.chromaticAberration.offset } = chromaticAberration
    applyChromaticAberration(context, power(chromaticAberration), offset, region)
  }
  // Spread last, the clip's own values win over the usual ones.
  if (vhs?.enabled) applyVhs(context, power(vhs), { ...usualEffects.vhs, ...vhs }, region, time)
  if (pixelate?.enabled)
    applyPixelate(context, power(pixelate), pixelate.blockSize ?? usualEffects.pixelate.blockSize, region)
  // A glitch comes and goes: at moments that `isGlitching` turns down, the pixels stay as they
  // are.
  if (glitch?.enabled && isGlitching(glitch.frequency ?? usualEffects.glitch.frequency, time))
    applyGlitch(context, power(glitch), glitch.rgbShift ?? usualEffects.glitch.rgbShift, region, time)
}

/** Lays shade, colour and light over a clip. */
export function applyOverlayEffects(
  context: RenderContext,
  effects: ClipEffects,
  progress: number,
  time: number,
  region: Region,
): void {
  if (region.width < 1 || region.height < 1) return
  const { vignette, colorTint, lightLeak } = effects
  if (vignette?.enabled) {
    const { softness, size } = { ...usualEffects.vignette, ...vignette }
    applyVignette(context, effectiveIntensity(vignette, progress, time), softness, size, region)
  }
  if (colorTint?.enabled) {
    const { color, blendMode } = { ...usualEffects.colorTint, ...colorTint }
    applyColorTint(context, effectiveIntensity(colorTint, progress, time), color, blendMode, region)
  }
  if (lightLeak?.enabled)
    applyLightLeak(
      context,
      effectiveIntensity(lightLeak, progress, time),
      { ...usualEffects.lightLeak, ...lightLeak },
      region,
    )
}
