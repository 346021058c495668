/*
 * Checks the pure rules behind the console: the periods on offer, the validation of a schedule,
 * the time of its next run and the pace of a run. Times are passed in as fixed values, so the
 * results do not depend on the day of testing.
 */
import { expect, it } from 'vitest'
import { migrationPeriods, nextRunOf, paceOf, scheduleProblem } from './contactMigration'

it('offers the new year in January, and none before 2015', () => {
  // Months count from 0, so this is 1 January 2026. The last assertion starts from 31 May: three
  // months back would be 31 February, and the expected start is 28 February.
  const periods = migrationPeriods(new Date(2026, 0, 1, 9))
  expect(periods.slice(0, 5).map(({ value }) => value)).toEqual(['all', '3m', '6m', '12m', 'year_2026'])
  expect(periods.at(-1)?.value).toBe('year_2015')
  expect(migrationPeriods(new Date(2026, 4, 31, 9))[1]?.startDate).toEqual(new Date(2026, 1, 28, 9))
})

/**
 * A valid schedule, with the strictest policy already confirmed, so that each case below needs to
 * name only what it changes.
 */
const complete = {
  workspaceId: 'w1',
  region: 'us-east',
  name: 'Studio',
  enabled: true,
  intervalHours: 24,
  selectedTypes: ['files'],
  conflictPolicy: 'source_wins',
  isOverwriteConfirmed: true,
}

it.each([
  [{}, undefined],
  [{ workspaceId: '  ', region: undefined }, 'Pick or enter a workspace id'],
  [{ region: undefined }, "Couldn't resolve the workspace's region — pick it from the migrated-workspace list"],
  [{ selectedTypes: [], isOverwriteConfirmed: false }, 'Select at least one data type'],
  [{ isOverwriteConfirmed: false }, 'Confirm the overwrite warning first'],
  [{ isOverwriteConfirmed: false, conflictPolicy: 'here_wins' }, undefined],
])('checks a schedule with %j', (change, problem) => {
  // The cases with two faults fix the order of the checks: workspace before region, and data types
  // before confirmation.
  expect(scheduleProblem({ ...complete, ...change })).toBe(problem)
})

const now = new Date('2026-05-04T10:00:00Z')
const later = '2026-05-04T16:00:00.000Z'
it.each([
  [false, { enabled: true, next_run_at: later }, null],
  [true, null, now.toISOString()],
  [true, { enabled: true, next_run_at: later }, later],
  [true, { enabled: true, next_run_at: '2026-05-03T16:00:00Z' }, now.toISOString()],
  [true, { enabled: false, next_run_at: later }, now.toISOString()],
])('runs next, when %s after %j, at %s', (enabled, before, next) => {
  // A stored time is kept only if the schedule was already enabled and that time is still ahead. A
  // new, overdue or newly enabled schedule runs at once, and a disabled one has no next run.
  expect(nextRunOf(enabled, before, now)).toBe(next)
})

it('tells the pace of a run, and nothing of the rest before anything has come', () => {
  // 5000 contacts in the ten minutes before `now` make 500 a minute, so the remaining 1000 take 2
  // minutes. With none fetched the pace is 0, and no time left can be derived.
  const run = { started_at: '2026-05-04T09:50:00Z', contacts_fetched: 5000 }
  expect(paceOf(run, 1000, now)).toEqual({ aMinute: 500, minutesLeft: 2 })
  expect(paceOf({ ...run, contacts_fetched: 0 }, 1000, now).minutesLeft).toBeUndefined()
})
