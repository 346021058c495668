import * as v from 'valibot'
import { isTranslated } from '~/backend/functions/marketing/letters/isTranslated'
import { readSender } from '~/backend/functions/marketing/letters/readSender'
import type { Letter } from '~/backend/functions/marketing/letters/translateLetter'
import { campaignColumns, campaignLetter, type Campaign } from '~/backend/functions/marketing/letters/campaignLetter'
import type { Sql } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

type Running = Campaign & {
  batch_size: number
  send_rate_per_sec: number
  started_by: string | null
  translations: Record<string, Letter> | null
}
type Taken = {
  id: string
  email: string
  full_name: string | null
  contact_id: string | null
  consent_id: string
  is_left_out: boolean
}

/** Whether its workspace is deleted: it goes on once that is restored. */
const hold = `
  select internal.hold_deleted(workspace_id, 'send-campaign', jsonb_build_object('campaign_id', id), id::text) as is_held
  from hub_email_campaigns where id = $1`

const begin = `
  update hub_email_campaigns c set status = 'sending' from workspaces w
  where c.id = $1 and w.id = c.workspace_id and w.deleted_at is null and c.has_recipients
    and (c.status in ('queued', 'sending') or c.status = 'scheduled' and c.scheduled_at <= now() + interval '1 second')
  returning ${campaignColumns}, c.batch_size, c.send_rate_per_sec, c.started_by, c.translations`

/** Until when the batch before is still leaving. Its page says so where that is tomorrow, as the mails of today are used up. */
const rest = `
  with rest as materialized (select internal.leaving_until($1) as until), shown as (
    update hub_campaign_send_progress p set rests_until = r.long
    from (select case when until > now() + interval '10 minutes' then until end as long from rest) r
    where campaign_id = $1 and rests_until is distinct from r.long
  )
  select until from rest`

/** Counts a batch, and ends the campaign once nobody waits and nothing has yet to leave. */
const count = `
  with counted as (
    update hub_email_campaigns c set sent_count = sent_count + $2,
      status = case when left_over then c.status else 'sent' end, sent_at = case when not left_over then now() end
    from (select $4 or exists (select from hub_campaign_recipients where campaign_id = $1 and status = 'waiting') as left_over) w
    where id = $1 returning c.status, left_over
  ), shown as (
    update hub_campaign_send_progress p set sent = sent + $2, left_out = left_out + $3, status = c.status from counted c where campaign_id = $1
  )
  select left_over from counted`

/** In the history of each contact. */
const note = `
  insert into hub_crm_activities (workspace_id, created_by, activity_type, direction, subject, contact_id, activity_date, metadata)
  select $1, $2, 'email_outbound_sent', 'outbound', $3, id, now(), jsonb_build_object('campaign_id', $4::text) from unnest($5::uuid[]) id`

/** Which translation somebody gets, by the id of their contact. */
async function languagesOf(sql: Sql, { translations }: Running, taken: Taken[]): Promise<Map<string, string>> {
  if (!translations || Object.keys(translations).length === 0) return new Map()
  const contacts = await sql.query<{ id: string; language: string }>(
    'select id, language_key(preferred_language) as language from hub_contacts where id = any($1) and preferred_language is not null',
    [taken.map(({ contact_id }) => contact_id)],
  )
  return new Map(contacts.map(({ id, language }) => [id, language]))
}

async function sendBatch(sql: Sql, campaign: Running, taken: Taken[], send: (one: Taken) => Promise<void>) {
  const sent = taken.filter((one) => !one.is_left_out)
  // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
  for (const one of sent) await send(one)
  const contacts = sent.flatMap(({ contact_id }) => contact_id ?? [])
  await sql.query(note, [campaign.workspace_id, campaign.started_by, campaign.subject, campaign.id, contacts])
  const hasToLeave = sent.length > 0 && Boolean(process.env.SMTP_URL)
  const counted = [campaign.id, sent.length, taken.length - sent.length, hasToLeave]
  const [left] = await sql.query<{ left_over: boolean }>(count, counted)
  return left?.left_over ?? false
}

/**
 * Sends the next mails of a campaign, and comes back for the others at its rate, once the mail server has these. A batch stands as a whole with the marks of its
 * recipients, or not at all, so nobody gets a mail twice.
 */
export default job(v.object({ campaign_id: v.string() }), async ({ campaign_id }, { asService, finish, backend }) => {
  const [place] = await asService((sql) => sql.query<{ is_held: boolean }>(hold, [campaign_id]))
  if (place?.is_held) return
  await asService((sql) => sql.query('select internal.write_recipients($1)', [campaign_id]))
  if (!(await isTranslated(campaign_id, asService, backend))) return
  await finish(async (sql) => {
    const [leaving] = await sql.query<{ until: Date | null }>(rest, [campaign_id])
    if (leaving?.until) return runLater(sql, 'send-campaign', { campaign_id }, { at: leaving.until, key: campaign_id })
    const [campaign] = await sql.query<Running>(begin, [campaign_id])
    if (!campaign) return
    const { batch_size, send_rate_per_sec } = campaign
    // A pause is to be felt within seconds, whatever the size of a batch.
    const most = Math.min(batch_size, send_rate_per_sec * 3)
    const taken = await sql.query<Taken>('select * from internal.take_recipients($1, $2)', [campaign_id, most])
    const languages = await languagesOf(sql, campaign, taken)
    const sender = await readSender(sql, backend.address, campaign, campaign.started_by)
    const isLeft = await sendBatch(sql, campaign, taken, async (one) => {
      const translated = campaign.translations?.[languages.get(one.contact_id ?? '') ?? '']
      const letter = await campaignLetter(
        sql,
        backend,
        { ...campaign, sender, ...(translated && { ...translated, plain_text: null }) },
        { ...one, recipient_id: one.id },
      )
      await sendMessage(sql, letter, undefined, one.id)
    })
    if (!isLeft) return
    const at = new Date(Date.now() + (1000 * taken.length) / send_rate_per_sec)
    await runLater(sql, 'send-campaign', { campaign_id }, { at, key: campaign_id })
  })
})
