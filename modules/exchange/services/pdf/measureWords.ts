import type { Axes } from './fontFiles'
import type { TextLook } from './painted'

let measure: CanvasRenderingContext2D | null | undefined
type Measures = { ascent: number; line: number }
const known = new Map<string, Measures>()

/** For letters of one pixel. */
function measuresOf({ family, weight, isItalic }: TextLook): Measures {
  const font = `${isItalic ? 'italic ' : ''}${weight} 100px ${family}`
  const found = known.get(font)
  if (found) return found
  measure ??= document.createElement('canvas').getContext('2d')
  if (measure) measure.font = font
  const { fontBoundingBoxAscent = 95, fontBoundingBoxDescent = 25 } = measure?.measureText('x') ?? {}
  const measures = { ascent: fontBoundingBoxAscent / 100, line: (fontBoundingBoxAscent + fontBoundingBoxDescent) / 100 }
  known.set(font, measures)
  return measures
}

/** From the top of a line of text to its letters' feet. */
export const ascentOf = (look: TextLook): number => measuresOf(look).ascent * look.size

/** How high a line is that nobody made higher or lower. */
export const naturalLineOf = (look: TextLook): number => measuresOf(look).line * look.size

/** How wide a text is that stands in no element of its own. */
export function widthOf(text: string, { family, weight, isItalic, size }: TextLook): number {
  measure ??= document.createElement('canvas').getContext('2d')
  if (!measure) return 0
  measure.font = `${isItalic ? 'italic ' : ''}${weight} ${size}px ${family}`
  return measure.measureText(text).width
}

export function lookOf(style: CSSStyleDeclaration): TextLook {
  const { fontFamily, fontWeight, fontStyle, fontSize, fontVariationSettings } = style
  const { fontSynthesisWeight, fontSynthesisStyle } = style
  const named = Array.from(fontVariationSettings.matchAll(/"(\w{4})" (-?[\d.]+)/g), ([, tag, value]) => [
    tag,
    Number(value),
  ])
  const { wght = Number(fontWeight) || 400, ...axes } = Object.fromEntries(named) as Axes
  return {
    family: fontFamily,
    weight: wght,
    isItalic: fontStyle !== 'normal',
    size: Number.parseFloat(fontSize),
    ...(named.length > 0 && { axes }),
    ...(wght >= 600 && fontSynthesisWeight === 'auto' && { isThickened: true }),
    ...(fontStyle !== 'normal' && fontSynthesisStyle === 'auto' && { isSlanted: true }),
  }
}

const words = /\S+ ?|\s+/g

/** Scripts that read from right to left. */
const mirrored = '\\u0590-\\u08ff\\u200c\\u200d\\ufb1d-\\ufdff\\ufe70-\\ufefc'
const isMirrored = new RegExp(`[${mirrored}]`)
/** What of a word keeps together beside them: letters of one direction, while each sign around them has a place of its own. */
const pieces = new RegExp(
  `(?:(?!\\p{P})[${mirrored}])+|[^\\s${mirrored}\\p{P}\\p{S}](?:[^\\s${mirrored}]*[^\\s${mirrored}\\p{P}\\p{S}])?|[^]`,
  'gu',
)
const opening = '([{<«‹'
const closing = ')]}>»›'

/** A bracket is turned where the text around it reads from right to left: what follows it then stands to its left. */
function turnedSign(sign: string, isAfter: (step: 1 | -1) => boolean): string {
  const [opens, closes] = [opening.indexOf(sign), closing.indexOf(sign)]
  if (opens >= 0) return isAfter(1) ? sign : (closing[opens] ?? sign)
  if (closes >= 0) return isAfter(-1) ? sign : (opening[closes] ?? sign)
  return sign
}

/** What stands there, without the signs that only say where words may break. */
export const shownText = (text: string): string => text.replaceAll(/[\u200b\u00ad]/g, '').replaceAll(/[\t\n]/g, ' ')

/**
 * Each word with the place that it takes, and the share of it that the blank behind it fills: more in justified lines, nothing at
 * the end of one. What stands on several lines comes in parts.
 */
export function measureWords(node: Text, add: (text: string, rect: DOMRect, blank?: number) => void): void {
  const range = document.createRange()
  const tell = (text: string, rect: DOMRect, blank?: number) => {
    if (rect.width > 0) add(text, rect, blank)
  }
  const boxOf = (start: number, end: number) => {
    range.setStart(node, start)
    range.setEnd(node, end)
    return range.getBoundingClientRect()
  }
  const isMixed =
    isMirrored.test(node.data) || (node.parentElement && getComputedStyle(node.parentElement).direction === 'rtl')
  const tellPieces = (word: string, index: number) => {
    for (const { 0: piece, index: from } of word.matchAll(pieces)) {
      const at = index + from
      const box = boxOf(at, at + piece.length)
      const isAfter = (step: 1 | -1) => {
        const next = at + step
        if (next < 0 || next >= node.data.length) return false
        return (boxOf(next, next + 1).left - box.left) * step > 0
      }
      tell(turnedSign(piece, isAfter), box)
    }
  }
  for (const { 0: word, index } of node.data.matchAll(words)) {
    range.setStart(node, index)
    range.setEnd(node, index + word.length)
    const rects = Array.from(range.getClientRects())
    if (rects.every(({ top }) => top === rects[0]?.top)) {
      if (isMixed && word.trim()) {
        tellPieces(word, index)
        continue
      }
      const whole = range.getBoundingClientRect()
      range.setEnd(node, index + word.trimEnd().length)
      const letters = range.getBoundingClientRect()
      if (!/\S $/.test(word)) tell(word, whole)
      // Where one reads from right to left, the blank comes first.
      else if (letters.left > whole.left + 1) tell(word.trimEnd(), letters)
      else tell(word, whole, 1 - letters.width / whole.width)
      continue
    }
    // Parts of it stand on several lines: long words, and scripts that write without spaces.
    let line = { text: '', top: Number.NaN, start: index }
    const end = (at: number) => {
      range.setStart(node, line.start)
      range.setEnd(node, at)
      // The hyphen before a break belongs to the line above.
      const own = Array.from(range.getClientRects()).filter(({ top }) => top === line.top)
      const left = Math.min(...own.map((rect) => rect.left))
      const width = Math.max(...own.map((rect) => rect.right)) - left
      tell(line.text, new DOMRect(left, line.top, width, own[0]?.height))
    }
    let at = index
    for (const sign of word) {
      range.setStart(node, at)
      range.setEnd(node, at + sign.length)
      // After a break there is one for the end of the line before, too.
      const { top, width } = Array.from(range.getClientRects()).at(-1) ?? range.getBoundingClientRect()
      if (width > 0 && top !== line.top) {
        if (line.text) end(at)
        line = { text: '', top, start: at }
      }
      // Where a word breaks, its soft hyphen is seen.
      line.text += sign === '\u00ad' && width > 0 ? '-' : sign
      at += sign.length
    }
    end(at)
  }
}
