import * as v from 'valibot'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'

type Transaction = <T>(work: (sql: Sql) => Promise<T>) => Promise<T>

/** What a job works with. */
export type JobCall = {
  /** The database without row rules. A job that an error or a crash cuts short runs again from its beginning. */
  asService: Transaction
  /** The same for its last step, which stands together with the end of the job, or not at all. */
  finish: Transaction
  backend: Backend
}

export type Job = { everyMinutes?: number; run: (payload: unknown, call: JobCall) => Promise<unknown> }

/**
 * The default export of a file in `backend/jobs/` that is done whenever `runLater` asks for it, by the file's name. What it
 * throws is kept, and the job is tried again later.
 */
export function job<T extends v.GenericSchema>(
  payload: T,
  run: (payload: v.InferOutput<T>, call: JobCall) => Promise<unknown>,
): Job {
  return { run: async (sent, call) => run(v.parse(payload, sent), call) }
}

/** The same for work that comes back by itself. */
export function repeatedJob(everyMinutes: number, run: (call: JobCall) => Promise<unknown>): Job {
  return { everyMinutes, run: (_, call) => run(call) }
}
