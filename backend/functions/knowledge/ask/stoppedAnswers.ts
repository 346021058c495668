import type { Database } from '~/backend/server/database/database'

const channel = 'stopped_answers'

/** The answers that this server writes, and those that were stopped before it began. */
const running = new Map<string, AbortController>()
const stopped = new Set<string>()
const listening = new WeakMap<Database, Promise<void>>()

function hear(key: string): void {
  running.get(key)?.abort()
  stopped.add(key)
  setTimeout(() => stopped.delete(key), 60_000).unref()
}

/** Ends an answer, whichever server writes it. */
export const stopAnswer = (database: Database, key: string): Promise<unknown> =>
  database.query('select pg_notify($1, $2)', [channel, key])

/** A signal that ends an answer once somebody stops it, and how to forget it. */
export async function stoppable(database: Database, key: string) {
  const isHeard = listening.get(database) ?? database.listen(channel, hear)
  listening.set(database, isHeard)
  // An answer that cannot be stopped is better than none.
  await isHeard.catch(() => listening.delete(database))
  const control = new AbortController()
  running.set(key, control)
  if (stopped.has(key)) control.abort()
  return { signal: control.signal, end: () => running.delete(key) }
}
