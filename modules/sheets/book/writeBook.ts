import type { Results } from '~/modules/sheets/calculation/calculate'
import { packedRows, storedFrame } from '~/modules/sheets/model/storedWorkbook'
import type { PackedRow } from '~/modules/sheets/model/sheet'
import type { Workbook } from '~/modules/sheets/model/workbook'
import { breathe } from '~/shared/drawing/svg/inSlices'

/** So much is written in a moment that nobody notices. */
const atOnce = 20_000
/** In milliseconds: a slice of work, and the rest after it, so that writing takes a twentieth of the time. */
const slice = 8
const pause = slice * 19

export const countCells = ({ sheets }: Pick<Workbook, 'sheets'>): number => {
  let count = 0
  for (const { cells } of sheets.values()) for (const row of cells.values()) count += row.size
  return count
}

type SheetInFile = { frame: object; rows: Iterable<PackedRow> }

/** The file of a workbook, written row by row. After each of them it may `rest`. */
export async function packBook(book: object, sheets: Iterable<SheetInFile>, rest: () => Promise<void>): Promise<Blob> {
  const pieces = [JSON.stringify({ ...book, sheetsByRow: [] }).slice(0, -2)]
  let [sheetBorder, rowBorder] = ['', '']
  for (const { frame, rows } of sheets) {
    pieces.push(sheetBorder, JSON.stringify({ ...frame, cells: [] }).slice(0, -2))
    rowBorder = ''
    for (const row of rows) {
      pieces.push(rowBorder, JSON.stringify(row))
      rowBorder = ','
      await rest()
    }
    pieces.push(']}')
    sheetBorder = ','
  }
  return new Blob([...pieces, ']}'], { type: 'application/json' })
}

type Open = {
  workbook: Workbook
  calculation: Results
  activeSheetId: string
  currency: string
  region?: string
}

/**
 * The file of a workbook. A large one is written while people work on; what they change meanwhile lies in the log of what is
 * written together, and comes with the next save. `isUrgent` is asked again and again: somebody may be leaving.
 */
export async function writeBook(
  { workbook, calculation, activeSheetId, currency, region }: Open,
  isUrgent: () => boolean,
): Promise<Blob> {
  const isLarge = countCells(workbook) > atOnce
  let since = performance.now()
  const rest = async () => {
    if (!isLarge || performance.now() - since < slice) return
    await (isUrgent() ? breathe() : new Promise((resolve) => setTimeout(resolve, pause)))
    since = performance.now()
  }
  // Each as it is when its turn comes.
  function* sheets(): Generator<SheetInFile> {
    for (const sheet of workbook.order())
      yield { frame: storedFrame(sheet), rows: packedRows(sheet, workbook, calculation) }
  }
  return packBook({ activeSheetId, currency, region }, sheets(), rest)
}
