/*
 * Translates the adjustment layers that ag-psd reads into the adjustments of photos. A switch on
 * the type picks the counterpart and fills missing settings with defaults; undefined means that
 * there is no counterpart. Where the two models differ in shape, helpers convert: levels of single
 * channels become curves, and settings by colour range become one shown range with the others
 * beside it. Nothing is shared between calls, and the given layer is never changed.
 */
import type { AdjustmentLayer, ChannelMixerChannel, ColorBalanceValues, LevelsAdjustment } from 'ag-psd'
import { colorRanges, hueRanges } from '~/modules/photos/compositor/adjustPixels'
import type { AdjustmentConfigs, AdjustmentKind, CurvePoint } from '~/modules/photos/model/adjustments'
import { allColors, type ByRange } from '~/modules/photos/model/colorRanges'
import { hexOf } from '~/modules/photos/model/layerColors'
import type { PhotoAdjustment, Rgb } from '~/modules/photos/model/photoLayer'
import { colorOf } from './psdColors'

/**
 * Kind ties the name to its settings, so that a config of another adjustment doesn't compile.
 */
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
/**
 * Takes the three shares of a channel but not its constant, which isOnlyInPart reports. A missing
 * channel keeps its usual row.
 */
const mix = (channel: ChannelMixerChannel | undefined, usual: Rgb): Rgb =>
  channel ? [channel.red, channel.green, channel.blue] : usual

/**
 * A curve needs two points at least; with fewer it becomes the straight line that changes nothing.
 */
const curve = (points: { input: number; output: number }[] | undefined): CurvePoint[] =>
  points && points.length > 1
    ? points.map(({ input, output }): CurvePoint => [input, output])
    : [
        [0, 0],
        [255, 255],
      ]

type Inks = { cyan: number; magenta: number; yellow: number; black: number }
type Levels = NonNullable<LevelsAdjustment['channels']>[number]

/**
 * True for levels that leave their channel as it is.
 */
const isPlain = ({ shadowInput, highlightInput, midtoneInput, shadowOutput, highlightOutput }: Levels) =>
  shadowInput === 0 && highlightInput === 255 && midtoneInput === 1 && shadowOutput === 0 && highlightOutput === 255

/** The curve that does the same as levels. */
function curveOfLevels(levels: Levels | undefined): CurvePoint[] {
  if (!levels) return curve(undefined)
  const { shadowInput, highlightInput, midtoneInput, shadowOutput, highlightOutput } = levels
  // With a midtone of 1 the curve is straight and its ends are enough. Otherwise seven points
  // follow the bend, closer together in the shadows, where a power curve bends most.
  const shares = midtoneInput === 1 ? [0, 1] : [0, 0.05, 0.15, 0.3, 0.5, 0.75, 1]
  // For a midtone of 2 and full ranges, the share 0.5 gives input 128 and output 180, as 0.5 to
  // the power of 1/2 is about 0.707.
  const points = shares.map((share): CurvePoint => [
    Math.round(shadowInput + share * (highlightInput - shadowInput)),
    Math.round(shadowOutput + share ** (1 / midtoneInput) * (highlightOutput - shadowOutput)),
  ])
  // Rounding can put points of a narrow range on the same input, and inputs have to rise. From 100
  // to 104 the inputs are 100, 100, 101, 101, 102, 103, 104, and the repeated ones are dropped.
  return points.filter(([input], at) => at === 0 || input > (points[at - 1]?.[0] ?? 0))
}

/** Settings of single ranges, of which the first that does something is shown. */
function byRange<Settings extends object>(ranges: [string, Settings | undefined][]): ByRange<Settings> | undefined {
  // A range counts as used once one of its values isn't 0.
  const found = ranges.flatMap(([range, settings]) => {
    const isUsed = settings && Object.values(settings).some((value) => value !== 0)
    return isUsed ? [[range, settings] as const] : []
  })
  const [first] = found
  // If reds and blues are used, in this order, the settings of reds are on top with color "reds",
  // and others holds both. With a single used range there is no others; with none the result is
  // undefined, and callers put neutral settings in its place.
  return first && { ...first[1], color: first[0], ...(found.length > 1 && { others: Object.fromEntries(found) }) }
}

/** Whether something of an adjustment has no place in ours. */
export const isOnlyInPart = (given: AdjustmentLayer): boolean =>
  (given.type === 'black & white' && given.useTint === true) ||
  (given.type === 'channel mixer' &&
    [given.gray, given.red, given.green, given.blue].some((channel) => (channel?.constant ?? 0) !== 0))

/** The same change of colours as photos know it; nothing for one that they don't. */
export function adjustmentOf(given: AdjustmentLayer): PhotoAdjustment | undefined {
  switch (given.type) {
    case 'brightness/contrast':
      return adjustment('brightness-contrast', { brightness: given.brightness ?? 0, contrast: given.contrast ?? 0 })
    case 'levels': {
      // The first entry applies to all channels together, the next three to one colour each.
      const [all, red, green, blue] = given.channels ?? []
      // Our levels have one set of values, so a colour channel that does something needs curves,
      // which have four. The common levels then become the rgb curve.
      if ([red, green, blue].some((channel) => channel && !isPlain(channel)))
        return adjustment('curves', {
          rgb: curveOfLevels(all),
          red: curveOfLevels(red),
          green: curveOfLevels(green),
          blue: curveOfLevels(blue),
        })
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
      // Colorizing gives everything one hue instead of shifting hues, which these settings can't
      // express.
      if (given.colorize) return undefined
      const nothing = { hue: 0, saturation: 0, lightness: 0 }
      const { master = nothing } = given
      // Just these three values are copied, because byRange would take another number that isn't 0
      // as a sign of use.
      const ranges = hueRanges.map((range): [string, typeof nothing | undefined] => {
        const { hue = 0, saturation = 0, lightness = 0 } = given[range] ?? {}
        return [range, { hue, saturation, lightness }]
      })
      // The settings for all colours go first, so they are the ones shown whenever they do
      // something.
      return adjustment('hue-saturation', byRange([[allColors, master], ...ranges]) ?? nothing)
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
      // In monochrome the gray mix feeds all three outputs, which makes them equal: 40, 40, 20
      // becomes the row of red, green and blue alike.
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
      // Reversing turns the order and mirrors the offsets, so they still rise: stops at 0, 0.2 and
      // 1 become 0, 0.8 and 1.
      const stops = given.reverse ? given.colorStops?.toReversed() : given.colorStops
      if (!stops?.length) return undefined
      const colors = stops.map(({ color, location }) => ({
        offset: given.reverse ? 1 - location : location,
        color: hexOf(colorOf(color)) ?? '#000000',
      }))
      // Stops at the very ends are already told by startColor and endColor. Of 0, 0.4 and 1 just
      // 0.4 stays in the middle; with two stops at the ends middle is left out.
      const middle = colors.filter(({ offset }) => offset > 0.002 && offset < 0.998)
      return adjustment('gradient-map', {
        startColor: colors[0]?.color ?? '#000000',
        endColor: colors.at(-1)?.color ?? '#ffffff',
        ...(middle.length > 0 && { middle }),
      })
    }
    case 'selective color': {
      // Renames the inks and gives ranges that the file lacks zeros, which byRange skips.
      const ranges = colorRanges.map((range): [string, Inks | undefined] => {
        const { c, m, y, k } = given[range] ?? { c: 0, m: 0, y: 0, k: 0 }
        return [range, { cyan: c, magenta: m, yellow: y, black: k }]
      })
      // When no range does anything, reds with zeros keep the adjustment as a layer without
      // effect.
      return adjustment(
        'selective-color',
        byRange(ranges) ?? { color: 'reds', cyan: 0, magenta: 0, yellow: 0, black: 0 },
      )
    }
    default:
      return undefined
  }
}
