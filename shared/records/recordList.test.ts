import { expect, it } from 'vitest'
import { conditionsOf } from './filters'
import { readListState, writeListState, type RecordList } from './recordList'

const label = { key: 'any', english: 'Any' }
const list: RecordList = {
  id: 'firings',
  name: label,
  href: '/firings',
  sort: '-created_at',
  views: ['board', 'table'],
  filters: [
    { id: 'kiln', kind: 'choice', label },
    { id: 'note', kind: 'text', label },
    { id: 'fired', kind: 'days', label, column: 'fired_at', isInstant: true },
    { id: 'due', kind: 'days', label },
  ],
}

it('opens the same list from its address', () => {
  const state = {
    search: 'blue & 100 %',
    filters: { kiln: ['big, old', 'small'], due: ['2026-05-01..'] },
    sort: 'temperature',
    page: 2,
    view: 'table',
  }
  const address = String(writeListState(list, state))
  expect(readListState(list, new URLSearchParams(address))).toEqual(state)
})

it.each(['page=-4&view=cards&sort=', 'page=none&kiln=&other=1'])('makes the best of the address "%s"', (address) => {
  const first = { search: '', filters: {}, sort: '-created_at', page: 0, view: 'board' }
  expect(readListState(list, new URLSearchParams(address))).toEqual(first)
})

it('asks the database for exactly what was chosen', () => {
  const values = { kiln: ['big, old', 'the "new"'], note: ['50%_'], due: ['2026-05-01..2026-05-31'] }
  expect(conditionsOf(list.filters, values)).toEqual([
    ['kiln', 'in', '("big, old","the \\"new\\"")'],
    ['note', 'ilike', '%50\\%\\_%'],
    ['due', 'gte', '2026-05-01'],
    ['due', 'lte', '2026-05-31'],
  ])
})

it('takes a day of instants from its first moment to its last', () => {
  const [from, to] = conditionsOf(list.filters, { fired: ['2026-05-14..2026-05-14'] })
  expect(Date.parse(to![2]) - Date.parse(from![2])).toBe(24 * 3600_000)
})
