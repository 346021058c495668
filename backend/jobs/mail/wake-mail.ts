import * as v from 'valibot'
import { promptJob } from '~/backend/server/jobs/job'

/** Brings back what was snoozed until now, as if it had just arrived. */
export default promptJob(v.object({}), (_, { finish }) =>
  finish((sql) =>
    sql.query(
      `update mail_messages set snoozed_until = null, is_read = false, received_at = now()
       where snoozed_until <= now() + interval '1 second'`,
    ),
  ),
)
