/**
 * Describes the effects a clip can have, their usual values, and how strong one is at a given
 * moment. Stored effects may leave settings out, and the gaps are filled from `usualEffects` on
 * use, so changing a value there also changes clips that never set it. For drawing,
 * `scaledEffects` first fits pixel sizes to the canvas, then `effectiveIntensity` is asked with
 * the clip's progress and the time. Nothing here keeps state or alters its input, so a moment
 * drawn twice gets the same strengths.
 */
export const animationModes = ['static', 'pulse', 'fade-in', 'fade-out', 'random'] as const
export type AnimationMode = (typeof animationModes)[number]

type Effect = {
  enabled: boolean
  /** 0 to 100. */
  intensity: number
  animationMode?: AnimationMode
  /** 1 is a pulse a second. */
  animationSpeed?: number
}

/** What a film or a picture is seen through. Pixels are those of the film's resolution. */
export type ClipEffects = {
  sharpen?: Effect
  grain?: Effect & { size?: number; animated?: boolean }
  blur?: Effect & { radius?: number }
  chromaticAberration?: Effect & { offset?: number }
  vhs?: Effect & { scanlines?: number; noise?: number; colorShift?: number }
  pixelate?: Effect & { blockSize?: number }
  glitch?: Effect & { frequency?: number; rgbShift?: number }
  vignette?: Effect & { softness?: number; size?: number }
  colorTint?: Effect & { color?: string; blendMode?: string }
  lightLeak?: Effect & { color?: string; position?: string; size?: number }
}
export type EffectName = keyof ClipEffects

/**
 * `satisfies` makes a new effect without usual values fail to compile, while the exact types of
 * the entries stay known.
 */
export const usualEffects = {
  sharpen: { intensity: 50 },
  grain: { intensity: 35, size: 50, animated: false },
  blur: { intensity: 50, radius: 5 },
  chromaticAberration: { intensity: 50, offset: 12 },
  vhs: { intensity: 60, scanlines: 50, noise: 40, colorShift: 8 },
  pixelate: { intensity: 50, blockSize: 40 },
  glitch: { intensity: 40, frequency: 30, rgbShift: 40 },
  vignette: { intensity: 60, softness: 50, size: 50 },
  colorTint: { intensity: 40, color: '#e07a3f', blendMode: 'soft-light' },
  lightLeak: { intensity: 60, color: '#ff9a4d', position: 'left', size: 70 },
} satisfies { [Name in EffectName]: Omit<NonNullable<ClipEffects[Name]>, 'enabled'> }

export const effectNames = Object.keys(usualEffects) as EffectName[]

/**
 * Looks at the stored intensity and not the animated one, so a fade-in still counts at its start,
 * where its strength is 0.
 */
export const hasEffects = (effects: ClipEffects | undefined): boolean =>
  effects !== undefined && Object.values(effects).some((effect) => effect?.enabled && effect.intensity > 0)

/** The same number for the same seed, from 0 to below 1. */
export function noise(seed: number): number {
  // `Math.imul` keeps the products within 32 bits, and `>>> 0` makes the result unsigned, or half
  // of the numbers would be negative. Fractions of a seed are cut off.
  let hash = Math.imul(seed ^ 0x9e3779b9, 0x85ebca6b)
  hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35)
  return ((hash ^ (hash >>> 16)) >>> 0) / 2 ** 32
}

/** How strong an effect is at a moment; `progress` is how much of the clip has passed. */
export function effectiveIntensity(effect: Effect, progress: number, time: number): number {
  const { intensity, animationMode = 'static', animationSpeed = 1 } = effect
  const passed = (time / 1000) * animationSpeed
  switch (animationMode) {
    case 'pulse':
      // Starts at full strength: at speed 1, 80 is 40 after 250 ms, 0 after 500 and 80 again after
      // 1000.
      return intensity * (0.5 + 0.5 * Math.cos(2 * Math.PI * passed))
    case 'fade-in':
      // Clamped, so a moment outside the clip can't give a negative strength or more than
      // `intensity`.
      return intensity * Math.min(1, Math.max(0, progress))
    case 'fade-out':
      return intensity * (1 - Math.min(1, Math.max(0, progress)))
    case 'random':
      // One value holds for an eighth of a second at speed 1: 0 to 124 ms share seed 0, and 125
      // begins seed 1.
      return intensity * noise(Math.floor(passed * 8))
    default:
      return intensity
  }
}

/** The same effects on a picture of another size. */
export function scaledEffects(effects: ClipEffects, scale: number): ClipEffects {
  // Only lengths in pixels are scaled. A missing one is filled in first, since a later default
  // would come unscaled: the usual blur radius of 5 becomes 10 at scale 2.
  const { grain, blur, chromaticAberration, vhs, pixelate, glitch } = effects
  return {
    ...effects,
    ...(grain && { grain: { ...grain, size: (grain.size ?? usualEffects.grain.size) * scale } }),
    ...(blur && { blur: { ...blur, radius: (blur.radius ?? usualEffects.blur.radius) * scale } }),
    ...(chromaticAberration && {
      chromaticAberration: {
        ...chromaticAberration,
        offset: (chromaticAberration.offset ?? usualEffects.chromaticAberration.offset) * scale,
      },
    }),
    ...(vhs && { vhs: { ...vhs, colorShift: (vhs.colorShift ?? usualEffects.vhs.colorShift) * scale } }),
    ...(pixelate && {
      pixelate: { ...pixelate, blockSize: (pixelate.blockSize ?? usualEffects.pixelate.blockSize) * scale },
    }),
    ...(glitch && { glitch: { ...glitch, rgbShift: (glitch.rgbShift ?? usualEffects.glitch.rgbShift) * scale } }),
  }
}

type Intensities = { vignetteIntensity?: number; blurIntensity?: number; grainIntensity?: number }

/** Switches on what a look asks for. What is stronger already stays. */
export function applyEffectIntensities(
  effects: ClipEffects | undefined,
  intensities: Intensities | undefined,
  strength: number,
): ClipEffects | undefined {
  if (!effects && !intensities) return effects
  const given = {
    vignette: intensities?.vignetteIntensity,
    blur: intensities?.blurIntensity,
    grain: intensities?.grainIntensity,
  }
  const next: ClipEffects = { ...effects }
  for (const name of ['vignette', 'blur', 'grain'] as const) {
    const wanted = given[name]
    // A wanted 0 counts as not asked for, so it doesn't switch the effect on.
    if (!wanted) continue
    const current = effects?.[name]
    // With 30 present, a wanted 40 at strength 2 gives 80, and a wanted 60 stops at 100. The
    // present value counts even while the effect is off.
    const intensity = Math.min(100, Math.max(current?.intensity ?? 0, wanted * strength))
    const { intensity: _, ...usual } = usualEffects[name]
    // Later spreads win: the clip's own settings and mode replace the usual ones, but not
    // `enabled` and the new intensity.
    Object.assign(next, { [name]: { animationMode: 'static', ...usual, ...current, enabled: true, intensity } })
  }
  return next
}
