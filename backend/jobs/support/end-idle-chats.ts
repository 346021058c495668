import { repeatedJob } from '~/backend/server/jobs/job'

/** Ends chats on websites in which nobody has written for half a day. */
export default repeatedJob(60, async ({ asService }) => {
  await asService((sql) =>
    sql.query(
      `update hub_communication_logs set status = 'completed'
       where type = 'webchat' and status = 'in-progress' and updated_at < now() - interval '12 hours'`,
    ),
  )
})
