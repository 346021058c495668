import { expect, it } from 'vitest'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { freshnessLabel } from './freshness'
import { addedUp, changeOf, roundSteps } from './insights'

const t = (_key: string, english: unknown, values: unknown) =>
  fillPlaceholders(String(english), (values ?? {}) as Record<string, string>)

it.each([
  ['2026-05-14T14:05:00', 'Updated today at 14:05', false],
  // 26 hours ago, on the day before.
  ['2026-05-13T13:00:00', 'Data through yesterday', false],
  ['2026-05-12T23:59:00', 'Data through May 12', false],
  ['2026-05-09T09:00:00', 'Data through May 9, 2026 — recent activity may be missing', true],
])('says how fresh the figures of %s are', (moment, label, isStale) =>
  expect(freshnessLabel(new Date(moment), t, 'en', new Date('2026-05-14T15:00:00'))).toEqual({ label, isStale }),
)

it.each([
  [0, 0, 0],
  [5, 0, undefined],
  [3, 4, -25],
  // What cost money before and saves some now has risen.
  [50, -100, 150],
])('%d after %d is a change of %s percent', (current, previous, change) =>
  expect(changeOf(current, previous)).toBe(change),
)

it.each([
  [0, 6300, [0, 2000, 4000, 6000]],
  [0, 5325, [0, 2000, 4000]],
  [-120, 40, [-100, -50, 0]],
  [0, 0, [0]],
])('draws lines between %d and %d at round amounts', (lowest, highest, steps) =>
  expect(roundSteps(lowest, highest)).toEqual(steps),
)

it('ends where the figure stands', () => expect(addedUp([150, 0, -10, 300]).at(-1)).toBe(440))
