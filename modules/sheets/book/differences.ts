import { cellKey } from '~/modules/sheets/model/address'
import { nameOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { chosenPart } from '~/modules/sheets/model/numberLook'
import { type Cell, emptySheet, type Sheet, type SpreadsheetData } from '~/modules/sheets/model/sheet'
import { openStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook, keyIn, type Workbook } from '~/modules/sheets/model/workbook'

/** All that a sheet holds, by the keys under which it is written. */
export function* entriesOf(sheet: OpenSheet): Generator<Write> {
  const { rows, cols } = sheet
  for (const [row, cells] of sheet.cells)
    for (const [col, cell] of cells) yield ['cells', keyIn(sheet, cellKey(row, col)), cell]
  for (const [id, place] of rows.places) yield ['rows', keyIn(sheet, id), place]
  for (const [id, place] of cols.places) yield ['cols', keyIn(sheet, id), place]
  for (const [id, size] of rows.sizes) yield ['rowHeights', keyIn(sheet, id), size]
  for (const [id, size] of cols.sizes) yield ['colWidths', keyIn(sheet, id), size]
  for (const [name, value] of sheet.settings) yield ['settings', keyIn(sheet, name), value]
  for (const [first, last] of sheet.merges) yield ['settings', keyIn(sheet, `merge:${first}`), last]
  for (const [id, rule] of sheet.rules) yield ['settings', keyIn(sheet, `rule:${id}`), rule]
  for (const [id, chart] of sheet.charts) yield ['settings', keyIn(sheet, `chart:${id}`), chart]
  for (const id of rows.hidden) yield ['settings', keyIn(sheet, `hiddenRow:${id}`), true]
  for (const id of cols.hidden) yield ['settings', keyIn(sheet, `hiddenCol:${id}`), true]
  for (const [id, format] of rows.formats) yield ['settings', keyIn(sheet, `rowFormat:${id}`), format]
  for (const [id, format] of cols.formats) yield ['settings', keyIn(sheet, `colFormat:${id}`), format]
}

const isFormula = (value: unknown): value is Cell => typeof value === 'object' && value !== null && 'formula' in value

/** The last result beside a formula says nothing about a difference, nor does the look that follows from it. */
const signOf = (value: unknown): string =>
  JSON.stringify(isFormula(value) ? { ...value, value: null, format: chosenPart(value.format) } : value)

/** All that a stored sheet holds, to be written into an open workbook. */
export function differencesOfSheet(stored: Sheet, workbook: Workbook): Write[] {
  const target = createWorkbook()
  // Its formulas may read the others.
  const others = workbook.order().map((sheet) => emptySheet(nameOf(sheet), sheet.id))
  openStored(target, { sheets: [...others, stored], activeSheetId: stored.id })
  const open = target.sheets.get(stored.id)
  return open ? [...entriesOf(open)] : []
}

/** What has to be written to turn the open workbook into a stored one. */
export function differences(workbook: Workbook, wanted: SpreadsheetData): Write[] {
  const target = createWorkbook()
  openStored(target, wanted)
  const writes: Write[] = [['workbook', 'order', wanted.sheets.map(({ id }) => id)]]
  for (const sheet of target.sheets.values())
    for (const [part, key, value] of entriesOf(sheet))
      if (signOf(workbook.read(part, key)) !== signOf(value)) writes.push([part, key, value])
  for (const sheet of workbook.sheets.values())
    for (const [part, key] of entriesOf(sheet)) if (target.read(part, key) === null) writes.push([part, key, null])
  return writes
}
