/*
 * Describes the sliders of adjustments as plain data: which config value each one sets, its label,
 * range, step and unit. Kinds with a fixed set of sliders are listed in settingForms. For values
 * kept as lists of three, balanceForms and mixerForms take the key and return a slider for red,
 * green and blue, told apart by `at`. Kinds without an entry, such as curves, give undefined on
 * lookup.
 */
import type { AdjustmentKind } from '~/modules/photos/model/adjustments'
import { text, type Text } from '~/packages/core/text'

/** A number that is found by trying. `at` is its place in a list of three. */
export type SliderForm = {
  /**
   * A plain string, so the compiler does not check it against the config of the kind.
   */
  key: string
  at?: 0 | 1 | 2
  label: Text
  min: number
  max: number
  step?: number
  unit?: string
}

/**
 * What is given in `more` is spread last; step and unit stay absent unless they are named there.
 */
const slider = (key: string, label: Text, min: number, max: number, more: Partial<SliderForm> = {}): SliderForm => ({
  key,
  label,
  min,
  max,
  ...more,
})

/**
 * Shared by the forms, by meaning and not by key: the posterize slider sets `levels` but is
 * labelled with `steps`.
 */
const words = {
  brightness: text('photos:setting.brightness', 'Brightness'),
  contrast: text('photos:setting.contrast', 'Contrast'),
  exposure: text('photos:setting.exposure', 'Exposure'),
  offset: text('photos:setting.offset', 'Offset'),
  gamma: text('photos:setting.gamma', 'Gamma'),
  vibrance: text('photos:setting.vibrance', 'Vibrance'),
  saturation: text('photos:setting.saturation', 'Saturation'),
  hue: text('photos:setting.hue', 'Hue'),
  lightness: text('photos:setting.lightness', 'Lightness'),
  density: text('photos:setting.density', 'Density'),
  steps: text('photos:setting.steps', 'Steps'),
  threshold: text('photos:setting.threshold', 'Threshold'),
  red: text('photos:setting.red', 'Red'),
  yellow: text('photos:setting.yellow', 'Yellow'),
  green: text('photos:setting.green', 'Green'),
  cyan: text('photos:setting.cyan', 'Cyan'),
  blue: text('photos:setting.blue', 'Blue'),
  magenta: text('photos:setting.magenta', 'Magenta'),
  black: text('photos:setting.black', 'Black'),
  inputMin: text('photos:setting.inputMin', 'Black point'),
  inputMax: text('photos:setting.inputMax', 'White point'),
  outputMin: text('photos:setting.outputMin', 'Darkest'),
  outputMax: text('photos:setting.outputMax', 'Lightest'),
}
const percent = { unit: '%' }

/** What can be set by sliders alone, in the ranges that people know. */
export const settingForms: Partial<Record<AdjustmentKind, SliderForm[]>> = {
  'brightness-contrast': [
    slider('brightness', words.brightness, -100, 100),
    slider('contrast', words.contrast, -100, 100),
  ],
  levels: [
    slider('inputMin', words.inputMin, 0, 254),
    slider('gamma', words.gamma, 0.1, 9.9, { step: 0.01 }),
    slider('inputMax', words.inputMax, 1, 255),
    slider('outputMin', words.outputMin, 0, 255),
    slider('outputMax', words.outputMax, 0, 255),
  ],
  exposure: [
    slider('exposure', words.exposure, -5, 5, { step: 0.05 }),
    slider('offset', words.offset, -0.5, 0.5, { step: 0.01 }),
    slider('gamma', words.gamma, 0.1, 3, { step: 0.01 }),
  ],
  vibrance: [slider('vibrance', words.vibrance, -100, 100), slider('saturation', words.saturation, -100, 100)],
  'hue-saturation': [
    slider('hue', words.hue, -180, 180, { unit: '°' }),
    slider('saturation', words.saturation, -100, 100),
    slider('lightness', words.lightness, -100, 100),
  ],
  'black-white': (['red', 'yellow', 'green', 'cyan', 'blue', 'magenta'] as const).map((key) =>
    slider(key, words[key], -200, 300, percent),
  ),
  'photo-filter': [slider('density', words.density, 0, 100, percent)],
  posterize: [slider('levels', words.steps, 2, 32)],
  threshold: [slider('threshold', words.threshold, 1, 255)],
  'selective-color': (['cyan', 'magenta', 'yellow', 'black'] as const).map((key) =>
    slider(key, words[key], -100, 100, percent),
  ),
}

/**
 * The order decides the place in the list of three: red is 0, green 1, blue 2. Another order would
 * tie the labels to the wrong numbers.
 */
const channels = ['red', 'green', 'blue'] as const

/** More of each colour, or less of it. */
export const balanceForms = (key: string): SliderForm[] =>
  channels.map((name, at) => slider(key, words[name], -100, 100, { at: at as 0 | 1 | 2 }))

/**
 * The same three sliders as for the balance, but twice as wide, from -200 to 200, and in percent.
 * The cast of `at` holds because there are three channels.
 */
export const mixerForms = (key: string): SliderForm[] =>
  channels.map((name, at) => slider(key, words[name], -200, 200, { ...percent, at: at as 0 | 1 | 2 }))
