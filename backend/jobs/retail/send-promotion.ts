import * as v from 'valibot'
import { campaignLetter, type Campaign } from '~/backend/functions/marketing/letters/campaignLetter'
import { textsIn } from '~/backend/server/texts/textsIn'
import { job } from '~/backend/server/jobs/job'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { Promotion } from '~/packages/core/ordering/promotions'

type Taken = Pick<Campaign, 'workspace_id' | 'company' | 'details'> & {
  email: string
  full_name: string | null
  venue: string
  slug: string
  promotion: Promotion | null
}

/** Whether the company is deleted: it is sent once that is restored. */
const hold = `
  select internal.hold_deleted(workspace_id, 'send-promotion', $2::jsonb) as is_held from epos_promotion_sends where id = $1`

const take = `
  with taken as (update epos_promotion_sends set sent_at = now() where id = $1 and sent_at is null returning *)
  select t.workspace_id, t.email, c.name as full_name, v.name as venue, v.slug, w.name as company, w.settings -> 'company_details' as details,
    (select one from jsonb_array_elements(s.promotions) one where one ->> 'id' = t.promotion_id::text) as promotion
  from taken t join epos_venues v on v.id = t.venue_id join workspaces w on w.id = t.workspace_id
    join epos_store_settings s on s.venue_id = v.id and s.is_open left join epos_customers c on c.id = t.customer_id`

/** Who left since this was planned gets nothing any more. */
const consent = `
  with known as (insert into hub_marketing_consents (workspace_id, email) values ($1, $2) on conflict (workspace_id, email) do update set email = excluded.email
    returning id, status, wants_campaigns)
  select id from known where status is distinct from 'unsubscribed' and status is distinct from 'bounced' and status is distinct from 'complained' and wants_campaigns`

/** Mails one customer a promotion, as long as both still want it. */
export default job(v.object({ id: v.string(), language: v.string() }), ({ id, language }, { finish, backend }) =>
  finish(async (sql) => {
    const [place] = await sql.query<{ is_held: boolean }>(hold, [id, JSON.stringify({ id, language })])
    if (place?.is_held) return
    const [taken] = await sql.query<Taken>(take, [id])
    if (!taken?.promotion?.active) return
    const { workspace_id, email, full_name, venue, slug, company, details, promotion } = taken
    const [reader] = await sql.query<{ id: string }>(consent, [workspace_id, email])
    if (!reader) return
    const t = textsIn(language)
    const off = t('guests:message.off', '{{percent}} off your order', {
      percent: (promotion.percent / 100).toLocaleString(language, { style: 'percent', maximumFractionDigits: 2 }),
    })
    const html_content = `<h1 style="font-size:24px;margin:0 0 8px">${escapeMarkup(promotion.name)}</h1><p style="font-size:18px;margin:0 0 24px">${escapeMarkup(off)}</p>
<p><a href="${backend.address}/order/${slug}" style="display:inline-block;padding:12px 20px;border-radius:8px;background:#20302c;color:#fff;text-decoration:none">${escapeMarkup(t('guests:message.order', 'Order now'))}</a></p>`
    const campaign = {
      id,
      workspace_id,
      company,
      details,
      html_content,
      subject: `${venue}: ${promotion.name}, ${off}`,
      from_name: venue,
      from_email: null,
      reply_to: null,
      personalization_enabled: false,
    }
    await sendMessage(sql, await campaignLetter(sql, backend, campaign, { email, full_name, consent_id: reader.id }))
  }),
)
