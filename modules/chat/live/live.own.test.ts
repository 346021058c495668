import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createEventRateLimiter } from './createEventRateLimiter'
import { onOfflineGap } from './onOfflineGap'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('passes fifty events a second on at once, the newest of a flood in portions, and then all at once again', () => {
  const heard: number[] = []
  const states: boolean[] = []
  const { handler } = createEventRateLimiter<number>((event) => heard.push(event), {
    onStateChange: (isThrottled) => states.push(isThrottled),
  })
  for (let event = 0; event < 350; event++) handler(event)
  expect(heard).toHaveLength(50)
  vi.advanceTimersByTime(500)
  expect(heard.slice(50)).toEqual(Array.from({ length: 25 }, (_, index) => 150 + index))
  vi.advanceTimersByTime(5000)
  expect([heard.length, heard.at(-1), states]).toEqual([250, 349, [true, false]])
  handler(350)
  expect(heard.at(-1)).toBe(350)
})

it('does after an absence only what the longest threshold asks for that was reached', () => {
  const done: string[] = []
  const stop = onOfflineGap([
    { thresholdMs: 30_000, action: () => done.push('short') },
    { thresholdMs: 60_000, action: () => done.push('long') },
  ])
  const beAway = (time: number) => {
    window.dispatchEvent(new Event('offline'))
    vi.advanceTimersByTime(time)
    window.dispatchEvent(new Event('online'))
  }
  window.dispatchEvent(new Event('online'))
  for (const time of [10_000, 45_000, 90_000]) beAway(time)
  stop()
  beAway(90_000)
  expect(done).toEqual(['short', 'long'])
})
