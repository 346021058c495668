/*
 * Measures the words of one text node where the browser laid them out, then draws them in order
 * with their lines. Style comes from the holder, while State brings what was settled further out,
 * such as line colours or an ink that replaces the text's own. Each word waits for the surface and
 * then for breathe, so a long text does not run in one go.
 */
import { ascentOf, lookOf, measureWords, shownText } from '~/modules/exchange/services/pdf/measureWords'
import type { Box, Matrix } from '~/shared/drawing/vectors/geometry'
import { plainInk } from './inks'
import type { Ink, Surface } from './surface'

/** What holds for all that lies in an element. */
export type State = {
  /** To the page, with all turns on the way. */
  matrix: Matrix
  underline?: Ink
  strike?: Ink
  lineStyle?: string
  /** Seen through the letters, in place of their own colour. */
  letters?: Ink
  /** The shadow of its letters lies below already. */
  hasShadow?: boolean
  /** And so do the colours behind its words. */
  hasGrounds?: boolean
}

/**
 * Transforms without an entry here leave the word as it is. Capitalize changes only a letter at
 * the very start, which is enough because words come singly.
 */
const cased: Record<string, (text: string) => string> = {
  uppercase: (text) => text.toLocaleUpperCase(),
  lowercase: (text) => text.toLocaleLowerCase(),
  capitalize: (text) => text.replace(/^\p{L}/u, (letter) => letter.toLocaleUpperCase()),
}

/**
 * Browsers that don't tell the zoom count as unzoomed.
 */
const zoomOf = (element: Element) => (element as Element & { currentCSSZoom?: number }).currentCSSZoom ?? 1

/**
 * A thickness of 2 gives [2, 2] for dotted and [6, 4] for dashed; other styles give undefined, a
 * solid line.
 */
const dashOf = (style: string | undefined, thickness: number): number[] | undefined =>
  ({ dotted: [thickness, thickness], dashed: [thickness * 3, thickness * 2] })[style ?? '']

type Painting = { surface: Surface; placeOf: (rect: DOMRect) => Box; breathe: () => Promise<void> }

/** Draws texts word by word, each where the browser has put it. */
export function createWordPainter({ surface, placeOf, breathe }: Painting) {
  return async function paintWords(node: Text, holder: Element, state: State, isUnseen = false): Promise<void> {
    const style = getComputedStyle(holder)
    const look = lookOf(style)
    look.size *= zoomOf(holder)
    const ascent = Math.round(ascentOf(look))
    const ink = state.letters ?? plainInk(style.webkitTextFillColor || style.color)
    const stroke = Number.parseFloat(style.webkitTextStrokeWidth)
    const found: { text: string; box: Box; blank?: number }[] = []
    // All words are measured before the first is drawn, so their boxes come from one layout
    // although drawing pauses in between.
    measureWords(node, (text, rect, blank) => found.push({ text, box: placeOf(rect), blank }))
    for (const { text, box, blank } of found) {
      const shown = shownText(text)
      const baseline = box.y + ascent
      // Counts from the baseline, downwards when positive, to the middle of the line.
      const draw = (at: number, thickness: number, of: Ink | undefined) => {
        if (!of || isUnseen) return
        const middle = baseline + at
        const line = { ink: of, width: thickness, dash: dashOf(state.lineStyle, thickness) }
        const commands = [
          { type: 'M' as const, x: box.x, y: middle },
          { type: 'L' as const, x: box.x + box.width, y: middle },
        ]
        surface.shape({ commands, fillRule: 'nonzero', line })
      }
      const thickness = Math.max(1, look.size / 10)
      // At size 20 the line is 2 thick with its middle 2 below the baseline. The underline goes
      // below the letters, the strike above them.
      draw(Math.max(1, Math.ceil(thickness / 2)) + thickness / 2, thickness, state.underline)
      // Blanks get their lines but no word, so an underline does not break between words.
      if (shown.trim()) {
        await surface.word({
          text: cased[style.textTransform]?.(shown) ?? shown,
          x: box.x,
          baseline,
          width: box.width,
          blank: blank && blank * box.width,
          look,
          ink,
          spacing: Number.parseFloat(style.letterSpacing) || 0,
          ...(stroke > 0 && { outline: { ink: plainInk(style.webkitTextStrokeColor), width: stroke } }),
          isUnseen,
        })
      }
      draw(-look.size * 0.3, thickness, state.strike)
      await breathe()
    }
  }
}
