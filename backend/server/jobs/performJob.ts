import type { Backend } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'
import type { Job } from './job'

/** A job that this server holds by its lock. */
export type TakenJob = { id: string; name: string; payload: unknown; tries: number; lock: string }

const mostTries = 10

const keepLock = `update internal.jobs set locked_until = now() + interval '1 minute' where id = $1 and lock = $2`

/** The next try comes after a minute, each later one after twice as long, and none after the last. */
const keepFailure = `
  update internal.jobs set lock = null, locked_until = null, last_error = $3, run_at = case
    when asked_again then run_at when every is null and tries >= ${mostTries} then 'infinity'
    else now() + least(every, interval '1 minute' * power(2, least(tries, ${mostTries}) - 1)) end
  where id = $1 and lock = $2`

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

/** Runs a job to its end, and answers what went wrong. */
export async function performJob(job: Job, taken: TakenJob, backend: Backend): Promise<string | undefined> {
  const { database } = backend
  const { name, payload, tries } = taken
  const held = [taken.id, taken.lock]
  const beat = setInterval(() => void database.query(keepLock, held).catch(() => {}), 15_000)
  let isFinished = false
  try {
    if (tries > mostTries + 1) throw new Error('The server ended each time that it ran')
    await job.run(payload, {
      backend,
      asService: (work) => database.transaction(service, work),
      finish: async (work) => {
        const result = await database.transaction(service, async (sql) => {
          const answer = await work(sql)
          await sql.query('select internal.end_job($1, $2)', held)
          return answer
        })
        isFinished = true
        return result
      },
    })
    if (!isFinished) await database.query('select internal.end_job($1, $2)', held)
    return undefined
  } catch (error) {
    const message = messageOf(error)
    console.error(`[jobs] ${name}: ${message}`)
    // Where the database is gone, too, the lock ends by itself.
    await database.query(keepFailure, [...held, message]).catch(() => {})
    return message
  } finally {
    clearInterval(beat)
  }
}
