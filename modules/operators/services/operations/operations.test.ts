/*
 * Pins down how `sortRuns` groups rows and how `writeDuration` words a time, against a fixed
 * clock.
 */
import { expect, it } from 'vitest'
import { sortRuns, writeDuration } from './operations'

const now = Date.parse('2026-05-04T12:00:00Z')
/**
 * Start and last update are the same moment, so `minutesAgo` is also how long the run has been
 * silent.
 */
const run = (id: string, kind: string, status: string, minutesAgo = 1, subject = '') => {
  const at = new Date(now - minutesAgo * 60_000).toISOString()
  return { id, kind, subject, operation: '', status, started_at: at, completed_at: null, updated_at: at }
}

it('tells of each kind of run by its newest one', () => {
  const rows = [
    run('a', 'health', 'running'),
    run('b', 'health', 'failed', 5),
    run('c', 'cutover', 'failed', 6, 'kiln-log'),
    run('d', 'cutover', 'completed', 7, 'other'),
    run('e', 'regions', 'running', 11),
    run('f', 'migrations', 'cancelled'),
  ]
  // b is hidden by the newer a, c and d differ in subject, e has been silent for 11 minutes, and f
  // belongs to no group.
  const { running, failed, done } = sortRuns(rows, now)
  const ids = [running, failed, done].map((some) => some.map(({ id }) => id).join(''))
  // One that has been silent for too long has broken off.
  expect(ids).toEqual(['a', 'ce', 'd'])
})

it('writes how long a run took', () => {
  expect([writeDuration(41_700, 'en'), writeDuration(185_000, 'en')]).toEqual(['42 sec', '3 min 5 sec'])
})
