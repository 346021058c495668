import type { Sql } from '~/backend/server/database/database'

type Actor = { workspaceId: string; userId: string }

/** Enters in the log of the workspace's mail what an administrator did. */
export async function writeMailLog(
  sql: Sql,
  { workspaceId, userId }: Actor,
  action: string,
  metadata: object,
  mailboxId: string | null = null,
): Promise<void> {
  await sql.query(
    'insert into mail_audit_log (workspace_id, actor_id, mailbox_id, action, metadata) values ($1, $2, $3, $4, $5)',
    [workspaceId, userId, mailboxId, action, metadata],
  )
}
