/*
 * Pins the English wording of the region helpers: the age of a sync, the state of a cell and the
 * summary of a push. Time is fixed and passed in, so the results do not depend on the clock.
 */
import { expect, it } from 'vitest'
import { formatSyncAge, stateOfCell, tellAttempts } from './regions'

/**
 * Returns the English text with its placeholders filled in, so the tests need no translations.
 */
const t = (_: string, english: string, values: Record<string, number> = {}) =>
  english.replace(/\{\{(\w+)\}\}/g, (__, name: string) => String(values[name]))

const now = Date.parse('2026-05-04T12:00:00Z')
const ago = (seconds: number) => formatSyncAge(new Date(now - seconds * 1000).toISOString(), now, t)

it('says how long ago a region was asked', () => {
  // The values sit on the edges: a future time counts as 0 seconds, 89 seconds round down to 1
  // minute and 90 up to 2, and days begin at 48 hours.
  expect([-5, 59, 89, 90, 47 * 3600, 48 * 3600].map(ago)).toEqual([
    'synced 0s ago',
    'synced 59s ago',
    'synced 1m ago',
    'synced 2m ago',
    'synced 47h ago',
    'synced 2d ago',
  ])
  // No time and an unreadable time read the same.
  expect([null, 'soon'].map((time) => formatSyncAge(time, now, t))).toEqual(['never synced', 'never synced'])
})

it.each([
  [undefined, 'not synced'],
  [{ is_deployed: false, matches_canonical: null }, 'not deployed'],
  [{ is_deployed: true, matches_canonical: false }, 'drift'],
  [{ is_deployed: true, matches_canonical: true }, 'in sync'],
  [{ is_deployed: true, matches_canonical: null }, 'deployed (no canonical hash)'],
])('shows %j as "%s"', (cell, label) => {
  expect(stateOfCell(cell).label.english).toBe(label)
})

it('says region by region what became of a push', () => {
  const attempts = [
    { region: 'eu', success: true, skipped: true },
    { region: 'us', success: false, skipped: false, error: 'timeout' },
  ]
  expect(tellAttempts(attempts, t)).toBe('eu: already in sync · us: failed — timeout')
})
