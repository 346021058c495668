import type { Book } from '~/modules/sheets/book/openBook'
import { differencesOfSheet, entriesOf } from '~/modules/sheets/book/differences'
import { firstSelection } from '~/modules/sheets/book/selection'
import { nameOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { writeStored } from '~/modules/sheets/model/storedWorkbook'
import { keyIn, sheetsInSight } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'

const orderOf = (book: Book) => book.workbook.order().map(({ id }) => id)
const writeOrder = (ids: string[]): Write => ['workbook', 'order', ids]

/** A name that no other sheet has: "Prices 2". */
export function freeName(book: Book, wanted: string, own?: OpenSheet, others: string[] = []): string {
  const names = book.workbook.order().flatMap((sheet) => (sheet === own ? [] : nameOf(sheet)))
  const taken = new Set([...names, ...others].map((name) => name.toLowerCase()))
  const plain = wanted
    .trim()
    .replaceAll(/[[\]*?:\\/]/g, ' ')
    .slice(0, 100)
  if (!taken.has(plain.toLowerCase())) return plain
  let count = 2
  while (taken.has(`${plain} ${count}`.toLowerCase())) count++
  return `${plain} ${count}`
}

/** One begins at its first cell. */
function openNew(book: Book, id: string): void {
  book.sheetId.set(id)
  book.selection.set(firstSelection(book.sheet()))
}

export function addSheet(book: Book, name: string): void {
  const id = crypto.randomUUID()
  const ids = orderOf(book)
  ids.splice(ids.indexOf(book.sheetId.get()) + 1, 0, id)
  const isDone = book.change(text('sheets:step.addSheet', 'Add sheet'), [
    ['settings', keyIn(id, 'name'), freeName(book, name)],
    writeOrder(ids),
  ])
  if (isDone) openNew(book, id)
}

export function renameSheet(book: Book, sheet: OpenSheet, name: string): void {
  const free = freeName(book, name, sheet)
  if (free && free !== nameOf(sheet))
    book.change(text('sheets:step.renameSheet', 'Rename sheet'), [['settings', keyIn(sheet, 'name'), free]])
}

export function moveSheet(book: Book, sheet: OpenSheet, to: number): void {
  const ids = orderOf(book).filter((id) => id !== sheet.id)
  ids.splice(Math.max(0, to), 0, sheet.id)
  book.change(text('sheets:step.moveSheet', 'Move sheet'), [writeOrder(ids)])
}

export function duplicateSheet(book: Book, sheet: OpenSheet, name: string): void {
  const { sheets } = writeStored(book.workbook, book.calculation, sheet.id)
  const stored = sheets.find(({ id }) => id === sheet.id)
  if (!stored) return
  const id = crypto.randomUUID()
  const ids = orderOf(book)
  ids.splice(ids.indexOf(sheet.id) + 1, 0, id)
  const copy = { ...stored, id, name: freeName(book, name), isProtected: undefined, isHidden: undefined }
  const isDone = book.change(text('sheets:step.duplicateSheet', 'Duplicate sheet'), [
    ...differencesOfSheet(copy, book.workbook),
    writeOrder(ids),
  ])
  if (isDone) openNew(book, id)
}

/** Nobody has a tab for it then who may only read. Whoever had it open goes on to another one. */
export function hideSheet(book: Book, sheet: OpenSheet, isHidden: boolean): void {
  const label = isHidden ? text('sheets:step.hide', 'Hide') : text('sheets:step.show', 'Show')
  const isDone = book.change(label, [['settings', keyIn(sheet, 'isHidden'), isHidden || null]])
  const [first] = sheetsInSight(book.workbook)
  if (isDone && isHidden && first && sheet.id === book.sheetId.get()) openNew(book, first.id)
}

/** With all that it holds, so that nothing of it is stored any more. */
export function deleteSheet(book: Book, sheet: OpenSheet): void {
  const ids = orderOf(book)
  if (ids.length < 2) return
  const emptied = Array.from(entriesOf(sheet), ([part, key]): Write => [part, key, null])
  book.change(text('sheets:step.deleteSheet', 'Delete sheet'), [
    writeOrder(ids.filter((id) => id !== sheet.id)),
    ...emptied,
  ])
}
