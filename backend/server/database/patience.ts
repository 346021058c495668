import { BroadcastChannel } from 'node:worker_threads'
import { networkOf } from '~/backend/server/networkOf'
import type { Caller } from './database'

/** The milliseconds that one transaction of a person may take. The backend itself takes as long as it needs. */
export const patienceFor = ({ role }: Caller) => (role === 'service_role' ? 0 : 3000)

/** The milliseconds for which this process has worked. */
function workedFor(): number {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

/**
 * Calls `end` unless the work is over in time. On a busy machine, or one that slept meanwhile, it gets only a part of the
 * time: what counts is for how long this process could work. What only waits ends after three times the limit.
 */
export function limitTime(limit: number, end: () => void, worked = workedFor): { stop: () => void } {
  const before = worked()
  const wait = (times: number): NodeJS.Timeout =>
    setTimeout(() => {
      if (times === 1 || worked() - before >= 0.9 * limit) end()
      else timer = wait(times - 1)
    }, limit)
  let timer = wait(3)
  return { stop: () => clearTimeout(timer) }
}

/** In the words of a database server that ends a query by itself. */
export const tookTooLong = () =>
  Object.assign(new Error('canceling statement due to statement timeout'), { code: '57014' })

const shortest = 10_000
const longest = 600_000

type Pause = { length: number; until: number }
const pauses = new Map<string, Pause>()

/** All threads of a server let somebody wait. */
const told = new BroadcastChannel('pauses')
told.unref()
told.onmessage = (message) => {
  const [sender, pause] = (message as { data: [string, Pause] }).data
  pauses.set(sender, pause)
}

const pauseAfter = (former: Pause | undefined, now: number): Pause => {
  const isAgain = former && now < former.until + longest
  const length = isAgain ? Math.min(former.length * 2, longest) : shortest
  return { length, until: now + length }
}

/** Who sent a request. What the server asks by itself in somebody's name, for live updates, is no request of theirs. */
export const senderOf = ({ claims, from }: Caller) =>
  from === undefined ? '' : typeof claims.sub === 'string' ? claims.sub : networkOf(from)

/** Whether a sender has to wait, or content that took too long. */
export const hasToWait = (name: string) => Date.now() < (pauses.get(name)?.until ?? 0)

/**
 * Whoever's query had to be ended waits before the next one, each time twice as long, so that nobody keeps the database
 * busy by asking again.
 */
export function checkPause(caller: Caller): void {
  if (hasToWait(senderOf(caller))) {
    throw Object.assign(new Error('Your last request took too long. Try again in a moment.'), { code: 'PT429' })
  }
}

export function letWait(name: string): void {
  if (!name) return
  for (const [other, { until }] of pauses) if (until + longest < Date.now()) pauses.delete(other)
  const pause = pauseAfter(pauses.get(name), Date.now())
  pauses.set(name, pause)
  told.postMessage([name, pause])
}

export async function patiently<T>(caller: Caller, work: () => Promise<T>): Promise<T> {
  checkPause(caller)
  try {
    return await work()
  } catch (error) {
    if (error instanceof Error && 'code' in error && error.code === '57014') letWait(senderOf(caller))
    throw error
  }
}
