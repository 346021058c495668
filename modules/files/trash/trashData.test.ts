import { expect, it } from 'vitest'
import { daysLeftInBin } from '~/shared/records/binDays'
import { trashItemOf } from './trashData'

it('counts the days that are left, and names what has no name', () => {
  const item = trashItemOf({
    id: '1',
    entity_type: 'page',
    name: '  ',
    deleted_at: '2026-05-01T10:00:00Z',
    metadata: null,
  })
  expect(item).toMatchObject({ name: 'Untitled', expires_at: '2026-05-31T10:00:00.000Z', metadata: {} })
  // The clock of the browser may be behind.
  expect([1, 2, 30, 40].map((day) => daysLeftInBin(item.deleted_at, new Date(Date.UTC(2026, 4, day, 9))))).toEqual([
    30, 30, 2, 0,
  ])
})
