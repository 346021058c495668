import { repeatedJob } from '~/backend/server/jobs/job'

/** What the gateway was asked stays for a month, each request for a year. The sums by day stay. */
const outdated = [
  `delete from ai_batches where created_at < now() - interval '30 days'`,
  `delete from ai_jobs where created_at < now() - interval '30 days'`,
  `delete from ai_usage_log where created_at < now() - interval '400 days'`,
  `delete from service_tokens where expires_at < now() - interval '90 days' and permissions ? 'gateway'`,
]

export default repeatedJob(24 * 60, ({ asService }) =>
  asService(async (sql) => {
    for (const statement of outdated) await sql.query(statement)
  }),
)
