/*
 * Turns the colours, blend modes and gradients that ag-psd reports into the values photo layers
 * hold. Colours of any notation end as whole red, green and blue numbers from 0 to 255. Gradients
 * send each colour stop through colorOf and take its alpha from the separate opacity stops. A
 * blend mode comes back with a flag, so that the caller can report one that had to be swapped.
 */
import type { BlendMode as PsdBlendMode, Color, EffectSolidGradient } from 'ag-psd'
import { canvasModes, computedModes, type BlendMode, type ColorStop, type Rgb } from '~/modules/photos/model/photoLayer'

const share = (value: number) => Math.min(255, Math.max(0, Math.round(value)))

/**
 * Hue is a share of the full turn, not degrees. Hue 1/3 at full saturation and brightness gives
 * places 1, 5 and 3 on the wheel, hence 0, 255 and 0: pure green.
 */
function fromHue(hue: number, saturation: number, brightness: number): Rgb {
  const part = (offset: number) => {
    const at = (offset + hue * 6) % 6
    return share(255 * brightness * (1 - saturation * Math.max(0, Math.min(at, 4 - at, 1))))
  }
  return [part(5), part(3), part(1)]
}

/** Any colour of a file as the screen shows it. */
export function colorOf(color: Color | undefined): Rgb {
  if (!color) return [0, 0, 0]
  if ('r' in color) return [share(color.r), share(color.g), share(color.b)]
  if ('fr' in color) return [share(color.fr * 255), share(color.fg * 255), share(color.fb * 255)]
  if ('h' in color) return fromHue(color.h, color.s, color.b)
  if ('c' in color) {
    // Ink and black both count from 0 to 255 and take light away: an ink of 55 with a black of 51
    // leaves 200 * 0.8 = 160.
    const ink = (part: number) => share((255 - part) * (1 - color.k / 255))
    return [ink(color.c), ink(color.m), ink(color.y)]
  }
  if ('l' in color) return [share(color.l * 255), share(color.l * 255), share(color.l * 255)]
  return [share(color.k), share(color.k), share(color.k)]
}

/** Modes that photos have no equal for, and what comes closest. */
const nearest: Partial<Record<PsdBlendMode, BlendMode>> = {
  'pass through': 'normal',
  dissolve: 'normal',
  'darker color': 'darken',
  'lighter color': 'lighten',
  'linear dodge': 'screen',
}

export function blendModeOf(mode: PsdBlendMode = 'normal'): { blendMode: BlendMode; isExact: boolean } {
  const name = mode.replace(' ', '-')
  const own = [...canvasModes, ...computedModes].find((known) => known === name)
  // Pass through counts as exact although it becomes normal, so it is not reported as a loss.
  return { blendMode: own ?? nearest[mode] ?? 'normal', isExact: own !== undefined || mode === 'pass through' }
}

/**
 * Blends between the two stops around a place: opacity 1 at 0 and 0 at 0.5 give 0.5 at 0.25.
 * Beyond the outermost stops the nearest one holds, and without stops all is opaque.
 */
const opacityAt = ({ opacityStops }: EffectSolidGradient, at: number): number => {
  const after = opacityStops.find(({ location }) => location >= at) ?? opacityStops.at(-1)
  const before = opacityStops.findLast(({ location }) => location <= at) ?? after
  if (!before || !after) return 1
  const way = after.location - before.location
  return before.opacity + (after.opacity - before.opacity) * (way > 0 ? (at - before.location) / way : 0)
}

export function stopsOf(gradient: EffectSolidGradient, isReversed = false): ColorStop[] {
  const stops = gradient.colorStops.map(({ color, location }): ColorStop => {
    const [r, g, b] = colorOf(color)
    const a = opacityAt(gradient, location)
    return { offset: Math.min(1, Math.max(0, location)), r, g, b, ...(a < 1 && { a }) }
  })
  // Mirroring the offsets alone would leave them falling, so the list is turned round as well: 0
  // and 0.3 become 0.7 and 1.
  return isReversed ? stops.map((stop) => ({ ...stop, offset: 1 - stop.offset })).toReversed() : stops
}
