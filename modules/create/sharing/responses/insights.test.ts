import { expect, it } from 'vitest'
import { clockOf, countReactions, insightsByScreen, latestByPerson } from './insights'

it('lists screens in their order, and last those that are gone from the design', () => {
  const clicks = ['gone', 'b', 'a', 'b'].map((page_id) => ({ page_id, emoji: '🔥' }))
  const pages = ['a', 'x', 'b'].map((page_id) => ({ page_id }))
  const times = new Map([
    ['lost', 9],
    ['x', 5],
  ])
  const screens = insightsByScreen({ pages, times, reactions: countReactions(clicks) })
  expect(screens.map(({ page_id, number, dwell, reactions }) => [page_id, number, dwell, reactions[0]?.count])).toEqual(
    [
      ['a', 1, 0, 1],
      ['x', 2, 5, undefined],
      ['b', 3, 0, 2],
      ['gone', 4, 0, 1],
      ['lost', 5, 9, undefined],
    ],
  )
})

it.each([
  [400, '0:00'],
  [212_400, '3:32'],
  [3_605_000, '1:00:05'],
])('writes %i milliseconds as %s', (time, clock) => expect(clockOf(time)).toBe(clock))

it('counts the last decision of each person', () => {
  const given = (status: string, anonymous_id: string | null, author_name = 'Guest') => {
    return { status, anonymous_id, author_name, user_id: null }
  }
  const rows = [given('approved', 'i'), given('approved', null, 'Lina'), given('changes_requested', 'i')]
  expect(latestByPerson(rows)).toEqual(rows.slice(0, 2))
})
