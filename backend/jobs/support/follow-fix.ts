/*
 * Translates events of the ciralo service into a status and passes it, with the job id and
 * message, to followJob, which runs within the finishing step.
 */
import * as v from 'valibot'
import type { CiraloStatus } from '~/backend/functions/support/ciralo/askCiralo'
import { followJob } from '~/backend/functions/support/ciralo/followJob'
import { serviceJob } from '~/backend/server/jobs/job'

const steps: Record<string, CiraloStatus> = {
  'job.picked_up': 'picked_up',
  'fix.created': 'fixed',
  'fix.released': 'released',
  'job.failed': 'failed',
}

/**
 * Only types that have an entry in steps pass, so a new event needs just a line there.
 */
const event = v.object({
  type: v.pipe(
    v.string(),
    v.check((type) => type in steps),
  ),
  job_id: v.string(),
  message: v.optional(v.pipe(v.string(), v.maxLength(2000))),
})

/** Has a ticket follow what the service tells of its fix. */
export default serviceJob('ciralo', event, async ({ type, job_id, message }, { workspaceId, finish, backend }) => {
  // An event without a workspaceId changes nothing.
  const status = steps[type]
  if (workspaceId && status)
    await finish((sql) => followJob(sql, backend, { workspaceId, jobId: job_id, status, message }))
})
