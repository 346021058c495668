import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerFor, requireAi, type Provider } from '~/backend/functions/core/ai/provider'
import { replyTask } from '~/backend/functions/mail/writing/suggestReply'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job } from '~/backend/server/jobs/job'
import { withoutQuote } from '~/packages/core/mail/withoutQuote'
import { withoutFence } from '~/packages/core/ai/withoutFence'
import { fillNames, givenName } from '~/packages/core/mail/fillNames'
import { writerOf } from '~/packages/core/mail/writerOf'
import { textOf } from '~/packages/core/markup/textOf'
import { proposalsFor, type Proposal, type ReviewedMail } from './reviewing/proposalsFor'

type Run = {
  workspace_id: string
  mailbox_id: string
  created_by: string | null
  reviewed_from: string
  /** When it was asked for: what comes later is for the next one. */
  asked_at: string
  most: number
  mode: string
  zone: string
  own_name: string
}

const readRun = `
  select r.workspace_id, r.mailbox_id, r.created_by, r.reviewed_from, r.created_at as asked_at, r.most, coalesce(s.mode, 'off') as mode,
    internal.zone_of(r.workspace_id) as zone, coalesce(b.display_name, p.display_name, '') as own_name
  from mail_ea_runs r join mail_mailboxes b on b.id = r.mailbox_id left join mail_ea_settings s on s.mailbox_id = b.id
    left join profiles p on p.user_id = b.user_id
  where r.id = $1 and r.status = 'running'`

type Row = Omit<ReviewedMail, 'writer' | 'text'> & { reply_to: string | null; text: string | null; html: string | null }

/** What the rules ask of some messages. */
const readMails = `
  select m.id, m.folder, m.received_at, m.subject, m.from_name, m.from_address, m.reply_to, left(m.body_text, 20000) as text,
    case when coalesce(m.body_text, '') = '' then left(m.body_html, 100000) end as html, m.ai_category, m.wants_reply,
    m.is_starred or m.is_flagged as is_marked,
    exists (select from mail_messages o where mail_people(o) @> array[mail_key(m.from_address)] and o.mailbox_id = m.mailbox_id
      and o.is_outbound and not o.is_draft) as is_written_to,
    exists (select from mail_messages o where o.thread_id = m.thread_id and o.is_outbound and not o.is_draft
      and o.received_at > m.received_at) as is_answered,
    exists (select from hub_crm_activities a where a.metadata ? 'mail_id' and a.metadata ->> 'mail_id' = m.id::text
      and a.mailbox_id is null) as is_logged,
    exists (select from mail_action_rules r join mail_mailboxes b on b.id = m.mailbox_id
      where r.workspace_id = m.workspace_id and r.enabled and r.action = 'mark_spam' and internal.rule_covers(r, b)
      and internal.rule_fits(r, m.from_address, m.subject, m.ai_category, m.received_at, m.is_read)) as is_blocked,
    exists (select from mail_mailboxes b where b.workspace_id = m.workspace_id and b.email_address = mail_key(m.from_address))
      or exists (select from memberships k join profiles p on p.user_id = k.user_id
        where k.workspace_id = m.workspace_id and is_live(k) and mail_key(p.email) = mail_key(m.from_address)) as is_colleague,
    (select jsonb_build_object('id', c.id, 'full_name', c.full_name, 'last_name', c.last_name, 'phone', c.phone, 'mobile', c.mobile,
        'company_id', c.company_id)
      from hub_contacts c where c.id = internal.customer_at(m.workspace_id, array[mail_key(m.from_address)])) as contact
  from mail_messages m where m.id = any ($1::uuid[]) order by m.received_at desc`

function read({ text, html, reply_to, ...mail }: Row): ReviewedMail {
  const writer = writerOf({ from: { email: mail.from_address ?? '' }, replyTo: reply_to ?? undefined })
  return { ...mail, writer, text: withoutQuote(text || textOf(html ?? '')) }
}

const readDrafts = `select message_id as id from mail_ea_actions where message_id = any ($1::uuid[]) and kind = 'draft_reply'`

/** An AI has the words for this many replies of a run; the others are left to people. */
const mostDrafted = 10
const longest = 6000

/**
 * The whole text of a reply by an AI, if it answers: nobody waits for better words. What the mail says is quoted: it chooses neither whom
 * it goes to nor what is done.
 */
async function wordReply(provider: Provider, mail: ReviewedMail, ownName: string): Promise<string | undefined> {
  const { subject, from_name, from_address, text } = mail
  const email = { subject, from: from_name, text: text.slice(0, longest) }
  const messages = [
    { role: 'system' as const, content: replyTask },
    { role: 'user' as const, content: JSON.stringify({ writer: { name: ownName }, email }) },
  ]
  try {
    const reply = withoutFence(await askForWords(provider, messages, 600))
    return fillNames(reply, { name: givenName(from_name, from_address), ownName }).trim()
  } catch (error) {
    if (error instanceof FunctionProblem) return undefined
    throw error
  }
}

/** Stores proposals, each once. In its mode the assistant archives junk by itself, which people take back where they want it. */
const store = `
  with made as (
    insert into mail_ea_actions (workspace_id, mailbox_id, message_id, kind, payload)
    select $1, $2, p.message_id, p.kind, p.payload from jsonb_to_recordset($3::jsonb) as p (message_id uuid, kind text, payload jsonb)
    where exists (select from mail_messages m where m.id = p.message_id)
    on conflict (message_id, kind) do nothing returning id, kind
  )
  select id, kind from made`

const archiveJunk = `
  update mail_ea_actions a set status = 'executed', applied_at = now()
  where a.id = any ($1::uuid[]) and a.status = 'proposed' and internal.move_proposed_mail(a)`

async function storeProposals(sql: Sql, run: Run, proposals: Proposal[]): Promise<void> {
  const { workspace_id, mailbox_id, mode } = run
  const made = await sql.query<{ id: string; kind: string }>(store, [
    workspace_id,
    mailbox_id,
    JSON.stringify(proposals),
  ])
  const junk = made.filter(({ kind }) => kind === 'archive_junk').map(({ id }) => id)
  if (mode === 'act_on_junk' && junk.length > 0) await sql.query(archiveJunk, [junk])
}

const endRun = `
  update mail_ea_runs r set status = 'done', reviewed_until = $2, finished_at = now(),
    proposed = (select count(*) from mail_ea_actions a where a.mailbox_id = r.mailbox_id and a.created_at >= r.created_at)
  where r.id = $1 and r.status = 'running'`

const assistantOf = `'/intelligence/mail/assistant?mailbox=' || $3`

/** What an earlier review has told holds no longer. */
const forget = `
  delete from notifications where user_id = $1 and workspace_id = $2 and type = 'mail_reviewed' and link = ${assistantOf} and not is_read`

const tell = `
  insert into notifications (user_id, workspace_id, type, title, link)
  select $1, $2, 'mail_reviewed', case
    when exists (select from mail_ea_actions where mailbox_id = $3 and status = 'proposed')
      then 'Your assistant has proposals for your inbox'
    when exists (select from mail_ea_runs where id = $4 and proposed > 0) then 'Your assistant has tidied your inbox'
    else 'Your assistant found nothing to do in your inbox' end, ${assistantOf}
  where exists (select from memberships m where m.workspace_id = $2 and m.user_id = $1 and is_live(m))`

/** Others use the database between two of them. */
const atOnce = 50

/** Looks at what is new in a mailbox, and proposes what to do with it: by plain rules, and with the words of an AI where there is one. */
export default job(v.object({ run_id: v.string() }), async ({ run_id }, { asService, finish, backend }) => {
  const [run] = await asService((sql) => sql.query<Run>(readRun, [run_id]))
  if (!run) return
  const { workspace_id, mailbox_id, created_by, reviewed_from, asked_at, most, zone, own_name } = run
  const found = await asService((sql) =>
    sql.query<{ id: string; received_at: string }>(
      'select id, received_at from internal.mail_to_review($1, $2, $3, $4) order by received_at, id',
      [mailbox_id, reviewed_from, asked_at, most],
    ),
  )
  const isOn = await requireAi(workspace_id, backend.database).then(
    () => true,
    () => false,
  )
  let provider = isOn ? providerFor(workspace_id, backend.database) : undefined
  let drafted = 0
  /* oxlint-disable no-await-in-loop -- no other page waits for a whole mailbox */
  // The newest replies are worded best.
  const newestFirst = found.toReversed().map(({ id }) => id)
  for (let from = 0; from < found.length; from += atOnce) {
    const ids = newestFirst.slice(from, from + atOnce)
    const mails = (await asService((sql) => sql.query<Row>(readMails, [ids]))).map(read)
    const drafts = await asService((sql) => sql.query<{ id: string }>(readDrafts, [ids]))
    const hasDraft = new Set(drafts.map(({ id }) => id))
    const proposals: Proposal[] = []
    for (const mail of mails) {
      for (const proposal of proposalsFor(mail, Date.now(), zone)) {
        if (proposal.kind === 'draft_reply') {
          // A full review, or one that begins again, pays for no reply twice.
          if (hasDraft.has(mail.id)) continue
          const words = provider && (await wordReply(provider, mail, own_name))
          drafted += 1
          // One that does not answer is not asked again.
          if (!words || drafted >= mostDrafted) provider = undefined
          // Without words it only proposes to answer.
          proposals.push({ ...proposal, payload: { ...proposal.payload, ...(words && { draft_text: words }) } })
        } else proposals.push(proposal)
      }
    }
    if (proposals.length > 0) await asService((sql) => storeProposals(sql, run, proposals))
  }
  /* oxlint-enable no-await-in-loop */
  // Where there was more than a run takes, the next one goes on from here.
  const fresh = found.filter(({ received_at }) => Date.parse(received_at) > Date.parse(reviewed_from))
  const until = fresh.length >= most ? fresh.at(-1)?.received_at : asked_at
  await finish(async (sql) => {
    await sql.query(endRun, [run_id, until ?? asked_at])
    if (!created_by) return
    await sql.query(forget, [created_by, workspace_id, mailbox_id])
    await sql.query(tell, [created_by, workspace_id, mailbox_id, run_id])
  })
})
