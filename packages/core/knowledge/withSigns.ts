/** From one letter to before another. */
export type FormatMark = { from: number; to: number; kind: string; link?: string }

/** What stands before and after formatted words, for each kind of format, from the outermost to the innermost. */
export type Signs = Record<string, (link: string, words: string) => [before: string, after: string]>

/** Plain text keeps at least that words no longer hold. */
export const struckSigns: Signs = { strikethrough: () => ['~~', '~~'] }

/** A text with signs around its formatted words. Blanks at their edges stay outside. */
export function withSigns({ text = '', marks = [] }: { text?: string; marks?: FormatMark[] }, signs: Signs): string {
  const kinds = Object.keys(signs)
  const shown = marks
    .map((mark) => {
      const words = text.slice(mark.from, mark.to)
      const from = mark.from + words.length - words.trimStart().length
      return { ...mark, from, to: from + words.trim().length }
    })
    .filter(({ kind, from, to }) => kinds.includes(kind) && to > from)
    .toSorted((a, b) => kinds.indexOf(a.kind) - kinds.indexOf(b.kind))
  const signsOf = ({ kind, link = '', from, to }: FormatMark) => signs[kind]?.(link, text.slice(from, to)) ?? ['', '']
  const edges = new Set([0, text.length, ...shown.flatMap(({ from, to }) => [from, to])])
  let open: FormatMark[] = []
  let written = ''
  let last = 0
  for (const at of [...edges].toSorted((a, b) => a - b)) {
    written += text.slice(last, at)
    last = at
    const wanted = shown.filter(({ from, to }) => from <= at && to > at)
    const changed = open.findIndex((mark, place) => mark !== wanted[place])
    const kept = changed < 0 ? open.length : changed
    const ends = open.slice(kept).toReversed()
    written += [...ends.map((mark) => signsOf(mark)[1]), ...wanted.slice(kept).map((mark) => signsOf(mark)[0])].join('')
    open = wanted
  }
  return written
}
