/*
 * Looks up the colours and gradients of a layout by reference and turns them into what the screen
 * can show. One map of elements, built once when the layout is read, serves both lookups. A
 * reference leads to its element, through the base colour if it is a tint, and its numbers become
 * RGB whatever their colour space. Plain colours leave as hex text, while gradient stops keep
 * their RGB values.
 */
import { allWithin, numberOf } from '~/modules/exchange/services/slides/officePackage'
import type { GradientStop } from '~/shared/drawing/page/gradient'
import { cmykToRgb } from '~/shared/drawing/vectors/colors/colorProfiles'
import { colorValueToHex } from '~/shared/drawing/vectors/colors/colorText'
import type { RgbColor } from '~/shared/drawing/vectors/colors/colorValue'

export type Gradient = { type: 'linear' | 'radial'; stops: GradientStop[] }

export type Swatches = {
  /** As the screen shows it; nothing for "None". */
  color: (reference: string | null | undefined, tint?: number) => string | undefined
  gradient: (reference: string | null | undefined) => Gradient | undefined
}

const black: RgbColor = { type: 'rgb', r: 0, g: 0, b: 0 }

/**
 * A missing ColorValue counts as zeros, and so does each missing channel. Any Space other than RGB
 * or LAB is read as CMYK, whose percentages are divided by 100 for the conversion.
 */
function colorOf(element: Element): RgbColor {
  const values = (element.getAttribute('ColorValue') ?? '').split(/\s+/).map(Number)
  const [first = 0, second = 0, third = 0, fourth = 0] = values
  const space = element.getAttribute('Space')
  if (space === 'RGB') return { type: 'rgb', r: first, g: second, b: third }
  if (space === 'LAB') return labToRgb(first, second, third)
  return cmykToRgb({ c: first / 100, m: second / 100, y: third / 100, k: fourth / 100 })
}

/**
 * Goes from LAB through XYZ to gamma-encoded RGB. With a and b at 0 and a lightness of 50, y is
 * about 0.569, its cube about 0.184, and each channel comes out as 119.
 */
function labToRgb(lightness: number, a: number, b: number): RgbColor {
  const y = (lightness + 16) / 116
  const back = (value: number) => (value ** 3 > 0.008856 ? value ** 3 : (value - 16 / 116) / 7.787)
  const [X, Y, Z] = [0.95047 * back(y + a / 500), back(y), 1.08883 * back(y - b / 200)]
  const byte = (light: number) => {
    const bent = light > 0.0031308 ? 1.055 * light ** (1 / 2.4) - 0.055 : 12.92 * light
    // LAB also describes colours that RGB cannot show, so the result is clamped before it is
    // scaled to 0 to 255.
    return Math.round(Math.min(1, Math.max(0, bent)) * 255)
  }
  return {
    type: 'rgb',
    r: byte(3.2406 * X - 1.5372 * Y - 0.4986 * Z),
    g: byte(-0.9689 * X + 1.8758 * Y + 0.0415 * Z),
    b: byte(0.0557 * X - 0.204 * Y + 1.057 * Z),
  }
}

/** So much of a colour on white paper. */
function tinted({ r, g, b }: RgbColor, percent: number): RgbColor {
  // At 40 percent a channel of 55 becomes 255 - 200 * 0.4 = 175. 100 changes nothing, and 0 gives
  // white.
  const part = (light: number) => Math.round(255 - ((255 - light) * percent) / 100)
  return { type: 'rgb', r: part(r), g: part(g), b: part(b) }
}

/** The colours and gradients of a layout, by the names under which everything in it refers to them. */
export function readSwatches(root: Element | undefined): Swatches {
  const known = new Map(
    ['Color', 'Tint', 'Gradient'].flatMap((name) =>
      allWithin(root, name).map((element): [string, Element] => [element.getAttribute('Self') ?? '', element]),
    ),
  )
  function rgbOf(reference: string, depth = 0): RgbColor | undefined {
    // These two are answered before the map is asked, so a definition in the layout does not
    // change them.
    if (reference === 'Color/Black' || reference === 'Color/Registration') return black
    const element = known.get(reference)
    // A tint may be based on another tint. The limit on depth ends the search when tints refer to
    // each other in a circle.
    if (!element || depth > 5) return undefined
    if (element.localName !== 'Tint') return colorOf(element)
    const base = rgbOf(element.getAttribute('BaseColor') ?? '', depth + 1)
    return base && tinted(base, numberOf(element, 'TintValue') ?? 100)
  }
  return {
    color(reference, tint = -1) {
      // Gradients lie in the same map and would be misread as CMYK colours by rgbOf, so they are
      // kept out by their prefix.
      const found = reference && !reference.startsWith('Gradient/') ? rgbOf(reference) : undefined
      // The default of -1 means no tint. A tint given here is applied on top of the one a Tint
      // swatch already has.
      return colorValueToHex(found && tint >= 0 && tint < 100 ? tinted(found, tint) : found)
    },
    gradient(reference) {
      const element = reference?.startsWith('Gradient/') ? known.get(reference) : undefined
      const stops = allWithin(element, 'GradientStop').map((stop): GradientStop => {
        // A stop whose colour is not found turns white instead of being dropped, so the number of
        // stops and their offsets stay as they were.
        const color = rgbOf(stop.getAttribute('StopColor') ?? '') ?? { type: 'rgb', r: 255, g: 255, b: 255 }
        return { offset: (numberOf(stop, 'Location') ?? 0) / 100, color }
      })
      if (!element || stops.length < 2) return undefined
      return { type: element.getAttribute('Type') === 'Radial' ? 'radial' : 'linear', stops }
    },
  }
}
