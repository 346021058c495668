import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { limitTime } from './patience'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('ends what works for too long, and gives more time to what could not work meanwhile', () => {
  let worked = 0
  const [slow, held, quick] = [vi.fn(), vi.fn(), vi.fn()]
  limitTime(3000, slow, () => worked)
  limitTime(3000, quick, () => worked).stop()
  worked = 3000
  vi.advanceTimersByTime(3000)
  expect([slow.mock.calls.length, quick.mock.calls.length]).toEqual([1, 0])

  limitTime(3000, held, () => worked)
  worked += 1500
  vi.advanceTimersByTime(3000)
  expect(held).not.toHaveBeenCalled()
  vi.advanceTimersByTime(6000)
  expect(held).toHaveBeenCalledOnce()
})
