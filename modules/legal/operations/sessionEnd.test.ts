import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { runAt, warningMoment } from './sessionEnd'

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-01-01T08:00:00Z') }))
afterEach(() => void vi.useRealTimers())

it.each([
  ['half an hour before the end', 12, 11.5],
  ['also weeks ahead, beyond what a timer of the browser takes', 24 * 40, 24 * 40 - 0.5],
])('warns once: %s', (_what, hours, warned) => {
  const warn = vi.fn()
  runAt(warningMoment('2026-01-01T08:00:00Z', hours)!, warn)
  vi.advanceTimersByTime(warned * 3600_000 - 1)
  expect(warn).not.toHaveBeenCalled()
  vi.advanceTimersByTime(24 * 3600_000)
  expect(warn).toHaveBeenCalledTimes(1)
})

it('warns at once where the moment has passed, and never of sessions without an end', () => {
  const warn = vi.fn()
  runAt(warningMoment('2025-12-31T20:00:00Z', 12)!, warn)
  expect(warn).toHaveBeenCalledTimes(1)
  expect(warningMoment('2026-01-01T08:00:00Z', 0)).toBeUndefined()
  expect(warningMoment(undefined, 12)).toBeUndefined()
})
