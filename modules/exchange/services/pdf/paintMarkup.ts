import { sharesLines } from '~/modules/exchange/services/drawn/paintBox'
import { itemLabels } from '~/shared/writing/document/listLabels'
import { listGap } from '~/shared/writing/document/textStyles'
import { inSeenOrder } from '~/packages/core/pdf/inSeenOrder'
import { translations } from '~/packages/core/translations'
import { ascentOf, lookOf, measureWords, shownText, widthOf } from './measureWords'
import type { Painted, Turn } from './painted'
import { coverOf, onPaper, parsePdfColor, type PdfColor } from './pdfColors'

type Around = {
  isUnderlined: boolean
  isStruck: boolean
  link?: string
  turn?: Turn
  cover: number
  isBehind: boolean
}

const black = { r: 0, g: 0, b: 0 }
const colorFrom = (text: string, { cover }: Around): PdfColor =>
  onPaper(parsePdfColor(text) ?? black, coverOf(text) * cover)

/** How round a box is whose corners are all alike. */
const evenRadius = ({ borderRadius }: CSSStyleDeclaration) =>
  /^[\d.]+px$/.test(borderRadius) ? Number.parseFloat(borderRadius) : 0

const sides = ['Top', 'Right', 'Bottom', 'Left'] as const

/** What only helps to write, or is spoken in place of what is seen. */
const left = '[data-page-spacer], .katex-mathml, .doc-listing-hint, hr, li[data-checked] > label > span'

/**
 * Everything that an element shows, as the browser has laid it out. `origin` is the place on the screen from which it is
 * counted.
 */
export function* paintMarkup(root: HTMLElement, origin: { x: number; y: number }): Generator<number, Painted[]> {
  const painted: Painted[] = []
  const placeOf = ({ left: x, top: y, width, height }: DOMRect) => ({ x: x - origin.x, y: y - origin.y, width, height })

  function paintText(node: Text, style: CSSStyleDeclaration, around: Around): void {
    const look = lookOf(style)
    const ascent = ascentOf(look)
    const { isUnderlined, isStruck, link, turn } = around
    const color = colorFrom(style.color, around)
    const add = (text: string, rect: DOMRect, blank?: number) => {
      const place = placeOf(rect)
      const shown = shownText(text)
      if (!shown.trim() && !isUnderlined && !isStruck) return
      painted.push({
        kind: 'text',
        text: shown,
        ...place,
        blank: blank && blank * place.width,
        baseline: place.y + ascent,
        look,
        color,
        isUnderlined,
        isStruck,
        link,
        turn,
      })
    }
    measureWords(node, add)
  }

  /** A text that is drawn by the browser, as that of a field or before an item. */
  function addText(
    text: string,
    place: { x: number; baseline: number },
    style: CSSStyleDeclaration,
    around: Around,
  ): void {
    const look = lookOf(style)
    const { turn } = around
    const color = colorFrom(style.color, around)
    const own = { isUnderlined: false, isStruck: false, turn }
    painted.push({
      kind: 'text',
      text,
      ...place,
      y: place.baseline - look.size,
      width: 0,
      height: look.size,
      look,
      color,
      ...own,
    })
  }

  function paintBox(element: HTMLElement, style: CSSStyleDeclaration, around: Around): void {
    const ground = style.backgroundColor
    const lines = sides.filter((side) => {
      const kind = style[`border${side}Style`]
      return (
        kind !== 'none' &&
        kind !== 'hidden' &&
        Number.parseFloat(style[`border${side}Width`]) > 0 &&
        coverOf(style[`border${side}Color`]) > 0
      )
    })
    if (coverOf(ground) === 0 && lines.length === 0) return
    const { turn } = around
    for (const rect of element.getClientRects()) {
      const place = placeOf(rect)
      if (coverOf(ground) > 0) {
        const isClipped = style.backgroundClip === 'padding-box'
        const below = isClipped ? Number.parseFloat(style.borderBottomWidth) || 0 : 0
        // Edges are drawn straight, so what has some keeps plain corners.
        const radius = lines.length === 0 ? evenRadius(style) : 0
        const height = place.height - below
        painted.push({ kind: 'fill', ...place, height, radius, color: colorFrom(ground, around), turn })
      }
      for (const side of lines) {
        const thickness = Number.parseFloat(style[`border${side}Width`])
        const isLevel = side === 'Top' || side === 'Bottom'
        const half = sharesLines(style) ? 0 : thickness / 2
        painted.push({
          kind: 'line',
          x: side === 'Right' ? place.x + place.width - half : side === 'Left' ? place.x + half : place.x,
          y: side === 'Bottom' ? place.y + place.height - half : side === 'Top' ? place.y + half : place.y,
          width: isLevel ? place.width : 0,
          height: isLevel ? 0 : place.height,
          thickness,
          color: colorFrom(style[`border${side}Color`], around),
          dash: { dotted: [thickness, thickness * 2], dashed: [thickness * 3, thickness * 2] }[
            style[`border${side}Style`]
          ],
          turn,
        })
      }
    }
  }

  function paintField(field: HTMLInputElement, style: CSSStyleDeclaration, around: Around): void {
    const { x, y, width, height } = placeOf(field.getBoundingClientRect())
    const look = lookOf(style)
    const common = { color: colorFrom('#8a909c', around), thickness: 1 }
    if (field.type !== 'checkbox') {
      painted.push({ kind: 'line', x, y: y + height, width, height: 0, ...common })
      const text =
        field.type === 'date' && field.valueAsDate
          ? field.valueAsDate.toLocaleDateString(translations.language, { timeZone: 'UTC' })
          : field.value
      if (text) addText(text, { x: x + 2, baseline: y + height / 2 + look.size * 0.35 }, style, around)
      return
    }
    for (const offset of [0, 1]) {
      painted.push({ kind: 'line', x, y: y + offset * height, width, height: 0, ...common })
      painted.push({ kind: 'line', x: x + offset * width, y, width: 0, height, ...common })
    }
    if (!field.checked) return
    const scale = width / 16
    painted.push({
      kind: 'path',
      x,
      y,
      width,
      height,
      data: 'M3 8.5 L6.5 12 L13 4.5 L11.8 3.4 L6.5 9.6 L4.2 7.3 Z',
      scale,
      color: black,
    })
  }

  function* walk(element: HTMLElement | SVGElement, before: Around): Generator<number> {
    if (element.matches(left)) return
    const style = getComputedStyle(element)
    if (style.display === 'none' || style.visibility === 'hidden') return
    yield 0
    const decoration = style.textDecorationLine
    const around: Around = {
      ...before,
      isUnderlined: before.isUnderlined || decoration.includes('underline'),
      isStruck: before.isStruck || decoration.includes('line-through'),
      cover: before.cover * Number(style.opacity),
      isBehind: before.isBehind || (element instanceof HTMLElement && element.dataset.wrap === 'behind'),
    }
    if (element instanceof SVGElement) {
      const path = element.querySelector('path')
      const [, , wide = 1, high = 1] = (element.getAttribute('viewBox') ?? '').split(/\s+/).map(Number)
      const place = placeOf(element.getBoundingClientRect())
      const scale = Math.max(place.height / high, Number.isFinite(wide) ? 0 : 1)
      const room = element.parentElement ? placeOf(element.parentElement.getBoundingClientRect()) : place
      if (path)
        painted.push({
          kind: 'path',
          ...place,
          width: room.width,
          data: path.getAttribute('d') ?? '',
          scale,
          color: colorFrom(style.color, around),
        })
      return
    }
    if (element instanceof HTMLAnchorElement) around.link = element.href
    // A line of the contents leads to its page.
    if (element.matches('.doc-listing-entry[data-page]')) around.link = `#${element.dataset.page}`
    const { turned } = element.dataset
    if (turned) {
      const { x, y, width, height } = placeOf(element.getBoundingClientRect())
      around.turn = { degrees: Number(turned), x: x + width / 2, y: y + height / 2 }
    }
    if (element instanceof HTMLInputElement) return paintField(element, style, around)
    paintBox(element, style, around)
    if (element instanceof HTMLImageElement) {
      const place = placeOf(element.getBoundingClientRect())
      const { turn, isBehind } = around
      painted.push({ kind: 'picture', ...place, address: element.getAttribute('src') ?? '', turn, isBehind })
      return
    }
    const start = painted.length
    for (const child of Array.from(element.childNodes)) {
      if (child instanceof Text) paintText(child, style, around)
      else if (child instanceof HTMLElement || child instanceof SVGElement) yield* walk(child, around)
    }
    const label = element.localName === 'li' && labelOf(element)
    const line = element.querySelector<HTMLElement>(':scope > p') ?? element
    const first = label && painted.slice(start).find((one) => one.kind === 'text')
    if (label && first) {
      const own = getComputedStyle(element)
      const gap = Number.parseFloat(own.getPropertyValue('--list-gap')) || listGap
      // Words without a paragraph around them begin within the edge of their item.
      const inset = line === element ? Number.parseFloat(own.paddingInlineStart) || 0 : 0
      const { x, width } = placeOf(line.getBoundingClientRect())
      const style = getComputedStyle(line)
      const toText = inset - gap + 4
      if (own.direction === 'rtl') {
        const seen = inSeenOrder(`\u200f${label}`, true).join('')
        const start = x + width - toText - widthOf(seen, lookOf(style))
        addText(seen, { x: start, baseline: first.baseline }, style, around)
      } else addText(label, { x: x + toText, baseline: first.baseline }, style, around)
    }
  }
  yield* walk(root, { isUnderlined: false, isStruck: false, cover: 1, isBehind: false })
  return painted
}

const labelsOf = new WeakMap<HTMLElement, Map<HTMLElement, string>>()

function labelOf(item: HTMLElement): string | undefined {
  const list = item.parentElement
  if (!list || list.dataset.type === 'taskList') return undefined
  const labels = labelsOf.get(list) ?? itemLabels(list)
  labelsOf.set(list, labels)
  return labels.get(item)
}
