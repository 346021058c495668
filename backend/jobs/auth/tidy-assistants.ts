import { repeatedJob } from '~/backend/server/jobs/job'

/** What is told of assistants for so long after it has ended, and the names that nobody agreed to. */
const outdated = [
  `delete from mcp_tool_usage where created_at < now() - interval '90 days'`,
  `delete from service_tokens where expires_at < now() - interval '90 days' and permissions ? 'mcp'`,
  `delete from mcp_tokens where revoked_at < now() - interval '90 days'
     or connected_at is null and created_at < now() - interval '1 day'`,
  `delete from mcp_clients where agreed_at is null and created_at < now() - interval '7 days'`,
]

export default repeatedJob(24 * 60, ({ asService }) =>
  asService(async (sql) => {
    for (const statement of outdated) await sql.query(statement)
  }),
)
