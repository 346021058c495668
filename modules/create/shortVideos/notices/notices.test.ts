import { expect, it } from 'vitest'
import { groupNotificationsByDate } from './notices'

it('puts news into the first group that fits, and leaves out what is empty', () => {
  // A Thursday.
  const now = new Date('2026-03-05T09:00:00')
  const at = (created_at: string) => ({ created_at })
  const notices = ['2026-03-05T08:00:00', '2026-03-03T08:00:00', '2026-03-02T00:00:00', '2026-03-01T23:59:00'].map(at)
  const groups = groupNotificationsByDate(notices, now)
  expect(groups.map(({ label, notifications }) => [label, notifications.length])).toEqual([
    ['Today', 1],
    ['ThisWeek', 2],
    ['Earlier', 1],
  ])
  // Yesterday was the week before.
  expect(groupNotificationsByDate([at('2026-03-01T12:00:00')], new Date('2026-03-02T09:00:00'))[0]?.label).toBe(
    'Yesterday',
  )
  expect(groupNotificationsByDate([], now)).toEqual([])
})
