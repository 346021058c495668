import { cssGradientInk, plainInk } from '~/modules/exchange/services/drawn/inks'
import type { Plain } from '~/modules/exchange/services/drawn/surface'
import { lookOf } from '~/modules/exchange/services/pdf/measureWords'
import type { TextLook } from '~/modules/exchange/services/pdf/painted'

export type TextPiece = {
  text: string
  look: TextLook
  ink: Plain
  ground?: Plain
  outline?: Plain & { width: number }
  /** A shadow of the letters; what presentations have is a glow. */
  glow?: Plain & { reach: number }
  /** Between its letters, in pixels. */
  spacing: number
  isUnderlined: boolean
  isStruck: boolean
  raised?: 'super' | 'sub'
  link?: string
  /** Where the browser has begun a new line in it, for want of room. */
  breaks?: number[]
}

export type Paragraph = {
  pieces: TextPiece[]
  align: 'left' | 'center' | 'right' | 'justify'
  /** The sign or the number before it, in a list; its words begin so far behind it. */
  marker?: { text: string; room: number; level: number }
  /** Pixels of each of its lines, and above the first one. */
  lineHeight: number
  before: number
  /** Of what stands in it, also where that is nothing. */
  look: TextLook
}

const cased: Record<string, ((text: string) => string) | undefined> = {
  uppercase: (text) => text.toLocaleUpperCase(),
  lowercase: (text) => text.toLocaleLowerCase(),
  capitalize: (text) => text.replaceAll(/(^|\s)(\p{L})/gu, (_, gap, letter) => gap + letter.toLocaleUpperCase()),
}

const alignOf = ({ textAlign, direction }: CSSStyleDeclaration): Paragraph['align'] => {
  if (textAlign === 'center' || textAlign === 'justify') return textAlign
  const isRight = textAlign === 'right' || textAlign === (direction === 'rtl' ? 'start' : 'end')
  return isRight ? 'right' : 'left'
}

/** What holds for all words in an element, such as a line under them. */
function holdersOf(holder: Element, root: Element): Element[] {
  const found: Element[] = []
  for (let at: Element | null = holder; at; at = at === root ? null : at.parentElement) found.push(at)
  return found
}

function inkOf(style: CSSStyleDeclaration, around: CSSStyleDeclaration[]): Plain {
  const own = plainInk(style.webkitTextFillColor || style.color)
  if (own.cover > 0) return own
  // Colours that show through the letters: the first one stands for all.
  const ground = around.find(({ backgroundClip }) => backgroundClip === 'text')
  const gradient = ground && cssGradientInk(ground.backgroundImage, { x: 0, y: 0, width: 100, height: 100 })
  return gradient?.stops[0] ?? own
}

function pieceOf(text: string, holder: Element, root: Element): TextPiece {
  const around = holdersOf(holder, root)
  const styles = around.map((one) => getComputedStyle(one))
  const style = getComputedStyle(holder)
  const has = (line: string) => styles.some(({ textDecorationLine }) => textDecorationLine.includes(line))
  const width = Number.parseFloat(style.webkitTextStrokeWidth) || 0
  const ground = styles
    .filter(({ backgroundClip }, at) => backgroundClip !== 'text' && around[at] !== root)
    .map(({ backgroundColor }) => plainInk(backgroundColor))
    .find(({ cover }) => cover > 0)
  const raised = around.find((one) => one.matches('sup, sub, [style*="vertical-align: su"]'))
  const [, color, , , blur] = /^(.*?\)) (-?[\d.]+)px (-?[\d.]+)px ([\d.]+)px/.exec(style.textShadow) ?? []
  return {
    text: cased[style.textTransform]?.(text) ?? text,
    // Whoever draws raised letters makes them smaller, too.
    look: lookOf(raised?.parentElement ? getComputedStyle(raised.parentElement) : style),
    ink: inkOf(style, styles),
    ...(ground && { ground }),
    ...(width > 0 && { outline: { ...plainInk(style.webkitTextStrokeColor), width } }),
    spacing: Number.parseFloat(style.letterSpacing) || 0,
    isUnderlined: has('underline'),
    isStruck: has('line-through'),
    ...(color && { glow: { ...plainInk(color), reach: Number(blur) || 1 } }),
    ...(raised && { raised: raised.matches('sup, [style*="super"]') ? ('super' as const) : ('sub' as const) }),
    link: around.find((one) => one instanceof HTMLAnchorElement)?.getAttribute('href') ?? undefined,
  }
}

/** Finds where lines begin that nobody ended. It is asked for one text after the other, as they stand. */
function createBreakFinder() {
  const range = document.createRange()
  let bottom: number | undefined
  return {
    /** What stands next is a paragraph of its own. */
    restart: () => (bottom = undefined),
    breaksIn(node: Text, start: number, end: number): number[] {
      return Array.from(node.data.slice(start, end).matchAll(/\S+/g)).flatMap(({ 0: word, index }) => {
        range.setStart(node, start + index)
        range.setEnd(node, start + index + word.length)
        const rect = range.getBoundingClientRect()
        const isNew = bottom !== undefined && rect.top + rect.height / 2 > bottom
        bottom = isNew || bottom === undefined ? rect.bottom : Math.max(bottom, rect.bottom)
        return isNew ? index : []
      })
    },
  }
}

function markerOf(element: HTMLElement): Paragraph['marker'] {
  const { left, right, width } = element.getBoundingClientRect()
  const words = element.nextElementSibling?.getBoundingClientRect()
  const { direction, marginInlineStart } = getComputedStyle(element)
  const room = Math.max(1, !words ? width : direction === 'rtl' ? right - words.right : words.left - left)
  const indent = Number.parseFloat(marginInlineStart) || 0
  return { text: element.textContent.trim(), room, level: Math.min(8, Math.round(indent / room)) }
}

/** A text as the browser has laid it out, paragraph by paragraph. */
export function readParagraphs(root: HTMLElement): Paragraph[] {
  const paragraphs: Paragraph[] = []
  const lines = createBreakFinder()
  let open: Paragraph | undefined

  function start(block: Element): Paragraph {
    const style = getComputedStyle(block)
    const look = lookOf(style)
    const lineHeight = Number.parseFloat(style.lineHeight) || look.size * 1.2
    const before = block === root ? 0 : Number.parseFloat(style.marginTop) || 0
    return { pieces: [], align: alignOf(style), lineHeight, before, look }
  }
  function end(block: Element, isKept = false): void {
    if (open?.pieces.length || isKept) paragraphs.push(open ?? start(block))
    open = undefined
    lines.restart()
  }
  function addText(node: Text, holder: Element, block: Element): void {
    const isKept = getComputedStyle(holder).whiteSpace.startsWith('pre')
    const parts = isKept ? node.data.split('\n') : [node.data.replaceAll(/\s+/g, ' ')]
    let from = 0
    for (const [at, line] of parts.entries()) {
      if (at > 0) end(block, true)
      const begin = from
      from += line.length + 1
      if (line.replaceAll('\u200b', '') === '' || (!isKept && !line.trim() && !open?.pieces.length)) continue
      open ??= start(block)
      const piece = pieceOf(line.replaceAll('\u200b', ''), holder, root)
      // What is written in other signs than it is shown has other places.
      const breaks = isKept && piece.text.length === line.length ? lines.breaksIn(node, begin, begin + line.length) : []
      open.pieces.push(breaks.length > 0 ? { ...piece, breaks } : piece)
    }
  }
  function read(element: Element, block: Element): void {
    for (const child of element.childNodes) {
      if (child instanceof Text) addText(child, element, block)
      if (!(child instanceof HTMLElement)) continue
      const { display } = getComputedStyle(child)
      if (display === 'none' || child.matches('.sr-only')) continue
      if (child.matches('[data-list-marker]')) {
        open ??= start(block)
        open.marker = markerOf(child)
      } else if (child instanceof HTMLBRElement) {
        // The last one of a line only ends it.
        if (child.nextSibling || !open?.pieces.length) end(block, true)
      } else if (display.startsWith('inline')) read(child, block)
      else {
        if (open?.pieces.length) end(block)
        const count = paragraphs.length
        read(child, child)
        const isEmpty = paragraphs.length === count && !open?.pieces.length
        end(child, isEmpty && child.getBoundingClientRect().height > 0)
      }
    }
  }
  read(root, root)
  end(root)
  return paragraphs
}
