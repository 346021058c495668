/*
 * Makes the jobs of one name due at once, sends a notification on the jobs channel, and polls
 * their rows until none is open, so the answer comes only after the work has ended.
 */
import { setTimeout } from 'node:timers/promises'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({
  name: v.string(),
  until: v.optional(v.pipe(v.string(), v.isoTimestamp())),
  /** An id that their payload holds. */
  about: v.optional(v.pipe(v.string(), v.uuid())),
})

/** For tests: runs now what waits under a name and is due by then, to its end, and answers what went wrong. */
export default edgeFunction(async ({ caller, request, backend: { database } }) => {
  if (caller.role !== 'service_role') throw new FunctionProblem(403, 'Only the backend itself may do this')
  const { name, until, about } = await readBody(request, body)
  // Repeating jobs and locked ones are taken whatever their time; least() leaves a run_at that has
  // already passed as it is.
  const due = await database.query<{ id: string }>(
    `update internal.jobs set run_at = least(run_at, now())
     where name = $1 and (run_at <= coalesce($2::timestamptz, now()) or every is not null or lock is not null)
       and ($3::text is null or strpos(payload::text, $3) > 0) returning id`,
    [name, until, about],
  )
  const ids = due.map(({ id }) => id)
  await database.query(`select pg_notify('jobs', '')`)
  for (;;) {
    const left = await database.query<{ last_error: string | null; is_open: boolean }>(
      'select last_error, lock is not null or run_at <= now() as is_open from internal.jobs where id = any ($1::uuid[])',
      [ids],
    )
    // A row that is gone counts as done, and without ids the first round answers a count of 0.
    if (!left.some((job) => job.is_open))
      return { count: ids.length, problems: left.flatMap((job) => job.last_error ?? []) }
    await setTimeout(20)
  }
})
