import type { Backend } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'
import { limits } from '~/backend/server/limits'
import { atWork } from '~/backend/server/functions/atWork'
import type { Job, JobCall } from './job'

/** A job that this server holds by its lock. */
export type TakenJob = { id: string; name: string; whose: string; payload: unknown; tries: number; lock: string }

const mostTries = 10

const keepLock = `update internal.jobs set locked_until = now() + interval '1 minute' where id = $1 and lock = $2`

/**
 * The next try comes after a minute, each later one after twice as long, and none after the last. What ended the process that did
 * it weighs as much as four failures.
 */
const keepFailure = `
  update internal.jobs set lock = null, locked_until = null, last_error = $3, tries = least(tries + $4, ${mostTries}), run_at = case
    when asked_again then run_at when every is null and tries + $4 >= ${mostTries} then 'infinity'
    else now() + least(every, interval '1 minute' * power(2, least(tries, ${mostTries}) - 1)) end
  where id = $1 and lock = $2`

/** The code of what a process beside the server was ended for. */
export const tooMuch = 'PT413'
const endedProcess = (error: unknown) => error instanceof Error && 'code' in error && error.code === tooMuch

function messageOf(error: unknown): string {
  if (endedProcess(error)) return 'It took too long at one piece, or too much memory'
  return error instanceof Error ? error.message : String(error)
}

/** Runs a job to its end. */
export async function runJob(job: Job, { id, name, whose, lock, payload }: TakenJob, backend: Backend): Promise<void> {
  const { database } = backend
  const held = [id, lock]
  const self = { ...service, patience: job.patience ?? limits.databaseAtOnce.job }
  let isFinished = false
  const call: JobCall = {
    backend,
    asService: (work) => database.transaction(self, work),
    finish: async (work) => {
      const result = await database.transaction(self, async (sql) => {
        const answer = await work(sql)
        await sql.query('select internal.end_job($1, $2)', held)
        return answer
      })
      isFinished = true
      return result
    },
  }
  await atWork.run({ name, personId: null, whose }, () => job.run(payload, call))
  if (!isFinished) await database.query('select internal.end_job($1, $2)', held)
}

/** Holds a job while `run` does it, and keeps what went wrong. */
export async function performJob(
  taken: TakenJob,
  { database }: Pick<Backend, 'database'>,
  run: (taken: TakenJob) => Promise<void>,
): Promise<void> {
  const { name, tries } = taken
  const held = [taken.id, taken.lock]
  const beat = setInterval(() => void database.query(keepLock, held).catch(() => {}), 15_000)
  try {
    if (tries > mostTries + 1) throw new Error('The server ended each time that it ran')
    await run(taken)
  } catch (error) {
    const message = messageOf(error)
    console.error(`[jobs] ${name}: ${message}`)
    // Where the database is gone, too, the lock ends by itself.
    await database.query(keepFailure, [...held, message, endedProcess(error) ? 3 : 0]).catch(() => {})
  } finally {
    clearInterval(beat)
  }
}
