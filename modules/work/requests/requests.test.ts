/*
 * Checks the pure parts of requests: what survives of stored board preferences, how hours turn
 * into days and back, and how form fields get their stored names. Nothing here renders or reads
 * the database.
 */
import { expect, it } from 'vitest'
import { readRequestBoardPreferences, sanitizeColumnOverrides } from './requests'
import { fieldDraft, hoursOf, spanOf, storedFields } from './requestTypeForm'

it.each([
  ['nothing stored', undefined, {}],
  ['a list', ['new'], {}],
  ['blanks as a name and a short colour', { new: { title: '  ', color: '#12345' } }, {}],
  ['a colour alone', { accepted: { color: '#ABCDEF', title: 7 } }, { accepted: { color: '#ABCDEF' } }],
  ['a name as it was typed', { closed: { title: ' Over ' } }, { closed: { title: ' Over ' } }],
  ['a column that is no more', { paused: { title: 'Paused' }, new: null }, {}],
])('keeps of own names and colours what means something: %s', (_what, stored, kept) => {
  expect(sanitizeColumnOverrides(stored)).toEqual(kept)
})

it('shows every column once, whatever an earlier version has stored', () => {
  // "paused" is no column and falls out, the doubled "closed" counts once, and the five missing
  // ones follow in their usual order.
  expect(
    readRequestBoardPreferences({ visibleColumns: ['closed', 'paused'], columnOrder: ['closed', 'closed'] }),
  ).toEqual({
    statsMode: 'compact',
    visibleColumns: ['closed'],
    columnOrder: ['closed', 'new', 'accepted', 'escalated', 'completed', 'rejected'],
    columnOverrides: {},
  })
})

it.each([
  [48, false, 2, 'days'],
  [48, true, 6, 'days'],
  [12, true, 12, 'hours'],
  [null, true, null, 'hours'],
])('says %s hours as people do, of working time only: %s', (hours, isBusiness, value, unit) => {
  const span = spanOf(hours, isBusiness)
  expect(span).toEqual({ value, unit })
  // The way back has to give the same hours, or opening and saving a type would change its
  // deadlines.
  expect(hoursOf(span, isBusiness)).toBe(hours)
})

it('names new fields after what people call them, and gives each a place of its own', () => {
  const field = { ...fieldDraft(), options: ' a, ,b' }
  const stored = storedFields([
    { ...field, label: 'Machine' },
    { ...field, label: 'Cost  Centre' },
    { ...field, label: 'Kiln', name: 'machine' },
    { ...field, label: ' ' },
  ])
  // "Kiln" already owns "machine", so the new field before it becomes "machine_2". The blank label
  // is gone, which leaves three of four.
  expect(stored.map(({ field_name }) => field_name)).toEqual(['machine_2', 'cost_centre', 'machine'])
  expect(stored[0]?.options_json).toEqual(['a', 'b'])
})
