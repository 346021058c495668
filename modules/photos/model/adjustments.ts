import type { ByRange } from './colorRanges'
import type { Rgb } from './photoLayer'

export type CurvePoint = [input: number, output: number]
export type CurveChannel = 'rgb' | 'red' | 'green' | 'blue'

/** At a share of the way from dark to light. */
export type MiddleColor = { offset: number; color: string }

/** What each kind of adjustment can be told. */
export type AdjustmentConfigs = {
  'brightness-contrast': { brightness: number; contrast: number }
  levels: { inputMin: number; inputMax: number; gamma: number; outputMin: number; outputMax: number }
  curves: Record<CurveChannel, CurvePoint[]>
  exposure: { exposure: number; offset: number; gamma: number }
  vibrance: { vibrance: number; saturation: number }
  'hue-saturation': ByRange<{ hue: number; saturation: number; lightness: number }>
  'color-balance': { shadows: Rgb; midtones: Rgb; highlights: Rgb; preserveLuminosity: boolean }
  'black-white': { red: number; yellow: number; green: number; cyan: number; blue: number; magenta: number }
  'photo-filter': { color: string; density: number; luminosity: boolean }
  'channel-mixer': { red: Rgb; green: Rgb; blue: Rgb }
  'color-lookup': { preset: string }
  invert: Record<string, never>
  posterize: { levels: number }
  threshold: { threshold: number }
  'gradient-map': { startColor: string; endColor: string; middle?: MiddleColor[] }
  'selective-color': ByRange<{ cyan: number; magenta: number; yellow: number; black: number }>
}

export type AdjustmentKind = keyof AdjustmentConfigs

const straight = (): CurvePoint[] => [
  [0, 0],
  [255, 255],
]

const defaults: { [Kind in AdjustmentKind]: () => AdjustmentConfigs[Kind] } = {
  'brightness-contrast': () => ({ brightness: 0, contrast: 0 }),
  levels: () => ({ inputMin: 0, inputMax: 255, gamma: 1, outputMin: 0, outputMax: 255 }),
  curves: () => ({ rgb: straight(), red: straight(), green: straight(), blue: straight() }),
  exposure: () => ({ exposure: 0, offset: 0, gamma: 1 }),
  vibrance: () => ({ vibrance: 0, saturation: 0 }),
  'hue-saturation': () => ({ hue: 0, saturation: 0, lightness: 0 }),
  'color-balance': () => ({
    shadows: [0, 0, 0],
    midtones: [0, 0, 0],
    highlights: [0, 0, 0],
    preserveLuminosity: true,
  }),
  'black-white': () => ({ red: 40, yellow: 60, green: 40, cyan: 60, blue: 20, magenta: 80 }),
  'photo-filter': () => ({ color: '#F8A000', density: 25, luminosity: true }),
  'channel-mixer': () => ({ red: [100, 0, 0], green: [0, 100, 0], blue: [0, 0, 100] }),
  'color-lookup': () => ({ preset: 'none' }),
  invert: () => ({}),
  posterize: () => ({ levels: 4 }),
  threshold: () => ({ threshold: 128 }),
  'gradient-map': () => ({ startColor: '#000000', endColor: '#ffffff' }),
  'selective-color': () => ({ color: 'reds', cyan: 0, magenta: 0, yellow: 0, black: 0 }),
}

export const isAdjustmentKind = (kind: string | undefined): kind is AdjustmentKind =>
  kind !== undefined && Object.hasOwn(defaults, kind)

/** What a new adjustment begins with. */
export const defaultAdjustmentConfig = <Kind extends AdjustmentKind>(kind: Kind): AdjustmentConfigs[Kind] =>
  defaults[kind]()
