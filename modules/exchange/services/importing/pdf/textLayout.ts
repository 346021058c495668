/** Letters that stand together, in pixels of the page. */
export type PdfTextItem = {
  str: string
  x: number
  width: number
  fontSize: number
  /** Its height on the page. */ baseline: number
}
export type PdfTextLine = { items: PdfTextItem[] }
export type ColumnBand = { left: number; right: number; /** From the left, from 0. */ index: number }

/** In sizes of the letters: between words there is less, even in lines that were stretched a little. */
export const widestBlank = 0.5

/** Of an even number the upper one of the two in the middle. */
const median = (values: number[]): number =>
  values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)] ?? 0
const byPlace = (items: PdfTextItem[]) => items.toSorted((one, other) => one.x - other.x)
const letterWidth = ({ str, width, fontSize }: PdfTextItem) => (str ? width / str.length : 0.45 * fontSize)

/** What parts a piece from the one before it in its line: nothing, a blank, or so much that it stands by itself. */
export function gapBetween(before: PdfTextItem, item: PdfTextItem): '' | ' ' | '\n' {
  const gap = item.x - (before.x + before.width)
  if (gap > 2 * Math.max(item.fontSize, before.fontSize)) return '\n'
  const blank = Math.max(0.2 * Math.min(letterWidth(item), letterWidth(before)), 0.08 * before.fontSize)
  return gap > blank ? ' ' : ''
}

/** The words of a line: near pieces belong together, others are parted by a blank, and far ones stand on lines of their own. */
export function joinLineText({ items }: PdfTextLine): string {
  const sorted = byPlace(items)
  let text = ''
  for (const [at, item] of sorted.entries()) {
    const before = sorted[at - 1]
    const gap = before ? gapBetween(before, item) : ''
    if (gap === '\n' ? !text.endsWith('\n') : !/\s$/.test(text) && !/^\s/.test(item.str)) text += gap
    text += item.str
  }
  return text.replaceAll(/ {2,}/g, ' ').trim()
}

/** How far the letters of a line are set apart; 0 where they aren't. */
export function estimateLetterSpacing(items: PdfTextItem[], fontSize: number): number {
  const sorted = byPlace(items)
  const [first, last] = [sorted[0], sorted.at(-1)]
  if (!first || !last) return 0
  const letters = items.reduce((sum, { str }) => sum + str.length, 0)
  if (letters <= 1) return 0
  const blanks = items.reduce((sum, { str }) => sum + (str.match(/\s/g)?.length ?? 0), 0)
  const gaps = letters - 1 - blanks
  if (gaps <= 0) return 0
  const free = last.x + last.width - first.x - items.reduce((sum, { width }) => sum + width, 0)
  return free <= 0.05 * fontSize ? 0 : Math.min(0.6 * fontSize, Math.max(0, free / gaps))
}

type Cluster = { lefts: number; rights: number; count: number; least: number; greatest: number }

/** Where the text of a page stands in columns; none for text that runs over all of it. */
export function detectColumnBands(items: PdfTextItem[]): ColumnBand[] {
  if (items.length < 4) return []
  const size = median(items.map(({ fontSize }) => fontSize))
  const tolerance = 1.5 * size
  const clusters: Cluster[] = []
  for (const { x, width } of byPlace(items)) {
    const last = clusters.at(-1)
    const right = x + width
    if (last && Math.abs(x - last.lefts / last.count) < tolerance) {
      last.lefts += x
      last.rights += right
      last.count += 1
      last.least = Math.min(last.least, x)
      last.greatest = Math.max(last.greatest, right)
    } else clusters.push({ lefts: x, rights: right, count: 1, least: x, greatest: right })
  }
  const least = Math.min(3, Math.ceil(items.length * 0.15))
  const kept = clusters.filter(({ count }) => count >= least).toSorted((one, other) => one.least - other.least)
  if (kept.length < 2) return []
  const columns: Cluster[] = []
  for (const cluster of kept) {
    const last = columns.at(-1)
    if (last && Math.abs(cluster.lefts / cluster.count - last.lefts / last.count) < tolerance) {
      last.lefts += cluster.lefts
      last.rights += cluster.rights
      last.count += cluster.count
      last.least = Math.min(last.least, cluster.least)
      last.greatest = Math.max(last.greatest, cluster.greatest)
    } else columns.push({ ...cluster })
  }
  if (columns.length < 2) return []
  return columns.map(({ least: left, greatest }, index) => {
    const next = columns[index + 1]
    return { left: left - size, right: next ? (greatest + next.least) / 2 : greatest + size, index }
  })
}

/** What is written without a gap that is wider than those between words, row by row. */
export function phrasesOf(rows: PdfTextItem[][]): PdfTextItem[] {
  return rows.flatMap((row) => {
    const phrases: PdfTextItem[] = []
    for (const item of byPlace(row)) {
      const last = phrases.at(-1)
      if (last && item.x - last.x - last.width < widestBlank * item.fontSize)
        phrases.splice(-1, 1, { ...last, str: `${last.str} ${item.str}`, width: item.x + item.width - last.x })
      else phrases.push(item)
    }
    return phrases
  })
}

/** Where columns of text begin, from the second one on, however near they stand. A heading may run across. */
export function columnStarts(phrases: PdfTextItem[]): number[] {
  const size = median(phrases.map(({ fontSize }) => fontSize))
  return detectColumnBands(phrases).flatMap(({ left, index }) => {
    const start = left + size
    const here = phrases.filter(({ x }) => Math.abs(x - start) < size / 2)
    const across = phrases.filter(({ x, width }) => x < start - size / 2 && x + width > start)
    return index > 0 && here.length > 1 && across.length <= here.length / 4 ? [start] : []
  })
}

/** Where wide gaps recur from row to row, as between the columns of a table. The items come in reading order. */
export function detectTableSeparators(items: PdfTextItem[]): number[] {
  if (items.length < 6) return []
  const rows: PdfTextItem[][] = []
  for (const item of items) {
    const last = rows.at(-1)?.at(-1)
    const isSameRow = last && Math.abs(item.baseline - last.baseline) < 0.35 * Math.max(item.fontSize, last.fontSize)
    if (isSameRow) rows.at(-1)?.push(item)
    else rows.push([item])
  }
  if (rows.length < 3) return []
  const middles = rows.flatMap((row) => {
    const sorted = byPlace(row)
    const widths = sorted.filter(({ str, width }) => str && width > 0).map(letterWidth)
    const [first] = sorted
    if (sorted.length < 2 || widths.length === 0 || !first) return []
    const wide = Math.max(1.2 * median(widths), 0.6 * first.fontSize)
    return sorted.slice(1).flatMap((item, at) => {
      const before = sorted[at]
      const end = before ? before.x + before.width : item.x
      return item.x - end > wide ? [(item.x + end) / 2] : []
    })
  })
  if (middles.length < 3) return []
  const near = 0.8 * median(items.map(({ fontSize }) => fontSize))
  const clusters: number[][] = []
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
  for (const middle of middles.toSorted((one, other) => one - other)) {
    const last = clusters.at(-1)
    if (last && Math.abs(middle - mean(last)) < near) last.push(middle)
    else clusters.push([middle])
  }
  return clusters.filter(({ length }) => length >= Math.min(3, Math.ceil(rows.length * 0.2))).map(mean)
}
