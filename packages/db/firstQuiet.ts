/** Told when the application is on screen. */
export const startedEvent = 'zorvex:started'

/** In milliseconds. */
const quiet = 1000
const longest = 5000

let over: Promise<void> | undefined

/**
 * The first page has network and processor to itself. That is over with the first touch, or once it has been on screen for a
 * second in which it fetched nothing and stood still.
 */
export function firstQuiet(): Promise<void> {
  over ??= new Promise((resolve) => {
    if (window.__appMounted) waitForQuiet(resolve)
    else addEventListener(startedEvent, () => waitForQuiet(resolve), { once: true })
  })
  return over
}

function waitForQuiet(end: () => void): void {
  const start = performance.now()
  let last = start
  const work = new PerformanceObserver(() => (last = performance.now()))
  const kinds = ['longtask', 'resource'].filter((kind) => PerformanceObserver.supportedEntryTypes.includes(kind))
  work.observe({ entryTypes: kinds })
  const look = () => {
    const now = performance.now()
    // A work that has just ended is not told of yet.
    if (work.takeRecords().length > 0) last = now
    const rest = Math.min(last + quiet, start + longest) - now
    if (rest > 0) {
      setTimeout(look, rest)
      return
    }
    work.disconnect()
    end()
  }
  look()
  for (const sign of ['pointerdown', 'keydown']) addEventListener(sign, end, { capture: true, once: true })
}
