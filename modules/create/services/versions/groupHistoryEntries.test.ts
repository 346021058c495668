import { expect, it } from 'vitest'
import { groupHistoryEntries } from './groupHistoryEntries'

const now = new Date(2026, 4, 14, 0, 2)

it.each([
  ['a moment ago, before midnight', new Date(2026, 4, 13, 23, 59), 'recent'],
  ['by a clock that is ahead', new Date(2026, 4, 14, 9), 'recent'],
  ['five minutes ago, before midnight', new Date(2026, 4, 13, 23, 57), 'previousSessions'],
])('groups what was done %s', (_, timestamp, label) => {
  expect(groupHistoryEntries([{ timestamp }], now)).toEqual([{ label, entries: [{ entry: { timestamp }, index: 0 }] }])
})

it('names only groups that hold something, and keeps the place of each entry', () => {
  const noon = new Date(2026, 4, 14, 12)
  const entries = [
    { timestamp: new Date(2026, 4, 1) },
    { timestamp: noon },
    { timestamp: new Date(2026, 4, 14, 9).toISOString() },
    { timestamp: noon.getTime() - 60_000 },
  ]
  const groups = groupHistoryEntries(entries, noon)
  expect(groups.map(({ label, entries: found }) => [label, found.map(({ index }) => index)])).toEqual([
    ['recent', [1, 3]],
    ['earlierToday', [2]],
    ['previousSessions', [0]],
  ])
  expect(groupHistoryEntries([], noon)).toEqual([])
})
