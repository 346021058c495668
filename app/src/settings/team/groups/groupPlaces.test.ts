/*
 * Checks which change moveBetween derives from two places, and which changes take it back.
 */
import { expect, it } from 'vitest'
import type { TeamGroup } from './groupsData'
import { moveBetween } from './groupPlaces'

const group = (id: string, ...people: string[]): TeamGroup => ({
  id,
  name: id,
  description: null,
  color: null,
  people: people.map((user_id) => ({ user_id, role: 'member' })),
})
/**
 * 'priya' is in both groups from the start, so undoing a move from 'sales' to 'shop' must take
 * only 'jonas' out of 'shop' again.
 */
const groups = [group('sales', 'jonas', 'priya'), group('shop', 'priya')]

it('moves people between groups, and back without those who were there before', () => {
  expect(moveBetween(['jonas', 'priya'], 'sales', 'shop', groups)).toMatchObject({
    change: { groupIds: ['shop'], userIds: ['jonas', 'priya'], adds: true, from: 'sales' },
    undo: [
      { groupIds: ['sales'], userIds: ['jonas', 'priya'], adds: true },
      { groupIds: ['shop'], userIds: ['jonas'], adds: false },
    ],
  })
})

// The last two cases expect no change at all: neither 'all' nor 'none' is a group to change, and
// 'shop' to 'shop' leads nowhere.
it.each([
  ['all', 'shop', { groupIds: ['shop'], userIds: ['priya', 'aiko'], adds: true, from: undefined }],
  ['sales', 'none', { groupIds: ['sales'], userIds: ['priya', 'aiko'], adds: false }],
  ['all', 'none', undefined],
  ['shop', 'shop', undefined],
])('brings people from %s to %s', (from, to, change) => {
  expect(moveBetween(['priya', 'aiko'], from, to, groups)?.change).toEqual(change)
})
