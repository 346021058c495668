import {
  type AdjustmentConfigs,
  type AdjustmentKind,
  defaultAdjustmentConfig,
  isAdjustmentKind,
} from '~/modules/photos/model/adjustments'
import { settingsByRange } from '~/modules/photos/model/colorRanges'
import { rgbOf } from '~/modules/photos/model/layerColors'
import type { PhotoAdjustment, Rgb } from '~/modules/photos/model/photoLayer'
import {
  applyGreyscaleMix,
  applyHueRange,
  applyPhotoFilter,
  applySelectiveColor,
  buildCurveTable,
  isColorRange,
  isHueRange,
} from './adjustPixels'

type Pixels = Uint8ClampedArray
type Table = Uint8ClampedArray

/** What becomes of each of the 256 values. */
const tableOf = (change: (value: number) => number): Table =>
  Uint8ClampedArray.from({ length: 256 }, (_, at) => change(at))

function applyTables(pixels: Pixels, red: Table, green = red, blue = red): void {
  for (let at = 0; at < pixels.length; at += 4) {
    pixels[at] = red[pixels[at] ?? 0] ?? 0
    pixels[at + 1] = green[pixels[at + 1] ?? 0] ?? 0
    pixels[at + 2] = blue[pixels[at + 2] ?? 0] ?? 0
  }
}

/** Moves colours away from their grey, or towards it. */
function saturate(pixels: Pixels, factorOf: (most: number, least: number) => number): void {
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    const grey = 0.299 * red + 0.587 * green + 0.114 * blue
    const factor = factorOf(Math.max(red, green, blue), Math.min(red, green, blue))
    pixels[at] = grey + (red - grey) * factor
    pixels[at + 1] = grey + (green - grey) * factor
    pixels[at + 2] = grey + (blue - grey) * factor
  }
}

/** Turns all hues as far, in a way that keeps greys grey. */
function turnHue(pixels: Pixels, degrees: number): void {
  const angle = (degrees * Math.PI) / 180
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)]
  const [same, next, other] = [
    cosine + (1 - cosine) / 3,
    (1 - cosine) / 3 - Math.sqrt(1 / 3) * sine,
    (1 - cosine) / 3 + Math.sqrt(1 / 3) * sine,
  ]
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    pixels[at] = red * same + green * next + blue * other
    pixels[at + 1] = red * other + green * same + blue * next
    pixels[at + 2] = red * next + green * other + blue * same
  }
}

/** With dark, middle and light tones changed apart. */
function balance(
  pixels: Pixels,
  { shadows, midtones, highlights, preserveLuminosity }: AdjustmentConfigs['color-balance'],
) {
  const tables = ([0, 1, 2] as const).map((channel) =>
    tableOf((value) => {
      const light = value / 255
      const dark = Math.max(0, 1 - light * 2)
      const bright = Math.max(0, light * 2 - 1)
      const middle = 1 - dark - bright
      return (
        value +
        1.28 *
          (shadows[channel] * (dark + middle / 4) +
            midtones[channel] * middle +
            highlights[channel] * (bright + middle / 4))
      )
    }),
  )
  const [reds = tableOf((value) => value), greens, blues] = tables
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    const changed: Rgb = [reds[red] ?? 0, greens?.[green] ?? 0, blues?.[blue] ?? 0]
    const lost = preserveLuminosity
      ? 0.299 * (red - changed[0]) + 0.587 * (green - changed[1]) + 0.114 * (blue - changed[2])
      : 0
    pixels[at] = changed[0] + lost
    pixels[at + 1] = changed[1] + lost
    pixels[at + 2] = changed[2] + lost
  }
}

function mixChannels(pixels: Pixels, { red: toRed, green: toGreen, blue: toBlue }: AdjustmentConfigs['channel-mixer']) {
  for (let at = 0; at < pixels.length; at += 4) {
    const red = pixels[at] ?? 0
    const green = pixels[at + 1] ?? 0
    const blue = pixels[at + 2] ?? 0
    pixels[at] = (red * toRed[0] + green * toRed[1] + blue * toRed[2]) / 100
    pixels[at + 1] = (red * toGreen[0] + green * toGreen[1] + blue * toGreen[2]) / 100
    pixels[at + 2] = (red * toBlue[0] + green * toBlue[1] + blue * toBlue[2]) / 100
  }
}

/** Gives each brightness its colour of a gradient. */
function mapToGradient(pixels: Pixels, { startColor, endColor, middle = [] }: AdjustmentConfigs['gradient-map']): void {
  const stops = [{ offset: 0, color: startColor }, ...middle, { offset: 1, color: endColor }]
    .toSorted((one, other) => one.offset - other.offset)
    .map(({ offset, color }) => ({ offset, color: rgbOf(color) }))
  const tables = ([0, 1, 2] as const).map((channel) =>
    tableOf((value) => {
      const next = stops.findIndex(({ offset }, at) => at > 0 && offset >= value / 255)
      const [from, to] = [stops[next - 1], stops[next]]
      if (!from || !to) return 0
      const share = (value / 255 - from.offset) / Math.max(0.0001, to.offset - from.offset)
      return from.color[channel] + (to.color[channel] - from.color[channel]) * share
    }),
  )
  for (let at = 0; at < pixels.length; at += 4) {
    const light = Math.round(0.299 * (pixels[at] ?? 0) + 0.587 * (pixels[at + 1] ?? 0) + 0.114 * (pixels[at + 2] ?? 0))
    for (let channel = 0; channel < 3; channel++) pixels[at + channel] = tables[channel]?.[light] ?? 0
  }
}

function changeHues(pixels: Pixels, hue: number, saturation: number, lightness: number): void {
  if (hue !== 0) turnHue(pixels, hue)
  if (saturation !== 0) saturate(pixels, () => (saturation > 0 ? 1 + saturation / 50 : percent(saturation)))
  const share = Math.abs(lightness) / 100
  if (share > 0)
    applyTables(
      pixels,
      tableOf((value) => value + ((lightness > 0 ? 255 : 0) - value) * share),
    )
}

const contrastTable = (contrast: number, brightness = 0) => {
  // Full contrast leaves black and white.
  const factor = contrast >= 0 ? 1 / Math.max(0.004, 1 - contrast / 100) : 1 + contrast / 100
  return tableOf((value) => (value - 127.5) * factor + 127.5 + brightness * 1.275)
}

export const lookupPresets = ['none', 'warm', 'cool', 'faded', 'high-contrast', 'monochrome'] as const

const lookups: Record<string, ((pixels: Pixels) => void) | undefined> = {
  warm: (pixels) =>
    applyTables(
      pixels,
      tableOf((value) => value * 1.06 + 6),
      tableOf((value) => value * 1.01),
      tableOf((value) => value * 0.88),
    ),
  cool: (pixels) =>
    applyTables(
      pixels,
      tableOf((value) => value * 0.89),
      tableOf((value) => value * 0.99),
      tableOf((value) => value * 1.06 + 6),
    ),
  faded: (pixels) => {
    saturate(pixels, () => 0.75)
    applyTables(
      pixels,
      tableOf((value) => 34 + value * 0.8),
    )
  },
  'high-contrast': (pixels) => {
    applyTables(pixels, contrastTable(32))
    saturate(pixels, () => 1.12)
  },
  monochrome: (pixels) => {
    saturate(pixels, () => 0)
    applyTables(pixels, contrastTable(12))
  },
}

const percent = (value: number) => 1 + value / 100

const changes: { [Kind in AdjustmentKind]: (pixels: Pixels, config: AdjustmentConfigs[Kind]) => void } = {
  'brightness-contrast': (pixels, { brightness, contrast }) => applyTables(pixels, contrastTable(contrast, brightness)),
  levels: (pixels, { inputMin, inputMax, gamma, outputMin, outputMax }) =>
    applyTables(
      pixels,
      tableOf((value) => {
        const share = Math.max(0, Math.min(1, (value - inputMin) / Math.max(1, inputMax - inputMin)))
        return outputMin + share ** (1 / Math.max(0.01, gamma)) * (outputMax - outputMin)
      }),
    ),
  curves: (pixels, { rgb, red, green, blue }) => {
    const all = buildCurveTable(rgb)
    const tables = [red, green, blue].map((points) => {
      const own = buildCurveTable(points)
      return tableOf((value) => own[all[value] ?? 0] ?? 0)
    })
    const [first = tableOf((value) => value), ...others] = tables
    applyTables(pixels, first, ...others)
  },
  exposure: (pixels, { exposure, offset, gamma }) =>
    applyTables(
      pixels,
      tableOf((value) => {
        // In the light itself, as a longer exposure does.
        const light = (value / 255) ** 2.2 * 2 ** exposure + offset
        return 255 * Math.max(0, light) ** (1 / 2.2 / Math.max(0.01, gamma))
      }),
    ),
  vibrance: (pixels, { vibrance, saturation }) =>
    saturate(pixels, (most, least) => {
      // Colours that are strong already change least.
      const strength = most === 0 ? 0 : (most - least) / most
      return Math.max(0, percent(saturation) * (1 + (vibrance / 100) * (1 - strength)))
    }),
  'hue-saturation': (pixels, config) => {
    for (const [range, { hue, saturation, lightness }] of settingsByRange(config))
      if (isHueRange(range)) applyHueRange(pixels, range, hue, saturation, lightness)
      else changeHues(pixels, hue, saturation, lightness)
  },
  'color-balance': balance,
  'black-white': (pixels, { red, yellow, green, cyan, blue, magenta }) =>
    applyGreyscaleMix(pixels, red, yellow, green, cyan, blue, magenta),
  'photo-filter': (pixels, { color, density, luminosity }) =>
    applyPhotoFilter(pixels, rgbOf(color), density, luminosity),
  'channel-mixer': mixChannels,
  'color-lookup': (pixels, { preset }) => lookups[preset]?.(pixels),
  invert: (pixels) =>
    applyTables(
      pixels,
      tableOf((value) => 255 - value),
    ),
  posterize: (pixels, { levels }) => {
    const steps = Math.max(2, Math.round(levels)) - 1
    applyTables(
      pixels,
      tableOf((value) => (Math.min(steps, Math.floor((value / 256) * (steps + 1))) / steps) * 255),
    )
  },
  threshold: (pixels, { threshold }) => {
    saturate(pixels, () => 0)
    applyTables(
      pixels,
      tableOf((value) => (value >= threshold ? 255 : 0)),
    )
  },
  'gradient-map': mapToGradient,
  'selective-color': (pixels, config) => {
    for (const [range, { cyan, magenta, yellow, black }] of settingsByRange(config))
      if (isColorRange(range)) applySelectiveColor(pixels, range, cyan, magenta, yellow, black)
  },
}

function applyKind<Kind extends AdjustmentKind>(pixels: Pixels, kind: Kind, config: object): void {
  changes[kind](pixels, { ...defaultAdjustmentConfig(kind), ...config })
}

/** Changes the colours of pixels, and never their opacity. Kinds that are not known leave all as it is. */
export function applyAdjustment(pixels: Pixels, { type, enabled, config }: PhotoAdjustment): void {
  if (enabled && isAdjustmentKind(type)) applyKind(pixels, type, config)
}
