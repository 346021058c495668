import { expect, it } from 'vitest'
import {
  beginInteraction,
  blockedMsBetween,
  endInteraction,
  enableMetrics,
  metricsSnapshot,
  noteLongTask,
  recordTiming,
} from './metrics'

it('sums up what was measured, and nothing while it is off', () => {
  recordTiming('encode', 500)
  enableMetrics(true)
  for (let sample = 1; sample <= 20; sample++) recordTiming('encode', sample)
  expect(metricsSnapshot().timings).toMatchObject([{ name: 'encode', lastMs: 20, avgMs: 10.5, p95Ms: 20, maxMs: 20 }])
  for (let sample = 0; sample < 300; sample++) recordTiming('encode', 2)
  expect(metricsSnapshot().timings).toMatchObject([{ avgMs: 2, maxMs: 20 }])
})

it('tells long tasks during an interaction from others', () => {
  beginInteraction('drag')
  noteLongTask({ startTime: 100, duration: 60 })
  endInteraction()
  expect(metricsSnapshot()).toMatchObject({ longTasks: 1, longTasksOutside: 0, longestTaskMs: 60 })
  expect(blockedMsBetween(130, 200)).toBe(30)
})
