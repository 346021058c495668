/*
 * Opens workbooks as a guest, with saving replaced by a mock, and checks what becomes of changes:
 * that they wait to be saved, reach the saved file and lead to new results. Each test builds its
 * stored data, opens the book and awaits `join` before it reads or changes anything. Changes go in
 * as lists of writes, each with a part, a key and a value.
 */
import { expect, test, vi } from 'vitest'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { cellAt, keyAt } from '~/modules/sheets/model/openSheet'
import { cellIn } from '~/modules/sheets/model/packedCells'
import { emptySheet } from '~/modules/sheets/model/sheet'
import { emptyBook, readStored } from '~/modules/sheets/model/storedData'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import { openBook } from './openBook'

// Vitest moves this above the imports, so openBook gets the mock as well. Each save succeeds with
// version 2.
vi.mock('~/modules/create/services/store/saveDesign', () => ({
  saveDesign: vi.fn(async () => ({ outcome: 'saved', version_number: 2 })),
}))

test('what somebody types who works alone waits to be saved', async () => {
  const [id, workspace_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const project = { id, workspace_id, name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data: emptyBook(), isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  const isDirty = () => book.session.persistence.state.get().isDirty
  // Without this check the test would also pass if joining alone made the book dirty.
  expect(isDirty()).toBe(false)
  const sheet = book.sheet()
  book.change(text('sheets:step.typing', 'Typing'), [['cells', keyIn(sheet, keyAt(sheet, 0, 0)), { value: 48 }]])
  expect(isDirty()).toBe(true)
})

test('an earlier version comes back on a protected sheet, too', async () => {
  const [id, workspace_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const project = { id, workspace_id, name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const [data, earlier] = [emptyBook(), emptyBook()]
  const [now, then] = [data.sheets[0]!, earlier.sheets[0]!]
  // The protection lies on the present state, the one that returnTo has to write over.
  Object.assign(now, { isProtected: true, cells: { A1: { value: 52 } } })
  // Both share an id, so they are two states of one sheet and not two sheets.
  Object.assign(then, { id: now.id, cells: { A1: { value: 48 } } })
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  book.returnTo(earlier)
  expect(cellAt(book.sheet(), 0, 0)?.value).toBe(48)
})

test('a version that is saved right after a change holds pivot tables that follow it', async () => {
  const [id, workspace_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const project = { id, workspace_id, name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const data = emptyBook()
  const source = data.sheets[0]!
  const cells = { A1: { value: 'Item' }, B1: { value: 'Price' }, A2: { value: 'Vase' }, B2: { value: 48 } }
  // One row for each item with the sum of its prices. The fields go by the names in the first row
  // of the source, A1 and B1.
  const config = { rowFields: ['Item'], columnFields: [], valueFields: [{ field: 'Price', aggregation: 'sum' }] }
  const pivot = { sheetId: source.id, first: 'A1', last: 'B2', config }
  Object.assign(source, { cells })
  // The pivot sheet starts without cells, so what the file holds for it has to come from the
  // source.
  data.sheets.push(Object.assign(emptySheet('Sums', 'sums'), { pivot }))
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  book.change(text('sheets:step.typing', 'Typing'), [['cells', keyIn(source, 'A2'), { value: 'Plate' }]])
  // Nothing waits between the change and the save, so a pivot table that followed only later would
  // not say "Plate" in the file.
  await book.session.saveDocument('manual')
  // The second argument of the last save is the file. Reading it back checks what would be stored,
  // not what the open book holds.
  const file = vi.mocked(saveDesign).mock.lastCall?.[1]
  const { sheets } = readStored(JSON.parse(await (file as Blob).text()))
  // Row 1, column 0 of the pivot sheet is the first item below the heading.
  expect(cellIn(sheets[1]!, 1, 0)?.value).toBe('Plate')
})

test('a result is told of once its function has arrived', async () => {
  const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data: emptyBook(), isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  const sheet = book.sheet()
  let seen: unknown
  // Keeps the value as it is at each notice, so a result that arrives without a notice would not
  // be seen.
  book.changed.subscribe(() => (seen = book.calculation.valueAt(sheet, 0, 0)))
  const cell = { value: null, formula: '=FACT(3)' }
  book.change(text('sheets:step.typing', 'Typing'), [['cells', keyIn(sheet, keyAt(sheet, 0, 0)), cell]])
  // Null rather than undefined shows that the change itself was told of, while FACT had no result
  // yet. Once the function is there, a further notice has to bring 3 × 2 × 1 = 6.
  expect(seen).toBeNull()
  await vi.waitFor(() => expect(seen).toBe(6))
})

test('formulas of a new workbook read texts as the company writes, also where the page hears of that later', async () => {
  const project = { id: crypto.randomUUID(), workspace_id: 'w', name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en-US', currency: 'AUD' }
  const book = openBook({ project, data: emptyBook(), isNew: true, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  const sheet = book.sheet()
  // This text is 3 February where the month comes first and 2 March where the day does, so the
  // result tells which order was used.
  const cell = { value: null, formula: '=MONTH("02/03/1991")' }
  book.change(text('sheets:step.typing', 'Typing'), [['cells', keyIn(sheet, keyAt(sheet, 0, 0)), cell]])
  const month = () => book.calculation.valueAt(sheet, 0, 0)
  expect(month()).toBe(2)
  // The cell is not written again: the new locale alone has to turn the result from 2 into 3.
  book.setCustoms({ ...customs, locale: 'en-AU' })
  expect(month()).toBe(3)
})
