const halfAnHour = 30 * 60_000

/** When to warn that a session ends; nothing for one that has no end. */
export function warningMoment(signedInAt: string | undefined, hours: number): number | undefined {
  const start = Date.parse(signedInAt ?? '')
  return hours > 0 && !Number.isNaN(start) ? start + hours * 3600_000 - halfAnHour : undefined
}

/** A browser's timer takes no more, and would fire at once. */
const longestWait = 2 ** 31 - 1

/** Runs something once at a moment, at once where that has passed. Answers how to call it off. */
export function runAt(moment: number, run: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const wait = () => {
    const rest = moment - Date.now()
    if (rest <= 0) return run()
    timer = setTimeout(wait, Math.min(rest, longestWait))
  }
  wait()
  return () => clearTimeout(timer)
}
