import { escapeMarkup, unescapeMarkup } from '~/packages/core/escapeMarkup'

const tag = /(<(?=[a-z!/])(?:"[^"]*"|'[^']*'|[^'">])*>)/i
const lineEnd = /^<\/?(br|div|p|li|ul|ol|h[1-6]|blockquote)\b/i

/** The texts of some markup in their order, read without a page, so that a server does it as well. */
export type MarkupPieces = {
  texts: string[]
  /** Whether a line ends between a text and the one before it. */
  beginsLine: boolean[]
  /** The markup with other texts in their places. They are written as text, whatever they hold. */
  write: (texts: string[]) => string
}

export function readMarkup(markup: string): MarkupPieces {
  // Every second piece is a tag.
  const pieces = markup.split(tag)
  const texts: string[] = []
  const places: number[] = []
  const beginsLine: boolean[] = []
  let isNewLine = true
  for (const [place, piece] of pieces.entries()) {
    if (place % 2 === 1) isNewLine ||= lineEnd.test(piece)
    else if (piece) {
      texts.push(unescapeMarkup(piece))
      places.push(place)
      beginsLine.push(isNewLine)
      isNewLine = false
    }
  }
  return {
    texts,
    beginsLine,
    write(next) {
      const written = [...pieces]
      for (const [index, place] of places.entries()) {
        if (next[index] !== texts[index]) written[place] = escapeMarkup(next[index] ?? '').replaceAll('\n', '<br>')
      }
      return written.join('')
    },
  }
}
