/*
 * Describes effects as plain data: the label of each one, the sliders or choices for its own
 * settings, and labels for the animation modes. Both tables are records over imported name types,
 * so a name added to such a union fails to type-check until it has an entry here. A control is
 * tied to its setting by the `name` string alone, which is typed as any string, so a misspelt one
 * still compiles.
 */
import type { AnimationMode, EffectName } from '~/modules/videos/effects/effects'
import { type Text, text } from '~/packages/core/text'

/**
 * A bound left out is not filled in here: blur's radius runs from 1 to 60, while grain's size
 * leaves both ends to the reader of this table.
 */
export type EffectSlider = { name: string; label: Text; max?: number; min?: number }
type Fields = {
  label: Text
  sliders?: EffectSlider[]
  /**
   * One group at most per effect, unlike sliders. The keys of `options` are the values to choose
   * from, the texts only their labels.
   */
  choices?: { name: string; label: Text; options: Record<string, Text> }
}

/**
 * Used by several effects, so new words here show up in each of them.
 */
const size = text('videos:effect.size', 'Size')
/**
 * One label for settings with different names: `offset`, `colorShift` and `rgbShift`.
 */
const shift = text('videos:effect.shift', 'Shift')

export const effectFields: Record<EffectName, Fields> = {
  sharpen: { label: text('videos:effect.sharpen', 'Sharpen') },
  grain: { label: text('videos:effect.grain', 'Grain'), sliders: [{ name: 'size', label: size }] },
  blur: {
    label: text('videos:effect.blur', 'Blur'),
    sliders: [{ name: 'radius', label: text('videos:effect.radius', 'Radius'), min: 1, max: 60 }],
  },
  chromaticAberration: {
    label: text('videos:effect.colorFringe', 'Color fringe'),
    sliders: [{ name: 'offset', label: shift, min: 1, max: 60 }],
  },
  vhs: {
    label: text('videos:effect.tape', 'Old tape'),
    sliders: [
      { name: 'scanlines', label: text('videos:effect.lines', 'Lines') },
      { name: 'noise', label: text('videos:effect.noise', 'Noise') },
      { name: 'colorShift', label: shift, max: 40 },
    ],
  },
  pixelate: {
    label: text('videos:effect.pixelate', 'Pixelate'),
    sliders: [{ name: 'blockSize', label: size, min: 2, max: 120 }],
  },
  glitch: {
    label: text('videos:effect.glitch', 'Glitch'),
    sliders: [
      { name: 'frequency', label: text('videos:effect.often', 'How often') },
      { name: 'rgbShift', label: shift, max: 120 },
    ],
  },
  vignette: {
    label: text('videos:effect.vignette', 'Vignette'),
    sliders: [
      { name: 'size', label: size },
      { name: 'softness', label: text('videos:effect.softness', 'Softness') },
    ],
  },
  colorTint: {
    label: text('videos:effect.tint', 'Color tint'),
    choices: {
      name: 'blendMode',
      label: text('videos:effect.blend', 'How it blends'),
      options: {
        normal: text('videos:effect.normal', 'Normal'),
        multiply: text('videos:effect.multiply', 'Darker'),
        screen: text('videos:effect.screen', 'Lighter'),
        overlay: text('videos:effect.overlay', 'Strong'),
        'soft-light': text('videos:effect.softLight', 'Soft'),
        color: text('videos:effect.colorOnly', 'Color only'),
      },
    },
  },
  lightLeak: {
    label: text('videos:effect.lightLeak', 'Light leak'),
    sliders: [{ name: 'size', label: size, min: 5 }],
    choices: {
      name: 'position',
      label: text('videos:effect.position', 'Where it comes from'),
      options: {
        left: text('videos:text.left', 'Left'),
        center: text('videos:text.center', 'Middle'),
        right: text('videos:text.right', 'Right'),
      },
    },
  },
}

/**
 * Nothing here ties a mode to certain effects.
 */
export const modeNames: Record<AnimationMode, Text> = {
  static: text('videos:effect.still', 'Stays the same'),
  pulse: text('videos:effect.pulse', 'Pulses'),
  'fade-in': text('videos:effect.comes', 'Comes slowly'),
  'fade-out': text('videos:effect.goes', 'Goes slowly'),
  random: text('videos:effect.random', 'Flickers'),
}
