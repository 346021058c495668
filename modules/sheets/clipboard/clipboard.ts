/*
 * Puts the chosen cells on the system clipboard as tabbed text and as a table, and pastes either
 * its own copy or foreign content into the sheet. A copy is also remembered in the observable
 * copied, with formulas, merges and the keys of its corners. On paste, the plain text tells
 * whether that memory still matches the system clipboard: if so, pasteOwn brings formulas along,
 * otherwise pasteForeign works from the table or the text. Both gather their writes in a map,
 * where a later write to the same key replaces an earlier one, and finish applies them as one
 * change.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { choose, chosenArea } from '~/modules/sheets/book/choose'
import { movedCell } from '~/modules/sheets/commands/blocks'
import { cellsIn, typedCell, writeCell } from '~/modules/sheets/commands/cells'
import { followMove } from '~/modules/sheets/commands/followMove'
import { growRow } from '~/modules/sheets/commands/formats'
import { mergeCells, mergeOver, partCells } from '~/modules/sheets/commands/merging'
import { shownText } from '~/modules/sheets/grid/cellLook'
import { usualWidth } from '~/modules/sheets/grid/geometry'
import { heightOf } from '~/modules/sheets/grid/measure'
import { storedCell } from '~/modules/sheets/model/storedWorkbook'
import { MAX_COLS, MAX_ROWS, overlap, type RangeBounds } from '~/modules/sheets/model/address'
import { areaBetween, areaKeys, mergesOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import type { Cell } from '~/modules/sheets/model/sheet'
import { text } from '~/packages/core/text'
import { readTabbedText } from '~/packages/core/clipboard/readTabbedText'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type PastedCell, readMarkup, writeMarkup } from './cellMarkup'

/** What was copied here, so that formulas come along. It counts only as long as nothing else was copied since. */
type Copied = {
  /**
   * Compared with the clipboard's plain text on paste; any difference means that something else
   * was copied since.
   */
  text: string
  sheet: OpenSheet
  /**
   * The written part of what was chosen, in positions as they were when it was copied. The merges
   * below use the same positions.
   */
  area: RangeBounds
  /**
   * Distances are counted from the first cell of the area. The value is kept beside the cell so
   * that a values-only paste has the result of a formula.
   */
  cells: [down: number, across: number, cell: Cell, value: Cell['value']][]
  /** The dashed frame of a copy goes with the next change; what was cut out waits to be pasted. */
  isMarked: boolean
  merges: RangeBounds[]
  whole: Partial<RangeBounds>
  /** Finds the block again when rows or columns have come before it. */
  keys: [first: string, last: string]
  /** Empties its cells where it was cut out, and parts merged ones; nothing where it was copied. */
  emptied?: Write[]
}

export type Clipboard = {
  copied: Observable<Copied | undefined>
  copy: (data: Pick<DataTransfer, 'setData'>, isCut: boolean) => void
  paste: (data: Pick<DataTransfer, 'getData'>, isValuesOnly: boolean) => void
  forget: () => void
}

/**
 * Text with a tab, a line break or a quote would fall apart into several cells, so it is quoted
 * and its quotes are doubled: 5" pipe becomes "5"" pipe".
 */
const quoted = (value: string) => (/[\t\n"]/.test(value) ? `"${value.replaceAll('"', '""')}"` : value)

/** Of a whole column, what is written in it. */
function writtenPart(area: RangeBounds, cells: [row: number, col: number, cell: Cell][]): RangeBounds {
  // Without this, copying a column would write a line for every row of the sheet. With its last
  // entry in row 4 the area ends there, and an empty column shrinks to its first cell. Both ends
  // shrink as soon as either reaches the edge of the sheet.
  if (area.endRow < MAX_ROWS - 1 && area.endCol < MAX_COLS - 1) return area
  return {
    ...area,
    endRow: Math.min(area.endRow, Math.max(area.startRow, ...cells.map(([row]) => row))),
    endCol: Math.min(area.endCol, Math.max(area.startCol, ...cells.map(([, col]) => col))),
  }
}

const emptying = (sheet: OpenSheet, area: RangeBounds, merges: RangeBounds[]): Write[] => [
  ...[...cellsIn(sheet, area)].map(([row, col]) => writeCell(sheet, row, col, { value: null })),
  ...merges.map((merge) => partCells(sheet, merge)),
]

/** Whole columns and rows go on to the end of the sheet, wherever their last cell stands. */
const wholeLines = ({ endRow, endCol }: RangeBounds) => ({
  ...(endRow === MAX_ROWS - 1 && { endRow }),
  ...(endCol === MAX_COLS - 1 && { endCol }),
})

const pasting = text('sheets:step.paste', 'Paste')

/**
 * The copy can still be pasted after its frame is gone, as pasting does not look at isMarked.
 */
function unmarkAfterChange({ history }: Book, copied: Clipboard['copied']): void {
  history.names.subscribe(() => {
    const now = copied.get()
    if (now?.isMarked && !now.emptied) copied.set({ ...now, isMarked: false })
  })
}

/** Once for each time that the copied block fits into what is chosen. A single cell goes once into merged ones. */
function* places(book: Book, rows: number, cols: number): Generator<[row: number, col: number]> {
  const merges = rows === 1 && cols === 1 ? mergesOf(book.sheet()) : []
  const { startRow, startCol, endRow, endCol } = chosenArea(book)
  const [down, across] = [Math.floor((endRow - startRow + 1) / rows), Math.floor((endCol - startCol + 1) / cols)]
  // A block of 2 rows and 1 column goes 3 × 2 = 6 times into 6 chosen rows and 2 columns. Into 5
  // rows it does not fit evenly and goes in once, at the top left, as it does when the count would
  // reach 100,000.
  const isWhole =
    (endRow - startRow + 1) % rows === 0 && (endCol - startCol + 1) % cols === 0 && down * across < 100_000
  for (let r = 0; r < (isWhole ? down : 1); r++)
    for (let c = 0; c < (isWhole ? across : 1); c++) {
      const [row, col] = [startRow + r * rows, startCol + c * cols]
      if (!mergeOver(merges, row, col)) yield [row, col]
    }
}

export function createClipboard(book: Book): Clipboard {
  const copied = createObservable<Copied | undefined>(undefined)
  unmarkAfterChange(book, copied)

  function copy(data: Pick<DataTransfer, 'setData'>, isCut: boolean): void {
    // The text and the table cover the trimmed area, while a cut empties all that was chosen.
    const [sheet, area] = [book.sheet(), chosenArea(book)]
    const cells = [...cellsIn(sheet, area)]
    const held = writtenPart(area, cells)
    const lines: string[] = []
    for (let row = held.startRow; row <= held.endRow; row++) {
      const line: string[] = []
      for (let col = held.startCol; col <= held.endCol; col++) line.push(quoted(shownText(book, sheet, row, col)))
      lines.push(line.join('\t'))
    }
    const written = lines.join('\n')
    data.setData('text/plain', written)
    data.setData('text/html', writeMarkup(book, held))
    const merges = mergesOf(sheet).filter((merge) => overlap(merge, held))
    // The writes that empty a cut block are prepared now but wait for the paste, so cutting alone
    // changes nothing. In a read-only book a cut is remembered as a plain copy.
    copied.set({
      text: written,
      isMarked: true,
      sheet,
      area: held,
      whole: wholeLines(area),
      keys: areaKeys(sheet, held),
      emptied: isCut && !book.isReadOnly ? emptying(sheet, area, merges) : undefined,
      merges,
      cells: cells.map(([row, col, cell]) => [
        row - held.startRow,
        col - held.startCol,
        cell,
        storedCell(sheet, cell, row, col, book.workbook, book.calculation).value,
      ]),
    })
  }

  function finish(writes: Map<string, Write>, rows: number, cols: number): void {
    const { startRow, startCol, endRow, endCol } = chosenArea(book)
    // If the change does not go through, the choice stays as it was.
    if (!book.change(pasting, [...writes.values()])) return
    // The choice grows to show all that was pasted: from A1 alone, a block of 3 rows and 2 columns
    // leaves A1 to B3 chosen. A larger choice that was filled several times keeps its size, and
    // the sheet's edge is the limit.
    choose(book, {
      startRow,
      startCol,
      endRow: Math.min(MAX_ROWS - 1, Math.max(endRow, startRow + rows - 1)),
      endCol: Math.min(MAX_COLS - 1, Math.max(endCol, startCol + cols - 1)),
    })
  }

  function pasteOwn(
    { sheet: from, area: held, whole, cells, merges, keys, emptied }: Copied,
    isValuesOnly: boolean,
  ): void {
    const sheet = book.sheet()
    const [rows, cols] = [held.endRow - held.startRow + 1, held.endCol - held.startCol + 1]
    // Rows or columns may have been inserted since the copy, so the block is looked up by its
    // corner keys. The old positions serve where that finds nothing.
    const area = areaBetween(from, ...keys) ?? held
    const [first = [0, 0]] = places(book, rows, cols)
    const way = { down: first[0] - area.startRow, across: first[1] - area.startCol }
    // References can follow a cut block to one place alone, so the first place counts. The area is
    // widened to whole lines again, or a formula reading $A:$A would not count as reading what
    // moved.
    const { follow, others } = followMove(book, { from, area: { ...area, ...whole }, to: sheet, ...way })
    const movedOrCopied = (cell: Cell, r: number, c: number) => {
      // A copied formula shifts its references by the distance; a cut one goes on reading the same
      // cells, except those that moved along with it.
      if (!emptied) return movedCell(book, from, cell, r, c, sheet)
      return cell.formula === undefined ? cell : { ...cell, formula: follow(cell.formula, from, sheet) }
    }
    const writes = new Map<string, Write>()
    const add = (write: Write) => writes.set(`${write[0]} ${write[1]}`, write)
    // Emptying comes first. Where the new place overlaps the old one, the pasted cells then
    // replace these writes instead of being wiped by them.
    if (emptied) for (const write of [...others(), ...emptied]) add(write)
    const merged = mergesOf(sheet)
    for (const [row, col] of places(book, rows, cols)) {
      const target = { startRow: row, startCol: col, endRow: row + rows - 1, endCol: col + cols - 1 }
      // Cells already in the target are emptied, since the copy holds no entry for its blank cells
      // and old content would show through there. A values-only paste leaves their formats.
      for (const [r, c, { format }] of cellsIn(sheet, target))
        add(writeCell(sheet, r, c, { value: null, ...(isValuesOnly && format && { format }) }))
      for (const [down, across, cell, value] of cells) {
        const [r, c] = [row + down, col + across]
        // What would lie beyond the edge of the sheet is left out.
        if (r >= MAX_ROWS || c >= MAX_COLS) continue
        const before = [...cellsIn(sheet, { startRow: r, endRow: r, startCol: c, endCol: c })][0]?.[2]
        // Taking down and across off again leaves the distance of the whole block, the same for
        // each of its cells: found at row 1 and pasted at row 7, they all move by 6.
        const moved = movedOrCopied(cell, r - area.startRow - down, c - area.startCol - across)
        add(writeCell(sheet, r, c, isValuesOnly ? { value, ...(before?.format && { format: before.format }) } : moved))
        // A value under a merged cell would be hidden, so the merge is parted; an empty one leaves
        // it alone.
        const over = value === null || value === '' ? undefined : mergeOver(merged, r, c)
        if (over) add(partCells(sheet, over))
      }
      if (isValuesOnly) continue
      for (const merge of merges) {
        // Counted from the area as it was copied, not from where it is now, because the merges
        // were noted at that time too.
        const [down, across] = [row - held.startRow, col - held.startCol]
        const placed = {
          startRow: merge.startRow + down,
          endRow: merge.endRow + down,
          startCol: merge.startCol + across,
          endCol: merge.endCol + across,
        }
        // Added after the partings, so that a merge both parted and placed anew ends up merged.
        add(mergeCells(sheet, placed))
      }
    }
    finish(writes, rows, cols)
    // A cut block can be pasted once; after that its old place no longer holds it.
    if (emptied) copied.set(undefined)
  }

  function pasteForeign(table: PastedCell[][], isValuesOnly: boolean): void {
    const sheet = book.sheet()
    // The widest row counts with its spans, so a row with one cell over 3 columns is 3 wide.
    const width = Math.max(...table.map((row) => row.reduce((sum, { cols }) => sum + cols, 0)))
    const writes = new Map<string, Write>()
    const merged = mergesOf(sheet)
    const covered = new Set<string>()
    for (const [row, col] of places(book, table.length, width))
      for (const [down, line] of table.entries()) {
        let across = 0
        for (const { text: typed, value, format, link, rows, cols } of line) {
          // Cells under a rowspan from a line above are missing from this line's markup, so the
          // next cell moves right past them.
          while (covered.has(`${row + down} ${col + across}`)) across++
          const [r, c] = [row + down, col + across]
          across += cols
          if (r >= MAX_ROWS || c >= MAX_COLS) continue
          // A text held exactly is not handed over as typing, so =A1 stays a text instead of
          // becoming a formula.
          const cell = typedCell(book, sheet, r, c, typeof value === 'string' ? '' : typed)
          // The exact number is taken where the shown text was read as a number too, so 416.83 on
          // show becomes 416.8333 again.
          if (typeof value === 'string' || (value !== undefined && typeof cell.value === 'number')) cell.value = value
          // A format that comes from reading the typed text outranks the one from the markup.
          const look = isValuesOnly ? cell.format : { ...format, ...cell.format }
          const write = writeCell(sheet, r, c, {
            ...cell,
            link: typeof cell.value === 'string' ? link : undefined,
            format: look && Object.keys(look).length > 0 ? look : undefined,
          })
          writes.set(write[1], write)
          const over = typed === '' ? undefined : mergeOver(merged, r, c)
          const parted = over && partCells(sheet, over)
          if (parted) writes.set(parted[1], parted)
          const lines = typed.split('\n').length
          if (lines > 1)
            for (const grown of growRow(sheet, r, heightOf(typed, undefined, usualWidth))) writes.set(grown[1], grown)
          if (rows === 1 && cols === 1) continue
          // The cell's own position is left out: a span of 2 × 2 at C3 marks D3, C4 and D4.
          for (let y = 0; y < rows; y++) for (let x = 0; x < cols; x++) if (x + y > 0) covered.add(`${r + y} ${c + x}`)
          const area = { startRow: r, endRow: r + rows - 1, startCol: c, endCol: c + cols - 1 }
          const joined = mergeCells(sheet, area)
          if (!isValuesOnly) writes.set(joined[1], joined)
        }
      }
    finish(writes, table.length, width)
  }

  return {
    copied,
    copy,
    forget: () => copied.set(undefined),
    paste(data, isValuesOnly) {
      const plain = data.getData('text/plain')
      const own = copied.get()
      // Line ends and outer blanks are ignored, as they may change on the way through the system
      // clipboard.
      if (own && own.text.trim() === plain.replaceAll('\r', '').trim()) return pasteOwn(own, isValuesOnly)
      // A values-only paste of foreign content passes over the markup and takes the plain text.
      const table = isValuesOnly ? undefined : readMarkup(data.getData('text/html'))
      if (!table && !plain) return undefined
      const rows = readTabbedText(plain).map((line) => line.map((typed) => ({ text: typed, rows: 1, cols: 1 })))
      return pasteForeign(table ?? rows, isValuesOnly)
    },
  }
}
