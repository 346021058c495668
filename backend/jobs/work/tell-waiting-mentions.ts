import { tellMentioned } from '~/backend/functions/core/mentions/tellMentioned'
import { takeWaiting } from '~/backend/functions/core/mentions/waitingMentions'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Tells people that they are named in a project that was closed to them then. */
export default repeatedJob(1, ({ finish }) =>
  finish(async (sql) => {
    // oxlint-disable-next-line no-await-in-loop -- they are few
    for (const naming of await takeWaiting(sql)) await tellMentioned(sql, naming)
  }),
)
