type Options = {
  /** So many a second are passed on at once. */
  maxRate?: number
  batchInterval?: number
  maxQueue?: number
  onStateChange?: (isThrottled: boolean, level: 0 | 1) => void
}

/** Passes events on as they come; a flood of them in small portions, and without the oldest where it does not end. */
export function createEventRateLimiter<Event>(
  deliver: (event: Event) => void,
  { maxRate = 50, batchInterval = 500, maxQueue = 200, onStateChange }: Options = {},
) {
  /** When the last events were passed on, the oldest at `next`. */
  const times: number[] = []
  let next = 0
  let queue: Event[] = []
  let drain: ReturnType<typeof setInterval> | undefined

  const stop = () => {
    clearInterval(drain)
    drain = undefined
    queue.splice(0).forEach(deliver)
  }
  const deliverSome = () => {
    queue.splice(0, Math.ceil(maxRate / 2)).forEach(deliver)
    if (queue.length >= Math.ceil(maxRate / 4)) return
    stop()
    onStateChange?.(false, 0)
  }
  const handler = (event: Event) => {
    const now = Date.now()
    if (!drain && now - (times[next] ?? -Infinity) >= 1000) {
      times[next] = now
      next = (next + 1) % maxRate
      return deliver(event)
    }
    queue = [...queue.slice(-(maxQueue - 1)), event]
    if (drain) return
    drain = setInterval(deliverSome, batchInterval)
    onStateChange?.(true, 1)
  }
  return { handler, cleanup: stop }
}
