import { repeatedJob } from '~/backend/server/jobs/job'

/** Closes what was begun and not signed within a day after its link has ended, and forgets browsers that no longer go on. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query(
      `update inkvalor_powerform_submissions s set status = 'expired' from inkvalor_powerforms f
       where f.id = s.powerform_id and s.status in ('pending_verification', 'in_progress') and f.expires_at < now() - interval '1 day'`,
    )
    await sql.query(`delete from internal.sign_link_visits where created_at < now() - interval '30 days'`)
  }),
)
