import * as v from 'valibot'
import { beginReview } from '~/backend/functions/mail/reviewing/beginReview'
import { job } from '~/backend/server/jobs/job'

/** Has newsletters archived as they come, where somebody has wished for that. */
export default job(v.object({ mailbox_id: v.string() }), ({ mailbox_id: mailboxId }, { finish }) =>
  finish(async (sql) => {
    const [wished] = await sql.query<{ workspace_id: string }>(
      `select workspace_id from mail_ea_settings where mailbox_id = $1 and mode = 'act_on_junk'`,
      [mailboxId],
    )
    if (!wished) return
    await beginReview(sql, { workspaceId: wished.workspace_id, mailboxId, userId: null, limit: 500, full: false })
  }),
)
