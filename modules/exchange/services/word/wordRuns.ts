/*
 * Works out how a run of Word text looks and gives it as HTML to put before and after the words.
 * Properties are looked up through a list of places, from the run itself out to the defaults of
 * the document, and what is found becomes tags, one span for size, font and colour, and a mark for
 * the ground. Links and text with the house look leave parts of that list out.
 */
import { childAt } from '~/modules/exchange/services/slides/officePackage'
import { nearestFamilies } from '~/packages/core/documents/fontNames'
import { attributes, colorOf, countOf, firstOf, isSet, valueOf, type WordStyles } from './wordMarkup'

const highlights: Record<string, string> = {
  yellow: '#ffff00',
  green: '#00ff00',
  cyan: '#00ffff',
  magenta: '#ff00ff',
  blue: '#0000ff',
  red: '#ff0000',
  darkBlue: '#000080',
  darkCyan: '#008080',
  darkGreen: '#008000',
  darkMagenta: '#800080',
  darkRed: '#800000',
  darkYellow: '#808000',
  darkGray: '#808080',
  lightGray: '#c0c0c0',
  black: '#000000',
}

/** Fonts that word processors take where nobody chose one: there the house has its own. */
const unchosenFonts = /^(calibri|aptos|cambria|carlito)/i
/**
 * In points, while the file counts half points: sz 22 is 11 and writes no font-size, sz 28 writes
 * 14pt.
 */
const usualSize = 11

/** How text looks that is set off from the paragraph around it, as an opening and a closing tag. */
export type RunLook = { open: string; close: string; isHidden: boolean }

type Surroundings = {
  styles: WordStyles
  paragraphStyle: string | undefined
  isHeading: boolean
  /** Headings, notes and the like look as everywhere here; only what somebody set on their words stays. */
  hasHouseLook: boolean
  isLink: boolean
}

export function lookOfRun(properties: Element | undefined, surroundings: Surroundings): RunLook {
  const { styles, paragraphStyle, isHeading, hasHouseLook, isLink } = surroundings
  const named = isLink ? [] : styles.chain(valueOf(childAt(properties, 'rStyle')), 'character')
  const around = hasHouseLook ? [] : styles.chain(paragraphStyle, 'paragraph')
  // The order is the precedence: the run's own properties, its character style, the paragraph's
  // style, then the defaults. Moving one would let a style override what was set on the words.
  const from = [
    properties,
    ...[...named, ...around].map((style) => childAt(style, 'rPr')),
    ...(hasHouseLook ? [] : [styles.usual]),
  ]
  const has = (name: string) => isSet(firstOf(from, name))
  const tags: string[] = []
  if (has('b') && !isHeading) tags.push('strong')
  if (has('i')) tags.push('em')
  if (has('u') && !isLink) tags.push('u')
  if (has('strike') || has('dstrike')) tags.push('s')
  const place = valueOf(firstOf(from, 'vertAlign'))
  if (place === 'superscript') tags.push('sup')
  if (place === 'subscript') tags.push('sub')

  const size = countOf(firstOf(from, 'sz'))
  const fonts = firstOf(from, 'rFonts')
  const font = valueOf(fonts, 'asciiTheme') ? undefined : valueOf(fonts, 'ascii')
  const color = isLink ? undefined : colorOf(valueOf(firstOf(from, 'color')))
  // The value ends up in a double-quoted attribute with the font in single quotes. So a font name
  // with other signs than letters, digits, spaces, _ and - is left out, and double quotes among
  // the fallback families become single ones.
  const style = [
    size && size / 2 !== usualSize && `font-size: ${size / 2}pt`,
    font &&
      !unchosenFonts.test(font) &&
      /^[\p{L}\p{N} _-]+$/u.test(font) &&
      `font-family: '${font}', ${nearestFamilies(font).replaceAll('"', "'")}`,
    color && color !== '#000000' && `color: ${color}`,
  ]
    .filter(Boolean)
    .join('; ')
  // A highlight wins over shading; a highlight name missing from the table falls through to the
  // shading. White counts as no mark.
  const ground = highlights[valueOf(firstOf(from, 'highlight')) ?? ''] ?? colorOf(valueOf(firstOf(from, 'shd'), 'fill'))
  const isMarked = ground !== undefined && ground !== '#ffffff'
  return {
    open: [
      isMarked ? `<mark${attributes({ 'data-color': ground, style: `background-color: ${ground}` })}>` : '',
      style && `<span style="${style}">`,
      ...tags.map((tag) => `<${tag}>`),
    ].join(''),
    close: [...tags.toReversed().map((tag) => `</${tag}>`), style && '</span>', isMarked ? '</mark>' : ''].join(''),
    isHidden: has('vanish'),
  }
}
