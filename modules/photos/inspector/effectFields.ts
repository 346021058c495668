/*
 * Describes layer effects as data: for each effect a name, a label, the values it starts with and
 * the fields that can be edited. The small builders number and share make the field entries, and
 * effectForms puts them together in a list. The labels are Text values made once when the module
 * loads. Keys in fields refer to keys in the starting values of the same effect, so the two must
 * be changed together.
 */
import type { LayerEffects } from '~/modules/photos/model/photoLayer'
import { firstLines } from './gradientLine'
import { text, type Text } from '~/packages/core/text'

/**
 * min and max are in the units shown to the user. scale is the factor between the stored and the
 * shown value, so a stored 0.4 with scale 100 stands for 40.
 */
type NumberOf = { kind: 'number'; key: string; label: Text; min?: number; max: number; unit?: string; scale?: number }
type ColorOf = { kind: 'color'; key: string; label: Text }
/**
 * Each option's value is what gets stored, and its label is what is read.
 */
type ChoiceOf = { kind: 'choice'; key: string; label: Text; options: { value: string; label: Text }[] }
/**
 * The kind tells the variants apart, so code can narrow a field by checking it.
 */
export type EffectField = NumberOf | ColorOf | ChoiceOf

/**
 * The excluded keys are effects that have no form in this list.
 */
export type EffectName = Exclude<keyof LayerEffects, 'warpTransform' | 'effectsBrush' | 'spotBlurs' | 'linearBlurs'>

/**
 * One effect with its form. first is loosely typed, so the compiler does not check its keys or
 * units against LayerEffects. fields may be empty, as for the gradient overlay, which starts with
 * a line from top to bottom and black going from clear to 0.7 alpha.
 */
export type EffectForm = { name: EffectName; label: Text; first: Record<string, unknown>; fields: EffectField[] }

/**
 * Labels used by the fields below, several of them by more than one effect. The same key can carry
 * another label: radius is called Radius for the plain blur but Sharp area for the spot and linear
 * blurs.
 */
const words = {
  radius: text('photos:effect.radius', 'Radius'),
  blur: text('photos:effect.blurWidth', 'Blur'),
  color: text('photos:effect.color', 'Color'),
  opacity: text('photos:effect.opacity', 'Opacity'),
  aside: text('photos:effect.aside', 'Sideways'),
  down: text('photos:effect.down', 'Down'),
  strength: text('photos:effect.strength', 'Strength'),
  size: text('photos:effect.size', 'Size'),
  width: text('photos:effect.width', 'Width'),
  spread: text('photos:effect.spread', 'Spread'),
  reach: text('photos:effect.reach', 'Sharp area'),
  angle: text('photos:effect.angle', 'Angle'),
}
const color: ColorOf = { kind: 'color', key: 'color', label: words.color }
/**
 * min starts at 0 and more is spread after it, so a field that needs negative values passes its
 * own, as the shadow offsets do with -500.
 */
const number = (key: string, label: Text, max: number, more: Partial<NumberOf> = {}): NumberOf => ({
  kind: 'number',
  key,
  label,
  max,
  min: 0,
  ...more,
})
/**
 * For values stored as fractions from 0 to 1 and shown in percent. The stroke's opacity does not
 * use it, because it is stored as 100 rather than 1.
 */
const share = (key: string, label: Text) => number(key, label, 100, { unit: '%', scale: 100 })

/** Where a blur leaves the picture sharp. */
const sharpPlace = [share('x', words.aside), share('y', words.down)]

/** Each effect with what it begins with, and what can be set of it. */
export const effectForms: EffectForm[] = [
  {
    name: 'shadow',
    label: text('photos:effect.shadow', 'Shadow'),
    first: { offsetX: 0, offsetY: 24, blur: 32, spread: 0, color: '#000000', opacity: 0.4 },
    fields: [
      color,
      share('opacity', words.opacity),
      number('offsetX', words.aside, 500, { min: -500 }),
      number('offsetY', words.down, 500, { min: -500 }),
      number('blur', words.blur, 300),
      number('spread', words.spread, 200),
    ],
  },
  {
    name: 'innerShadow',
    label: text('photos:effect.innerShadow', 'Inner shadow'),
    first: { offsetX: 0, offsetY: 12, blur: 24, color: '#000000', opacity: 0.5 },
    fields: [
      color,
      share('opacity', words.opacity),
      number('offsetX', words.aside, 500, { min: -500 }),
      number('offsetY', words.down, 500, { min: -500 }),
      number('blur', words.blur, 300),
    ],
  },
  {
    name: 'stroke',
    label: text('photos:effect.stroke', 'Stroke'),
    first: { color: '#000000', opacity: 100, width: 8, position: 'outside' },
    fields: [
      color,
      number('opacity', words.opacity, 100, { unit: '%' }),
      number('width', words.width, 300),
      {
        kind: 'choice',
        key: 'position',
        label: text('photos:effect.position', 'Position'),
        options: [
          { value: 'outside', label: text('photos:effect.outside', 'Outside') },
          { value: 'center', label: text('photos:effect.center', 'Centered') },
          { value: 'inside', label: text('photos:effect.inside', 'Inside') },
        ],
      },
    ],
  },
  {
    name: 'fill',
    label: text('photos:effect.fill', 'Color overlay'),
    first: { color: '#1f3f6e', opacity: 0.5 },
    fields: [color, share('opacity', words.opacity)],
  },
  {
    name: 'gradientOverlay',
    label: text('photos:effect.gradient', 'Gradient overlay'),
    first: {
      gradientType: 'linear',
      ...firstLines.linear,
      stops: [
        { offset: 0, r: 0, g: 0, b: 0, a: 0 },
        { offset: 1, r: 0, g: 0, b: 0, a: 0.7 },
      ],
    },
    fields: [],
  },
  {
    name: 'blur',
    label: text('photos:effect.blur', 'Blur'),
    first: { radius: 12 },
    fields: [number('radius', words.radius, 300)],
  },
  {
    name: 'spotBlur',
    label: text('photos:effect.spotBlur', 'Spot blur'),
    first: { blurStrength: 24, x: 0.5, y: 0.5, radius: 0.5 },
    fields: [number('blurStrength', words.strength, 200), share('radius', words.reach), ...sharpPlace],
  },
  {
    name: 'linearBlur',
    label: text('photos:effect.linearBlur', 'Linear blur'),
    first: { blurStrength: 24, x: 0.5, y: 0.5, radius: 0.5, angle: 0 },
    fields: [
      number('blurStrength', words.strength, 200),
      share('radius', words.reach),
      ...sharpPlace,
      number('angle', words.angle, 180, { min: -180, unit: '°' }),
    ],
  },
  {
    name: 'noise',
    label: text('photos:effect.noise', 'Noise'),
    first: { amount: 20 },
    fields: [number('amount', words.strength, 100)],
  },
  {
    name: 'halftone',
    label: text('photos:effect.halftone', 'Halftone'),
    first: { size: 24 },
    fields: [number('size', words.size, 200, { min: 4 })],
  },
]
