/*
 * Measures and draws words in which some signs are meant as emoji. Both split them at graphemes
 * and walk the parts, with the emoji family put first in the font for sign parts only; words
 * without the mark skip the split.
 */
import { signFamily } from '~/shared/fonts/emojiFamily'

const letters = new Intl.Segmenter(undefined, { granularity: 'grapheme' })
const mark = '\ufe0f'

/** Words, parted where signs such as a sun are meant as emoji: typefaces would draw them as outlines. */
function partsOf(words: string): { text: string; isSign: boolean }[] {
  const parts: { text: string; isSign: boolean }[] = []
  for (const { segment } of letters.segment(words)) {
    // Keycaps carry the mark too, but begin with a digit, # or *, and stay in the text's own
    // typeface.
    const isSign = segment.includes(mark) && !/^[\d#*]/.test(segment)
    const last = parts.at(-1)
    if (last?.isSign === isSign) last.text += segment
    else parts.push({ text: segment, isSign })
  }
  return parts
}

type Context = { font: string }

function eachPart(context: Context, words: string, work: (text: string) => void): void {
  const { font } = context
  for (const { text, isSign } of partsOf(words)) {
    if (isSign) context.font = font.replace('px ', `px "${signFamily}", `)
    work(text)
    context.font = font
  }
}

export function widthOfText(
  context: Context & { measureText: (text: string) => { width: number } },
  words: string,
): number {
  if (!words.includes(mark)) return context.measureText(words).width
  let width = 0
  eachPart(context, words, (text) => (width += context.measureText(text).width))
  return width
}

export function drawWords(context: CanvasRenderingContext2D, words: string, x: number, y: number): void {
  // From right to left all is drawn at once: parts set one after another to the right would stand
  // in the wrong order.
  if (!words.includes(mark) || context.direction === 'rtl') return context.fillText(words, x, y)
  let at = x
  eachPart(context, words, (text) => {
    context.fillText(text, at, y)
    at += context.measureText(text).width
  })
}
