/*
 * Opens workbooks with an access token, which makes joining begin alone on a fresh document, where
 * each update marks the session as dirty. Both tests join before they act, as a change made
 * earlier would only wait in a list and not reach the cells.
 */
import { expect, test } from 'vitest'
import { emptyBook } from '~/modules/sheets/model/storedData'
import { cellAt, keyAt } from '~/modules/sheets/model/openSheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import { openBook } from './openBook'

test('what somebody types who works alone waits to be saved', async () => {
  const [id, workspace_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const project = { id, workspace_id, name: 'Prices', updated_at: '2026-08-03T09:00:00Z' }
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data: emptyBook(), isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  const isDirty = () => book.session.persistence.state.get().isDirty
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
  Object.assign(now, { isProtected: true, cells: { A1: { value: 52 } } })
  // Writes find their sheet by its id, so the earlier version has to share it for A1 to go from 52
  // back to 48 in place.
  Object.assign(then, { id: now.id, cells: { A1: { value: 48 } } })
  const customs = { locale: 'en', currency: 'EUR' }
  const book = openBook({ project, data, isReadOnly: false, customs, accessToken: 'guest' })
  await book.join()
  // This way skips the question whether a sheet is locked; an ordinary change would be refused
  // here and leave 52.
  book.returnTo(earlier)
  expect(cellAt(book.sheet(), 0, 0)?.value).toBe(48)
})
