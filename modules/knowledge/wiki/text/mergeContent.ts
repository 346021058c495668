import type { Content } from '~/modules/knowledge/wiki/page/blocks'
import { changeBetween, type FormattedText, isMention, replaceText, sliceText, type TextChange } from './formattedText'

const isEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)
const isLetter = (sign: string | undefined) =>
  sign !== undefined && /[\p{L}\p{N}]/u.test(sign) && !/[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}\p{sc=Thai}]/u.test(sign)

/** The same change without half a word at its ends: two who write in one word would make nonsense of it. */
function wholeWords(text: string, { from, to, inserted }: TextChange): TextChange {
  let [start, end] = [from, to]
  const isJoining = inserted === '' && isLetter(text[to])
  while (isLetter(text[start - 1]) && (isLetter(text[from]) || isLetter(inserted[0]) || isJoining)) start -= 1
  while (isLetter(text[end]) && (isLetter(text[to - 1]) || isLetter(inserted.at(-1)) || start < from)) end += 1
  return { from: start, to: end, inserted: text.slice(start, from) + inserted + text.slice(to, end) }
}

/** The same change with all of each name that it touches: half a name would name nobody. */
function wholeMentions(base: FormattedText, after: FormattedText, { from, to, inserted }: TextChange): TextChange {
  const end = from + inserted.length
  const touched = ({ marks = [] }: FormattedText, until: number) =>
    marks.filter((mark) => isMention(mark) && mark.from < until && mark.to > from)
  const [before, now] = [touched(base, to), touched(after, end)]
  const start = Math.min(from, ...[...before, ...now].map((mark) => mark.from))
  const more = Math.max(0, ...before.map((mark) => mark.to - to), ...now.map((mark) => mark.to - end))
  return { from: start, to: to + more, inserted: after.text.slice(start, end + more) }
}

const shift = ({ from, to, inserted }: TextChange) => inserted.length - (to - from)

/** What two people made of one text. Nothing where both changed the same words. */
export function mergeTexts(base: FormattedText, mine: FormattedText, theirs: FormattedText): FormattedText | undefined {
  if (isEqual(mine, theirs) || isEqual(base, theirs)) return mine
  if (isEqual(base, mine)) return theirs
  const changeTo = (after: FormattedText) =>
    wholeMentions(base, after, wholeWords(base.text, changeBetween(base.text, after.text)))
  const [own, other] = [changeTo(mine), changeTo(theirs)]
  const put = sliceText(theirs, other.from, other.from + other.inserted.length)
  if (own.to < other.from || (own.to === other.from && own.from < own.to && other.from < other.to)) {
    return replaceText(mine, other.from + shift(own), other.to + shift(own), put)
  }
  if (other.to < own.from || (other.to === own.from && own.from < own.to && other.from < other.to)) {
    return replaceText(mine, other.from, other.to, put)
  }
  // One has gone on from what the other one holds, as after an answer that was lost on the way.
  if (own.from === other.from && own.to === other.to) {
    if (own.inserted.startsWith(other.inserted)) return mine
    if (other.inserted.startsWith(own.inserted)) return theirs
  }
  return undefined
}

const mergeCells = (base: string, mine: string, theirs: string) =>
  mergeTexts({ text: base }, { text: mine }, { text: theirs })?.text

function mergeRows(base: string[][], mine: string[][], theirs: string[][]): string[][] | undefined {
  if (isEqual(mine, theirs) || isEqual(base, theirs)) return mine
  if (isEqual(base, mine)) return theirs
  const isAlike = [mine, theirs].every((rows) =>
    isEqual(
      rows.map((row) => row.length),
      base.map((row) => row.length),
    ),
  )
  if (!isAlike) return undefined
  const merged = base.map((row, y) => row.map((cell, x) => mergeCells(cell, mine[y]?.[x] ?? '', theirs[y]?.[x] ?? '')))
  return merged.every((row): row is string[] => row.every((cell) => cell !== undefined)) ? merged : undefined
}

/** The same for all that a block holds. */
export function mergeContent(base: Content, mine: Content, theirs: Content): Content | undefined {
  const textIn = ({ text = '', marks }: Content) => ({ text, ...(marks && { marks }) })
  const text = mergeTexts(textIn(base), textIn(mine), textIn(theirs))
  const rowsIn = ({ headers = [], rows = [] }: Content) => [headers, ...rows]
  const rows = mergeRows(rowsIn(base), rowsIn(mine), rowsIn(theirs))
  if (!text || !rows) return undefined
  const merged: Content = { ...theirs }
  for (const name of new Set([...Object.keys(base), ...Object.keys(mine)])) {
    if (!isEqual(base[name], mine[name])) merged[name] = mine[name]
  }
  delete merged.marks
  if (base.text !== undefined || mine.text !== undefined || theirs.text !== undefined) Object.assign(merged, text)
  if (mine.rows ?? theirs.rows) Object.assign(merged, { headers: rows[0], rows: rows.slice(1) })
  return merged
}
