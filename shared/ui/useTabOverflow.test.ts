import { expect, it } from 'vitest'
import { fittingTabs } from './useTabOverflow'

it.each([
  ['all fit to the pixel, without room for "More"', 220, [100, 100], 2],
  ['the last one gives way to "More"', 219, [100, 100], 1],
  ['some fit beside "More"', 320, [100, 100, 100, 100], 2],
  ['one stays, however narrow it is', 30, [100, 100], 1],
])('%s', (_what, room, tabs, count) => {
  expect(fittingTabs(room, tabs, 60, 20)).toBe(count)
})
