import type { Caller } from './database'

/** The milliseconds that one transaction of a person may take. The backend itself takes as long as it needs. */
export const patienceFor = ({ role }: Caller) => (role === 'service_role' ? 0 : 3000)

/** A timer that comes later than this was held up with the whole machine, as by a laptop that slept. */
const late = 500

/** Calls `end` unless the work is over in time, and gives a query that slept along with the machine its time once more. */
export function limitTime(limit: number, end: () => void): { stop: () => void } {
  const start = (onTime: () => void) => setTimeout(onTime, limit)
  const due = Date.now() + limit
  let timer = start(() => {
    if (Date.now() > due + late) timer = start(end)
    else end()
  })
  return { stop: () => clearTimeout(timer) }
}

/** In the words of a database server that ends a query by itself. */
export const tookTooLong = () =>
  Object.assign(new Error('canceling statement due to statement timeout'), { code: '57014' })

const shortest = 10_000
const longest = 600_000

type Pause = { length: number; until: number }
const pauses = new Map<string, Pause>()

const pauseAfter = (former: Pause | undefined, now: number): Pause => {
  const isAgain = former && now < former.until + longest
  const length = isAgain ? Math.min(former.length * 2, longest) : shortest
  return { length, until: now + length }
}

/** Who sent a request. What the server asks by itself in somebody's name, for live updates, is no request of theirs. */
export const senderOf = ({ claims, from }: Caller) =>
  from === undefined ? '' : typeof claims.sub === 'string' ? claims.sub : from

/**
 * Whoever's query had to be ended waits before the next one, each time twice as long, so that nobody keeps the database
 * busy by asking again.
 */
export function checkPause(caller: Caller): void {
  if (Date.now() < (pauses.get(senderOf(caller))?.until ?? 0)) {
    throw Object.assign(new Error('Your last request took too long. Try again in a moment.'), { code: 'PT429' })
  }
}

export async function patiently<T>(caller: Caller, work: () => Promise<T>): Promise<T> {
  checkPause(caller)
  const sender = senderOf(caller)
  try {
    return await work()
  } catch (error) {
    if (sender && error instanceof Error && 'code' in error && error.code === '57014') {
      for (const [name, { until }] of pauses) if (until + longest < Date.now()) pauses.delete(name)
      pauses.set(sender, pauseAfter(pauses.get(sender), Date.now()))
    }
    throw error
  }
}
