import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'

const request = v.object({
  action: v.literal('run'),
  mailbox_id: v.pipe(v.string(), v.uuid()),
  /** How many messages at most. */
  limit: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(500)), 500),
  /** Also what was looked at before. Nothing is proposed twice. */
  full: v.optional(v.boolean(), false),
})

type Mailbox = { workspace_id: string; mode: string | null }

/** At first, and for a full review: the newest mail, as far as one run goes. */
const newest = `greatest(now() - interval '30 days', (select received_at from mail_messages where mailbox_id = $1
  and folder in ('inbox', 'spam') and not is_outbound and not is_draft order by received_at desc offset $3 limit 1))`
const lastRun = `select max(reviewed_until) from mail_ea_runs where mailbox_id = $1 and status = 'done'`

type Answer = { skipped?: true; status?: 'processing' }

/** Has the assistant of a mailbox look at what is new there. It goes on while the person does something else. */
export default edgeFunction(async ({ request: sent, userId, asCaller, asService }): Promise<Answer> => {
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const { mailbox_id, limit, full } = await readBody(sent, request)
  const [mailbox] = await asCaller((sql) =>
    sql.query<Mailbox>(
      `select b.workspace_id, s.mode from mail_mailboxes b left join mail_ea_settings s on s.mailbox_id = b.id
       where b.id = $1 and b.id in (select my_mailbox_ids())`,
      [mailbox_id],
    ),
  )
  if (!mailbox) throw new FunctionProblem(403, 'You may not read this mailbox')
  if ((mailbox.mode ?? 'off') === 'off') throw new FunctionProblem(409, 'The assistant of this mailbox is off')
  return asService(async (sql): Promise<Answer> => {
    const [running] = await sql.query(`select id from mail_ea_runs where mailbox_id = $1 and status = 'running'`, [
      mailbox_id,
    ])
    if (running) return { status: 'processing' }
    const [known] = await sql.query<{ since: string; hasNew: boolean }>(
      `with start as materialized (select case when $2 then ${newest} else coalesce((${lastRun}), ${newest}) end as since)
       select since, exists (select from internal.mail_to_review($1, since, now(), 1)) as "hasNew" from start`,
      [mailbox_id, full, limit],
    )
    if (!known?.hasNew) return { skipped: true }
    // Of two who press the button at once one begins the run.
    const [run] = await sql.query<{ id: string }>(
      `insert into mail_ea_runs (workspace_id, mailbox_id, created_by, reviewed_from, most) values ($1, $2, $3, $4, $5)
       on conflict do nothing returning id`,
      [mailbox.workspace_id, mailbox_id, userId, known.since, limit],
    )
    if (run) await runLater(sql, 'review-mailbox', { run_id: run.id }, { key: run.id })
    return { status: 'processing' }
  })
})
