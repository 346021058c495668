import { expect, it, vi } from 'vitest'

const line = vi.hoisted(() => ({ isLost: true }))
vi.mock('@supabase/realtime-js', () => ({
  RealtimeClient: class {
    constructor() {
      if (line.isLost) throw new TypeError('Failed to fetch dynamically imported module')
    }
    setAuth = async () => undefined
  },
}))
// Pages begin with it, to be light.
vi.mock('./backendClient', async () => {
  const { RealtimeClient } = await import('./realtimeStandIn')
  return { backendClient: { realtime: new RealtimeClient('ws://127.0.0.1', {}), auth: { onAuthStateChange: vi.fn() } } }
})

it('opens channels also on a page that lost its connection just then', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  const { whenRealtime } = await import('./realtime')
  const close = vi.fn<() => void>()
  const open = vi.fn(() => close)
  const givenUp = vi.fn(() => close)
  const stop = whenRealtime(open)
  const giveUp = whenRealtime(givenUp)
  await vi.advanceTimersByTimeAsync(2000)
  expect(open).not.toHaveBeenCalled()
  line.isLost = false
  giveUp()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(open).toHaveBeenCalledOnce()
  stop()
  expect(close).toHaveBeenCalledOnce()
  expect(givenUp).not.toHaveBeenCalled()
  vi.useRealTimers()
})
