import type { Sql } from '~/backend/server/database/database'
import { runLater } from '~/backend/server/jobs/runLater'

/** At first, and for a full review: the newest mail, as far as one run goes. */
const newest = `greatest(now() - interval '30 days', (select received_at from mail_messages where mailbox_id = $1
  and folder in ('inbox', 'spam') and not is_outbound and not is_draft order by received_at desc offset $3 limit 1))`
const lastRun = `select max(reviewed_until) from mail_ea_runs where mailbox_id = $1 and status = 'done'`

type Review = {
  workspaceId: string
  mailboxId: string
  /** Who asks for it, and hears what came of it. */
  userId: string | null
  limit: number
  full: boolean
}

/** Has the assistant look at what is new in a mailbox, unless it does so already. */
export async function beginReview(
  sql: Sql,
  { workspaceId, mailboxId, userId, limit, full }: Review,
): Promise<{ skipped?: true; status?: 'processing' }> {
  const [running] = await sql.query(`select id from mail_ea_runs where mailbox_id = $1 and status = 'running'`, [
    mailboxId,
  ])
  if (running) return { status: 'processing' }
  const [known] = await sql.query<{ since: string; hasNew: boolean }>(
    `with start as materialized (select case when $2 then ${newest} else coalesce((${lastRun}), ${newest}) end as since)
     select since, exists (select from internal.mail_to_review($1, since, now(), 1)) as "hasNew" from start`,
    [mailboxId, full, limit],
  )
  if (!known?.hasNew) return { skipped: true }
  // Of two who press the button at once one begins the run.
  const [run] = await sql.query<{ id: string }>(
    `insert into mail_ea_runs (workspace_id, mailbox_id, created_by, reviewed_from, most) values ($1, $2, $3, $4, $5)
     on conflict do nothing returning id`,
    [workspaceId, mailboxId, userId, known.since, limit],
  )
  if (run) await runLater(sql, 'review-mailbox', { run_id: run.id }, { key: run.id })
  return { status: 'processing' }
}
