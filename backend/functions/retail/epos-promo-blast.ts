import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limits } from '~/backend/server/limits'
import { languageOfCaller } from './guests/guestWords'

const id = v.pipe(v.string(), v.uuid())
/** Where the store stands the venue knows itself. */
const body = v.object({ venue_id: id, promotion_id: id, storefront_url: v.nullish(v.string()) })

/** Everybody who agreed and has not left, each address once. */
const readers = `
  select distinct on (mail_key(c.email)) c.id, mail_key(c.email) as email from epos_customers c
  where c.venue_id = $1 and c.wants_offers_since is not null and mail_key(c.email) like '%_@_%'
    and not exists (select from hub_marketing_consents k where k.workspace_id = c.workspace_id and k.email = mail_key(c.email)
      and (k.status in ('unsubscribed', 'bounced', 'complained') or not k.wants_campaigns))
    and not exists (select from hub_contacts h where h.workspace_id = c.workspace_id and mail_key(h.email) = mail_key(c.email)
      and h.deleted_at is null and h.email_marketing_status in ('unsubscribed', 'bounced', 'complained'))
  order by mail_key(c.email), c.created_at`

/** Mails a promotion to the customers who agreed to it at the checkout: to each of them once. */
export default edgeFunction(async (call) => {
  const { venue_id, promotion_id } = await readBody(call.request, body)
  const own = `select id from epos_venues where id = $1 and workspace_id in (select my_workspaces('retail', 'manage'))`
  const [allowed] = await call.asCaller((sql) => sql.query(own, [venue_id]))
  if (!allowed) throw new FunctionProblem(403, 'You may not write to the customers of this venue')
  const language = await languageOfCaller(call)
  const plan = async (sql: Sql) => {
    const [store] = await sql.query<{ is_open: boolean; is_known: boolean }>(
      `select is_open, exists (select from jsonb_array_elements(promotions) one where one ->> 'id' = $2 and one ->> 'type' = 'discount'
         and (one ->> 'active')::boolean) as is_known from epos_store_settings where venue_id = $1`,
      [venue_id, promotion_id],
    )
    if (!store?.is_known) throw new FunctionProblem(409, 'This promotion is not on')
    if (!store.is_open) throw new FunctionProblem(409, 'Open the store first. The email leads there')
    const [count] = await sql.query<{ count: number }>(`select count(*)::int as count from (${readers}) r`, [venue_id])
    const planned = await sql.query(
      `with planned as (
         insert into epos_promotion_sends (workspace_id, venue_id, promotion_id, customer_id, email)
         select v.workspace_id, v.id, $2, r.id, r.email from epos_venues v, (${readers}) r where v.id = $1
         on conflict (promotion_id, email) do nothing returning id, workspace_id)
       select internal.run_later('send-promotion', jsonb_build_object('id', id, 'language', $3::text), now(), id::text, workspace_id)
       from planned`,
      [venue_id, promotion_id, language],
    )
    return { sent: planned.length, recipients: count?.count ?? 0 }
  }
  return call.asService(plan, limits.databaseAtOnce.job)
})
