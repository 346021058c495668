export type MarkKind = 'bold' | 'italic' | 'underline' | 'strikethrough' | 'code' | 'link' | 'page' | 'person' | 'group'

/** From one letter to before another. A link names its address, a mention the id of what it names. */
export type Mark = { from: number; to: number; kind: MarkKind; link?: string }

/** Plain text, with its formatting beside it. */
export type FormattedText = { text: string; marks?: Mark[] }

export const mentionKinds: readonly MarkKind[] = ['page', 'person', 'group']
export const isMention = ({ kind }: Pick<Mark, 'kind'>) => mentionKinds.includes(kind)

/** What is written right after these is no longer part of them. */
const endsThere = ({ kind }: Mark) => kind === 'link' || isMention({ kind })

const isSame = (a: Mark, b: Mark) => a.kind === b.kind && a.link === b.link

/** Marks in their order, without empty ones, and with those joined that touch. */
export function tidyMarks(marks: Mark[]): Mark[] {
  const tidy: Mark[] = []
  for (const mark of marks.filter(({ from, to }) => to > from).toSorted((a, b) => a.from - b.from || a.to - b.to)) {
    const before = tidy.findLast((one) => isSame(one, mark))
    if (before && before.to >= mark.from) before.to = Math.max(before.to, mark.to)
    else tidy.push({ ...mark })
  }
  return tidy
}

export function formatted(text: string, marks: Mark[]): FormattedText {
  const tidy = tidyMarks(marks)
  return tidy.length > 0 ? { text, marks: tidy } : { text }
}

export function sliceText({ text, marks = [] }: FormattedText, from: number, to = text.length): FormattedText {
  const cut = marks
    // Half a name names nobody.
    .filter((mark) => !isMention(mark) || (mark.from >= from && mark.to <= to))
    .map((mark) => ({ ...mark, from: Math.max(mark.from, from) - from, to: Math.min(mark.to, to) - from }))
  return formatted(text.slice(from, to), cut)
}

export function joinTexts(...parts: FormattedText[]): FormattedText {
  let text = ''
  const marks: Mark[] = []
  for (const part of parts) {
    for (const mark of part.marks ?? [])
      marks.push({ ...mark, from: mark.from + text.length, to: mark.to + text.length })
    text += part.text
  }
  return formatted(text, marks)
}

/** Formats of a letter that is typed at a place: those of the letter before it, or of what it replaces. */
export function marksAt({ marks = [] }: FormattedText, at: number, to = at): Mark[] {
  return marks.filter((mark) =>
    endsThere(mark)
      ? mark.from < at && mark.to > to && !isMention(mark)
      : (mark.from < at || (to > at && mark.from === at)) && mark.to >= Math.max(at, Math.min(to, at + 1)),
  )
}

/** Puts something in the place of a part. Plain words that are typed take on the format around them. */
export function replaceText(whole: FormattedText, from: number, to: number, by: FormattedText | string): FormattedText {
  const put =
    typeof by === 'string'
      ? formatted(
          by,
          marksAt(whole, from, to).map((mark) => ({ ...mark, from: 0, to: by.length })),
        )
      : by
  return joinTexts(sliceText(whole, 0, from), put, sliceText(whole, to))
}

export const hasMark = ({ marks = [] }: FormattedText, from: number, to: number, kind: MarkKind): boolean =>
  marks.some((mark) => mark.kind === kind && mark.from <= from && mark.to >= to && mark.to > mark.from)

/** Sets a format, or with `link` undefined where the part has it already takes it away. */
export function toggleMark(
  whole: FormattedText,
  from: number,
  to: number,
  kind: MarkKind,
  link?: string,
): FormattedText {
  const isOn = link === undefined && hasMark(whole, from, to, kind)
  const others = (whole.marks ?? []).flatMap((mark) => {
    if (mark.kind !== kind) return [mark]
    return [
      { ...mark, to: Math.min(mark.to, from) },
      { ...mark, from: Math.max(mark.from, to) },
    ]
  })
  return formatted(whole.text, isOn ? others : [...others, { from, to, kind, ...(link !== undefined && { link }) }])
}

/** What was just typed between two stars on each side is bold from there on, without them. Undefined where nothing was. */
export function readBold(whole: FormattedText, caret: number): FormattedText | undefined {
  const found = /\*\*([^\s*](?:[^*]*[^\s*])?)\*\*$/.exec(whole.text.slice(0, caret))
  if (!found) return undefined
  const words = sliceText(whole, found.index + 2, caret - 2)
  const bold = hasMark(words, 0, words.text.length, 'bold') ? words : toggleMark(words, 0, words.text.length, 'bold')
  return replaceText(whole, found.index, caret, bold)
}

export type TextChange = { from: number; to: number; inserted: string }

/** What was changed between two texts. Where that can be read in several ways, it ends at the caret. */
export function changeBetween(before: string, after: string, caret = after.length): TextChange {
  const most = Math.min(before.length, after.length)
  let end = 0
  while (end < most && end < after.length - caret && before.at(-1 - end) === after.at(-1 - end)) end += 1
  let start = 0
  while (start < most - end && before[start] === after[start]) start += 1
  while (end < most - start && before.at(-1 - end) === after.at(-1 - end)) end += 1
  return { from: start, to: before.length - end, inserted: after.slice(start, after.length - end) }
}

/** The same text after somebody typed in it, with its formatting. */
export function retype(whole: FormattedText, text: string, caret?: number): FormattedText {
  const { from, to, inserted } = changeBetween(whole.text, text, caret)
  return replaceText(whole, from, to, inserted)
}
