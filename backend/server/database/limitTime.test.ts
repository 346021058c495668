import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { limitTime } from './patience'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('ends what takes too long, and not at once what slept along with the machine', () => {
  const [slow, asleep, quick] = [vi.fn(), vi.fn(), vi.fn()]
  limitTime(3000, slow)
  limitTime(3000, quick).stop()
  vi.advanceTimersByTime(3000)
  expect([slow.mock.calls.length, quick.mock.calls.length]).toEqual([1, 0])

  limitTime(3000, asleep)
  vi.setSystemTime(Date.now() + 60_000)
  vi.advanceTimersByTime(3000)
  expect(asleep).not.toHaveBeenCalled()
  vi.advanceTimersByTime(3000)
  expect(asleep).toHaveBeenCalledOnce()
})
