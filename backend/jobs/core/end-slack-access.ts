import * as v from 'valibot'
import { expireConnection } from '~/backend/server/connections/expireConnection'
import { serviceJob } from '~/backend/server/jobs/job'

const removed = v.object({
  team_id: v.string(),
  event: v.object({ type: v.picklist(['app_uninstalled', 'tokens_revoked']) }),
})

/** Somebody has taken Zorvex out of Slack: whoever connected it hears so at once, and not when the next message fails. */
export default serviceJob('slack', removed, ({ team_id }, { finish, backend }) =>
  finish(async (sql) => {
    const service = backend.services.get('slack')
    const ended = await sql.query<{ id: string }>(
      `select id from oauth_connections where provider = 'slack' and account_id = $1 and token_expires_at is null`,
      [team_id],
    )
    if (!service) return
    for (const { id } of ended) await expireConnection(sql, { id, service })
  }),
)
