/** Formatting of a part of a text, as pages of the wiki keep it. */
export type Mark = { from: number; to: number; kind: string; link?: string }

export type Content = {
  text?: string
  marks?: Mark[]
  checked?: boolean
  headers?: string[]
  rows?: string[][]
}

/** A block of a page to be; with `depth` it lies so far below others, as entries in lists do. */
export type NewBlock = { block_type: string; content: Content; depth?: number }

const mostFormats = 20

/** Text that comes in pieces, with formats that begin and end between them. */
export function textWriter() {
  let pieces: string[] = []
  let [length, last, hasWords] = [0, '', false]
  let marks: Mark[] = []
  let open: Omit<Mark, 'to'>[] = []
  const add = (piece: string) => {
    if (piece === '') return
    pieces.push(piece)
    length += piece.length
    last = piece.slice(-1)
    hasWords ||= piece.trim() !== ''
  }
  return {
    isEmpty: () => !hasWords,
    endsLine: () => last === '\n',
    write(piece: string, isKept = false) {
      const words = isKept ? piece : piece.replace(/[ \t\r\n\f]+/g, ' ')
      add(!isKept && (last === '' || last === ' ' || last === '\n') ? words.trimStart() : words)
    },
    breakLine: () => add('\n'),
    begin(kind: string, link?: string) {
      if (open.length < mostFormats) open.push({ from: length, kind, ...(link !== undefined && { link }) })
    },
    end(kind: string) {
      const at = open.findLastIndex((one) => one.kind === kind)
      const [mark] = at < 0 ? [] : open.splice(at, 1)
      if (mark) marks.push({ ...mark, to: length })
    },
    /** What was written. The formats that are open go on in the next line. */
    take(): { text: string; marks?: Mark[] } {
      const whole = pieces.join('').trimEnd()
      const start = whole.length - whole.trimStart().length
      const found = [...marks, ...open.map((one) => ({ ...one, to: length }))].flatMap((mark) => {
        const [from, to] = [Math.max(mark.from - start, 0), Math.min(mark.to, whole.length) - start]
        return to > from ? { ...mark, from, to } : []
      })
      pieces = []
      length = 0
      last = ''
      hasWords = false
      marks = []
      open = open.map((one) => ({ ...one, from: 0 }))
      return found.length > 0 ? { text: whole.slice(start), marks: found } : { text: whole.slice(start) }
    },
  }
}
