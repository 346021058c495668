/*
 * Folds conversation ids through visit and checks the list and position: opening 'b' twice in a
 * row adds one entry, and opening 'd' from position 0 drops 'b' and 'c'.
 */
import { expect, it } from 'vitest'
import { visit, type Visits } from './useChatNavigationHistory'

it('forgets what one had gone back from as soon as another conversation opens', () => {
  const open = (from: Visits, ...ids: string[]) => ids.reduce(visit, from)
  const seen = open({ ids: [], at: -1 }, 'a', 'b', 'b', 'c')
  expect(seen).toEqual({ ids: ['a', 'b', 'c'], at: 2 })
  expect(open({ ...seen, at: 0 }, 'd')).toEqual({ ids: ['a', 'd'], at: 1 })
  expect(open({ ...seen, at: 1 }, 'b')).toEqual({ ids: ['a', 'b', 'c'], at: 1 })
})
