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

/** What the server knows of a job, which a process beside it does. */
export type KindOfJob = {
  everyMinutes?: number
  /** Does what this outside service calls us for. */
  service?: string
  /** Somebody waits for it at this moment, and it never works long at one piece: it has a process of its own with others like it. */
  isPrompt?: boolean
}

export type Job = KindOfJob & {
  /** For how many milliseconds one of its transactions may go on, if that is longer than for others. */
  patience?: number
  run: (payload: unknown, call: JobCall) => Promise<unknown>
}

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

/** The same for mails, codes, calls and reminders, which no drawing and reading of what people wrote may hold up. */
export const promptJob = <T extends v.GenericSchema>(...work: Parameters<typeof job<T>>): Job => ({
  ...job(...work),
  isPrompt: true,
})

/** The same for work that comes back by itself. */
export function repeatedJob(everyMinutes: number, run: (call: JobCall) => Promise<unknown>): Job {
  return { everyMinutes, run: (_, call) => run(call) }
}

const serviceCall = v.object({ workspace_id: v.nullable(v.string()), body: v.string() })

/**
 * The same for each call that a service of `backend/connections/` makes to us. Its body is read by the schema, and calls that
 * it does not fit are for others. `workspaceId` is known where the service calls for the key of one workspace.
 */
export function serviceJob<T extends v.GenericSchema>(
  service: string,
  schema: T,
  run: (sent: v.InferOutput<T>, call: JobCall & { workspaceId: string | null }) => Promise<unknown>,
): Job {
  return {
    service,
    async run(payload, call) {
      const { workspace_id: workspaceId, body } = v.parse(serviceCall, payload)
      const { success, output } = v.safeParse(v.pipe(v.string(), v.parseJson(), schema), body)
      return success ? run(output, { ...call, workspaceId }) : undefined
    },
  }
}
