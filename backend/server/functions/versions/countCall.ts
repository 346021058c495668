import { setInterval } from 'node:timers'
import type { Backend } from '~/backend/server/backend'

const counted = new Map<string, { calls: number; failures: number }>()
let database: Backend['database'] | undefined

/** Counts a call in memory. Once a minute all of them are written, so that none takes longer for it. */
export function countCall(name: string, hasFailed: boolean, backend: Pick<Backend, 'database'>): void {
  ;({ database } = backend)
  const { calls, failures } = counted.get(name) ?? { calls: 0, failures: 0 }
  counted.set(name, { calls: calls + 1, failures: failures + Number(hasFailed) })
}

async function write(): Promise<void> {
  if (!database || counted.size === 0) return
  const rows = Array.from(counted, ([slug, uses]) => ({ slug, ...uses }))
  counted.clear()
  await database.query('select internal.count_calls($1)', [JSON.stringify(rows)])
}

// From the start on, as a timer that a call began would run in its name.
setInterval(
  () => void write().catch((error: unknown) => console.error('[functions] Uncounted:', error)),
  60_000,
).unref()
