import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createOnlineMonitor } from './onlineMonitor'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('finds the server again by itself after a failure that the browser knows nothing of', async () => {
  let isThere = false
  const isServerThere = vi.fn(async () => isThere)
  const monitor = createOnlineMonitor(isServerThere)
  const heard: boolean[] = []
  monitor.subscribe((isOnline) => heard.push(isOnline))
  monitor.reportNetworkFailure()
  monitor.reportNetworkFailure()
  await vi.advanceTimersByTimeAsync(5000)
  expect(isServerThere).toHaveBeenCalledTimes(1)
  isThere = true
  await vi.advanceTimersByTimeAsync(10_000)
  expect(heard).toEqual([false, true])
  await vi.advanceTimersByTimeAsync(120_000)
  expect(isServerThere).toHaveBeenCalledTimes(2)
})

it('takes no answer that was on its way when the line went for a connection', () => {
  const monitor = createOnlineMonitor(async () => true)
  monitor.start()
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  dispatchEvent(new Event('offline'))
  monitor.reportNetworkSuccess()
  expect(monitor.online).toBe(false)
  vi.advanceTimersByTime(2000)
  monitor.reportNetworkSuccess()
  expect(monitor.online).toBe(true)
  monitor.stop()
  vi.restoreAllMocks()
})
