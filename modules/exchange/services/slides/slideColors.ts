/*
 * Turns the colour elements of a presentation into CSS colours and gradients. The theme becomes
 * one table from names to six hex digits; a colour is looked up there or taken from its own
 * element, then changed by what is nested in it. Fills and gradient stops all go through that one
 * path. An undefined result means that nothing was said, so a caller can ask elsewhere, while
 * 'transparent' is an explicit answer.
 */
import { childAt, childrenOf, numberOf } from './officePackage'

/** The colours and fonts that a presentation names by their roles. */
export type SlideTheme = {
  colors: Record<string, string>
  headingFont?: string
  textFont?: string
  /** How the design names the typefaces that the file brings along, by their names there in small letters. */
  ownFonts?: Map<string, string>
}

/**
 * Used for a role that the master's clrMap leaves out: tx1 then takes the colour of dk1.
 */
const roles: Record<string, string> = { bg1: 'lt1', tx1: 'dk1', bg2: 'lt2', tx2: 'dk2' }
const named: Record<string, string> = {
  black: '000000',
  white: 'ffffff',
  red: 'ff0000',
  blue: '0000ff',
  gray: '808080',
}

/**
 * The scheme's own colours must go into the table before the roles, which are looked up in that
 * same table. A clrMap with tx1="lt1" gives tx1 the hex of lt1. Without a scheme the four roles
 * are black.
 */
export function readTheme(theme: Element | undefined, master: Element | undefined): SlideTheme {
  const elements = childAt(theme, 'themeElements')
  const colors: Record<string, string> = {}
  for (const color of childAt(elements, 'clrScheme')?.children ?? []) {
    const value = color.children[0]
    // A system colour has a name in val, such as windowText, and its hex only in lastClr, so
    // lastClr is asked first.
    colors[color.localName] = value?.getAttribute('lastClr') ?? value?.getAttribute('val') ?? '000000'
  }
  const map = childAt(master, 'clrMap')
  for (const [role, usual] of Object.entries(roles)) {
    colors[role] = colors[map?.getAttribute(role) ?? usual] ?? '000000'
  }
  // An empty typeface becomes undefined here, since ?? further on would keep an empty string.
  const fontOf = (kind: string) => childAt(elements, 'fontScheme', kind, 'latin')?.getAttribute('typeface') || undefined
  return { colors, headingFont: fontOf('majorFont'), textFont: fontOf('minorFont') }
}

type Channels = [number, number, number]

const channelsOf = (hex: string): Channels => {
  // Text that is no hex number gives NaN, which becomes 0 and so black.
  const value = Number.parseInt(hex, 16) || 0
  return [(value >> 16) & 255, (value >> 8) & 255, value & 255]
}

/** Lightness between 0 and 1 becomes another one; the tone stays. */
function withLightness(channels: Channels, change: (lightness: number) => number): Channels {
  // Pure red has lightness 0.5. Halved to 0.25, its strength is 0.5, and [255, 0, 0] becomes [128,
  // 0, 0].
  const [most, least] = [Math.max(...channels) / 255, Math.min(...channels) / 255]
  const before = (most + least) / 2
  const after = Math.min(1, Math.max(0, change(before)))
  // Black and white have no tone and would divide by zero, so they turn into plain greys.
  const strength = before === 0 || before === 1 ? 0 : (1 - Math.abs(2 * after - 1)) / (1 - Math.abs(2 * before - 1))
  return channels.map((value) => Math.round((after + (value / 255 - before) * strength) * 255)) as Channels
}

/**
 * The share is what remains of the colour: 0.4 towards 255 takes a channel from 0 to 153.
 */
const towards = (channels: Channels, end: number, share: number) =>
  channels.map((value) => Math.round(value * share + end * (1 - share))) as Channels

/** The colour within a fill, a line or a stop. */
export function readColor(holder: Element | undefined, { colors }: SlideTheme): string | undefined {
  const color = Array.from(holder?.children ?? []).find(({ localName }) => localName.endsWith('Clr'))
  if (!color) return undefined
  const value = color.getAttribute('val') ?? ''
  const hex = { srgbClr: value, sysClr: color.getAttribute('lastClr') ?? '000000', prstClr: named[value] ?? '000000' }
  // A schemeClr is not among the keys of hex, so its value is looked up in the theme.
  let channels = channelsOf(hex[color.localName as keyof typeof hex] ?? colors[value] ?? '000000')
  const shareOf = (name: string) => {
    const share = numberOf(childrenOf(color, name)[0], 'val')
    return share === undefined ? undefined : share / 100_000
  }
  const [factor, offset, tint, shade] = ['lumMod', 'lumOff', 'tint', 'shade'].map(shareOf)
  // Both are applied in one step, the factor before the offset: black with an offset of 0.25
  // becomes #404040.
  if (factor !== undefined || offset !== undefined) {
    channels = withLightness(channels, (lightness) => lightness * (factor ?? 1) + (offset ?? 0))
  }
  if (tint !== undefined) channels = towards(channels, 255, tint)
  if (shade !== undefined) channels = towards(channels, 0, shade)
  const opacity = shareOf('alpha') ?? 1
  if (opacity < 1) return `rgba(${channels.join(', ')}, ${opacity})`
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`
}

/** A colour, or a gradient as CSS writes it; nothing where the fill is not said here. */
export function readFill(holder: Element | undefined, theme: SlideTheme): string | undefined {
  if (childAt(holder, 'noFill')) return 'transparent'
  const gradient = childAt(holder, 'gradFill')
  if (!gradient) return readColor(childAt(holder, 'solidFill'), theme)
  const stops = childrenOf(childAt(gradient, 'gsLst'), 'gs')
    .map((stop) => ({ at: (numberOf(stop, 'pos') ?? 0) / 1000, color: readColor(stop, theme) }))
    .toSorted((first, second) => first.at - second.at)
    .map(({ at, color }) => `${color} ${at}%`)
  // Their angle counts from rightwards, that of CSS from upwards.
  const angle = (numberOf(childAt(gradient, 'lin'), 'ang') ?? 0) / 60_000 + 90
  // Only the linear form uses the angle.
  return childAt(gradient, 'path')
    ? `radial-gradient(${stops.join(', ')})`
    : `linear-gradient(${angle}deg, ${stops.join(', ')})`
}
