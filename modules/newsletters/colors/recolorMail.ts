/*
 * Recolours an open mail in the builder: it counts the colours in use, has buildRecolorMap pair
 * them with a palette, and writes the result back to style rules, part styles and bgcolor
 * attributes. A last pass looks at the drawn elements and changes letters whose contrast with
 * their ground is too low. Counting has to come before writing, since the map is keyed by the old
 * colours.
 */
import type { Component, Editor } from 'grapesjs'
import { hexToHslTriplet } from '~/packages/core/brand/brandTheme'
import {
  buildRecolorMap,
  colorsIn,
  readableText,
  type RecolorMap,
  replaceColors,
  toHexColor,
  type UsedColor,
  contextOf,
} from './palettes'

type Style = Record<string, string>

/**
 * Parents come before their children, so a letter colour corrected on a parent is set before its
 * children are measured.
 */
const partsOf = (part: Component): Component[] => [part, ...part.components().models.flatMap(partsOf)]

/** The colours of a mail by their use, the most frequent first. */
export function usedColors(builder: Editor): UsedColor[] {
  const used = new Map<string, UsedColor>()
  const note = (style: Style) => {
    for (const [property, value] of Object.entries(style))
      for (const hex of colorsIn(String(value))) {
        const context = contextOf(property, hex)
        // The key joins use and colour, so white letters and a white ground are counted apart.
        const known = used.get(`${context} ${hex}`) ?? { hex, context, count: 0 }
        used.set(`${context} ${hex}`, { ...known, count: known.count + 1 })
      }
  }
  const page = builder.getWrapper()
  for (const part of page ? partsOf(page) : []) {
    note(part.getStyle() as Style)
    const { bgcolor } = part.getAttributes()
    if (typeof bgcolor === 'string') note({ bgcolor })
  }
  for (const rule of builder.Css.getRules()) note(rule.getStyle() as Style)
  // The order matters: assignPaletteColors serves colours in turn, so the most frequent one of a
  // use gets first pick of the palette.
  return [...used.values()].toSorted((one, other) => other.count - one.count)
}

/** A style in the new colours; nothing where it stays the same. */
function recolored(style: Style, map: RecolorMap): Style | undefined {
  // It takes over unchanged properties as well, because setStyle replaces the whole style.
  const next: Style = {}
  for (const [property, value] of Object.entries(style)) {
    const [first] = colorsIn(String(value))
    next[property] = first ? replaceColors(String(value), map[contextOf(property, first)]) : value
    // Some templates hold the same colour once more, by its parts.
    const color = toHexColor(next[property])
    if (property.startsWith('--') && color && next[property] !== value && style[`${property}-hsl`])
      next[`${property}-hsl`] = hexToHslTriplet(color)
  }
  return Object.keys(style).some((property) => next[property] !== style[property]) ? next : undefined
}

/**
 * Looks at direct text, so a cell that merely wraps a paragraph is passed over and the paragraph
 * is measured itself.
 */
const hasWords = (element: Element) =>
  [...element.childNodes].some((node) => node.nodeType === Node.TEXT_NODE && node.textContent?.trim())

/** The colour on which an element stands. */
function groundOf(element: Element): string {
  for (let one: Element | null = element; one; one = one.parentElement) {
    // A transparent background gives no hex colour, so the search climbs to the parent, and ends
    // at white if no ancestor has one.
    const color = toHexColor(one.ownerDocument.defaultView?.getComputedStyle(one).backgroundColor ?? '')
    if (color) return color
  }
  return '#ffffff'
}

/** Gives a mail the colours of a palette, as one step. Whatever is written in it can be read afterwards. */
export function recolorMail(builder: Editor, palette: string[], seed: number): void {
  const page = builder.getWrapper()
  if (!page) return
  const map = buildRecolorMap(usedColors(builder), palette, seed)
  for (const rule of builder.Css.getRules()) {
    const next = recolored(rule.getStyle() as Style, map)
    if (next) rule.setStyle(next)
  }
  const parts = partsOf(page)
  for (const part of parts) {
    const next = recolored(part.getStyle() as Style, map)
    if (next) part.setStyle(next)
    const { bgcolor } = part.getAttributes()
    const ground = typeof bgcolor === 'string' && recolored({ bgcolor }, map)
    if (ground) part.addAttributes(ground)
  }
  // Computed colours are read here, so the rules and parts must have their new colours first.
  for (const part of parts) {
    const element = part.getEl()
    if (!element || part.is('textnode') || !hasWords(element)) continue
    const color = toHexColor(element.ownerDocument.defaultView?.getComputedStyle(element).color ?? '')
    const readable = color && readableText(color, groundOf(element))
    // Unlike setStyle, addStyle leaves the other properties of the part in place.
    if (readable && readable !== color) part.addStyle({ color: readable })
  }
}
