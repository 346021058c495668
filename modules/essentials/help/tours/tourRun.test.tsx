import { afterEach, expect, it } from 'vitest'
import { advanceTour, leaveTour, onTourCompleted, startTours, tourRun } from './tourRun'
import { tours } from './tours'

const finish = () => tourRun.get().steps.forEach(() => advanceTour())
afterEach(() => {
  while (tourRun.get().status === 'running') advanceTour()
})

it('goes on to the queued tours by itself, and tells of each, the last time that the run is over', () => {
  const told: unknown[] = []
  const stop = onTourCompleted((id, end) => told.push([id, end]))
  window.history.pushState(null, '', '/home?day=2')
  startTours(tours, 'test')
  for (const _ of tours) finish()
  stop()
  expect(told).toEqual(
    tours.map(({ id }, index) => [id, { runEnded: index === tours.length - 1, returnTo: '/home?day=2' }]),
  )
  expect(tourRun.get()).toMatchObject({ status: 'idle', completedTourIds: tours.map(({ id }) => id) })
})

it('goes on where it was left', () => {
  startTours(tours, 'test')
  advanceTour()
  leaveTour()
  expect(tourRun.get().status).toBe('idle')
  startTours(tours, 'test')
  expect(tourRun.get().stepIndex).toBe(1)
})
