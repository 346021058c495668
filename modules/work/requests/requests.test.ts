import { expect, it } from 'vitest'
import { readRequestBoardPreferences, sanitizeColumnOverrides } from './requests'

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
  expect(
    readRequestBoardPreferences({ visibleColumns: ['closed', 'paused'], columnOrder: ['closed', 'closed'] }),
  ).toEqual({
    visibleColumns: ['closed'],
    columnOrder: ['closed', 'new', 'accepted', 'escalated', 'completed', 'rejected'],
    columnOverrides: {},
  })
})
