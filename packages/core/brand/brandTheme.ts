import { readColor } from '~/packages/core/brand/readColor'

export type BrandTheme = {
  /** Moves the brand's colours so far that they can be seen on the ground. */
  auto_accessibility?: boolean
  colors?: {
    primary?: string
    primaryDark?: string
    accent?: string
    accentDark?: string
    background?: string
    foreground?: string
  }
  fonts?: { heading?: string; body?: string }
  logo?: { light?: string }
}

type Hsl = { hue: number; saturation: number; lightness: number }

/** A colour of six digits; undefined for what is none. */
const colorIn = (text: string | undefined) => readColor(text ?? '')?.slice(0, 7)

const partsOf = (color: string) => [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16) / 255)

/** Of parts between 0 and 1; degrees and percents. */
export function hslOfParts(red: number, green: number, blue: number): Hsl {
  const [most, least] = [Math.max(red, green, blue), Math.min(red, green, blue)]
  const [range, sum] = [most - least, most + least]
  if (range === 0) return { hue: 0, saturation: 0, lightness: sum * 50 }
  const sixth =
    most === red ? (green - blue) / range : most === green ? (blue - red) / range + 2 : (red - green) / range + 4
  return { hue: (sixth * 60 + 360) % 360, saturation: (100 * range) / (1 - Math.abs(sum - 1)), lightness: sum * 50 }
}

export function hslOf(color: string): Hsl {
  const [red = 0, green = 0, blue = 0] = partsOf(color)
  return hslOfParts(red, green, blue)
}

/** As the variables of the interface hold colours. */
export function hexToHslTriplet(color: string): string {
  const { hue, saturation, lightness } = hslOf(color)
  return `${Math.round(hue)} ${Math.round(saturation)}% ${Math.round(lightness)}%`
}

/** The same for a colour that comes from elsewhere: null unless it is written with six digits. */
export function strictHslTriplet(text: string | null | undefined): string | null {
  const digits = text?.trim().replace(/^#\s*/, '') ?? ''
  return /^[\da-f]{6}$/i.test(digits) ? hexToHslTriplet(`#${digits}`) : null
}

const fraction = (percent: number) => Math.min(100, Math.max(0, percent)) / 100

export function hslToHex(hue: number, saturation: number, lightness: number): string {
  const light = fraction(lightness)
  const reach = fraction(saturation) * Math.min(light, 1 - light)
  const part = (shift: number) => {
    const place = (((shift + hue / 30) % 12) + 12) % 12
    const value = light - reach * Math.max(-1, Math.min(place - 3, 9 - place, 1))
    return Math.round(value * 255)
      .toString(16)
      .padStart(2, '0')
  }
  return `#${part(0)}${part(8)}${part(4)}`
}

function luminanceOf(color: string): number {
  const [red = 0, green = 0, blue = 0] = partsOf(color).map((part) =>
    part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4,
  )
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** From 1 for the same colour to 21 for black on white. */
export function contrastOf(one: string, other: string): number {
  const [darker = 0, lighter = 0] = [luminanceOf(one), luminanceOf(other)].toSorted((a, b) => a - b)
  return (lighter + 0.05) / (darker + 0.05)
}

/** What a contrast is good for, by the common rules for what can be read. */
export const gradeContrast = (ratio: number): 'AAA' | 'AA' | 'AA Large' | 'Fail' =>
  ratio >= 7 ? 'AAA' : ratio >= 4.5 ? 'AA' : ratio >= 3 ? 'AA Large' : 'Fail'

const [step, mostSteps] = [2, 60]

/** The same hue, lighter or darker until it stands out from the ground, or as far as that goes. */
export function ensureContrast(wanted: string, ground: string, target = 4.5): string {
  const [color, background] = [colorIn(wanted), colorIn(ground)]
  if (!color || !background) return color ?? wanted
  const { hue, saturation, lightness } = hslOf(color)
  const direction = luminanceOf(background) < 0.5 ? step : -step
  let best = color
  for (let steps = 1; steps <= mostSteps && contrastOf(best, background) < target; steps++) {
    const next = lightness + direction * steps
    if (next < 0 || next > 100) break
    const candidate = hslToHex(hue, saturation, next)
    if (contrastOf(candidate, background) > contrastOf(best, background)) best = candidate
  }
  return best
}

const textColors = ['#ffffff', '#121a2b', '#000000']
/** White where it can be read; black can be where nothing else is. */
export const readableOn = (color: string): string =>
  textColors.find((text) => contrastOf(color, text) >= 4.5) ?? '#000000'
/** Cards, on which most of what is coloured stands. */
const grounds = { light: '#ffffff', dark: '#14171f' }

type Variables = Record<string, string>

function colorVariables(names: string[], textNames: string[], brandName: string, color: string): Variables {
  // As it is shown: whole degrees and percents can make it lighter than it was written.
  const { hue, saturation, lightness } = hslOf(color)
  const text = hexToHslTriplet(readableOn(hslToHex(Math.round(hue), Math.round(saturation), Math.round(lightness))))
  return {
    ...Object.fromEntries(names.map((name) => [name, hexToHslTriplet(color)])),
    ...Object.fromEntries(textNames.map((name) => [name, text])),
    [brandName]: color,
  }
}

/** The variables of the interface for the look of a brand. What the theme lacks keeps its own. */
export function brandThemeVariables(theme: BrandTheme, isDark = false): Variables {
  const { colors = {}, fonts, logo, auto_accessibility: isCorrected } = theme
  const seen = (own: string | undefined, ownInDark: string | undefined) => {
    const color = (isDark && colorIn(ownInDark)) || colorIn(own)
    return color && isCorrected === true ? ensureContrast(color, isDark ? grounds.dark : grounds.light) : color
  }
  const primary = seen(colors.primary, colors.primaryDark)
  const accent = seen(colors.accent, colors.accentDark)
  const [background, foreground] = [colorIn(colors.background), colorIn(colors.foreground)]
  const primaryNames = ['--primary', '--ring', '--sidebar-primary', '--sidebar-ring', '--chart-1']
  const textOnPrimary = ['--primary-foreground', '--sidebar-primary-foreground']
  return {
    ...(primary && colorVariables(primaryNames, textOnPrimary, '--brand-primary', primary)),
    ...(accent && colorVariables(['--accent', '--chart-2'], ['--accent-foreground'], '--brand-accent', accent)),
    ...(background && { '--background': hexToHslTriplet(background) }),
    ...(foreground && { '--foreground': hexToHslTriplet(foreground) }),
    ...(fonts?.heading && { '--font-heading': fonts.heading }),
    ...(fonts?.body && { '--font-sans': fonts.body }),
    ...(logo?.light && { '--brand-logo': `url(${logo.light})` }),
  }
}
