import type { AdjustmentLayer, ChannelMixerChannel, ColorBalanceValues } from 'ag-psd'
import type { AdjustmentConfigs, AdjustmentKind, CurvePoint } from '~/modules/photos/model/adjustments'
import { hexOf } from '~/modules/photos/model/layerColors'
import type { PhotoAdjustment, Rgb } from '~/modules/photos/model/photoLayer'
import { colorOf } from './psdColors'

const adjustment = <Kind extends AdjustmentKind>(type: Kind, config: AdjustmentConfigs[Kind]): PhotoAdjustment => ({
  type,
  enabled: true,
  config,
})

const balance = ({ cyanRed = 0, magentaGreen = 0, yellowBlue = 0 }: Partial<ColorBalanceValues> = {}): Rgb => [
  cyanRed,
  magentaGreen,
  yellowBlue,
]
const mix = (channel: ChannelMixerChannel | undefined, usual: Rgb): Rgb =>
  channel ? [channel.red, channel.green, channel.blue] : usual

const curve = (points: { input: number; output: number }[] | undefined): CurvePoint[] =>
  points && points.length > 1
    ? points.map(({ input, output }): CurvePoint => [input, output])
    : [
        [0, 0],
        [255, 255],
      ]

/** The same change of colours as photos know it; nothing for one that they don't. */
export function adjustmentOf(given: AdjustmentLayer): PhotoAdjustment | undefined {
  switch (given.type) {
    case 'brightness/contrast':
      return adjustment('brightness-contrast', { brightness: given.brightness ?? 0, contrast: given.contrast ?? 0 })
    case 'levels': {
      const [all] = given.channels ?? []
      return adjustment('levels', {
        inputMin: all?.shadowInput ?? 0,
        inputMax: all?.highlightInput ?? 255,
        gamma: all?.midtoneInput ?? 1,
        outputMin: all?.shadowOutput ?? 0,
        outputMax: all?.highlightOutput ?? 255,
      })
    }
    case 'curves': {
      const [rgb, red, green, blue] = given.channels ?? []
      return adjustment('curves', { rgb: curve(rgb), red: curve(red), green: curve(green), blue: curve(blue) })
    }
    case 'exposure':
      return adjustment('exposure', {
        exposure: given.exposure ?? 0,
        offset: given.offset ?? 0,
        gamma: given.gamma ?? 1,
      })
    case 'vibrance':
      return adjustment('vibrance', { vibrance: given.vibrance ?? 0, saturation: given.saturation ?? 0 })
    case 'hue/saturation': {
      if (given.colorize) return undefined
      return adjustment('hue-saturation', { hue: 0, saturation: 0, lightness: 0, ...given.master })
    }
    case 'color balance':
      return adjustment('color-balance', {
        shadows: balance(given.shadows),
        midtones: balance(given.midtones),
        highlights: balance(given.highlights),
        preserveLuminosity: given.preserveLuminosity ?? true,
      })
    case 'black & white':
      return adjustment('black-white', {
        red: given.reds ?? 40,
        yellow: given.yellows ?? 60,
        green: given.greens ?? 40,
        cyan: given.cyans ?? 60,
        blue: given.blues ?? 20,
        magenta: given.magentas ?? 80,
      })
    case 'photo filter':
      return adjustment('photo-filter', {
        color: hexOf(colorOf(given.color)) ?? '#f8a000',
        density: given.density ?? 25,
        luminosity: given.preserveLuminosity ?? true,
      })
    case 'channel mixer':
      return adjustment('channel-mixer', {
        red: mix(given.monochrome ? given.gray : given.red, [100, 0, 0]),
        green: mix(given.monochrome ? given.gray : given.green, [0, 100, 0]),
        blue: mix(given.monochrome ? given.gray : given.blue, [0, 0, 100]),
      })
    case 'invert':
      return adjustment('invert', {})
    case 'posterize':
      return adjustment('posterize', { levels: given.levels ?? 4 })
    case 'threshold':
      return adjustment('threshold', { threshold: given.level ?? 128 })
    case 'gradient map': {
      const stops = given.reverse ? given.colorStops?.toReversed() : given.colorStops
      if (!stops?.length) return undefined
      return adjustment('gradient-map', {
        startColor: hexOf(colorOf(stops[0]?.color)) ?? '#000000',
        endColor: hexOf(colorOf(stops.at(-1)?.color)) ?? '#ffffff',
      })
    }
    default:
      return undefined
  }
}
