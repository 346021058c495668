import * as v from 'valibot'
import { readAddressStatus } from '~/backend/functions/phones/provider/businessAddress'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const everyHour = 60 * 60_000

const tell = `
  insert into notifications (user_id, workspace_id, type, title, link, dedupe_key)
  select m.user_id, a.workspace_id, 'business_address', case a.status when 'approved' then 'Business address approved: '
    else 'Business address refused: ' end || a.country_code, '/customers/calls/numbers?tab=profile', 'address ' || a.id
  from telecom_addresses a join memberships m on m.workspace_id = a.workspace_id and m.role in ('owner', 'admin') and is_live(m)
  where a.id = $1
  on conflict (user_id, dedupe_key) do update set title = excluded.title, is_read = false`

/** Asks what countries have decided about business addresses, as long as some wait for that. */
export default job(v.object({}), async (_, { asService, finish }) => {
  const waiting = await asService((sql) =>
    sql.query<{ id: string; twilio_bundle_sid: string; provider_account: string | null }>(
      `select id, twilio_bundle_sid, provider_account from telecom_addresses
       where status = 'pending' and twilio_bundle_sid is not null order by updated_at limit 100`,
    ),
  )
  let stillWaiting = 0
  for (const { id, twilio_bundle_sid, provider_account } of waiting) {
    // One that cannot be read now is asked for again with the others.
    // oxlint-disable-next-line no-await-in-loop -- the provider is not asked for all at once
    const status = await readAddressStatus(twilio_bundle_sid, provider_account).catch(() => 'pending')
    if (status === 'pending') stillWaiting += 1
    // Also where nothing is new: whoever was asked for longest ago comes first.
    // oxlint-disable-next-line no-await-in-loop
    await asService(async (sql) => {
      await sql.query('update telecom_addresses set status = $2 where id = $1', [id, status])
      if (status !== 'pending') await sql.query(tell, [id])
    })
  }
  await finish(async (sql) => {
    const at = new Date(Date.now() + everyHour)
    if (stillWaiting > 0) await runLater(sql, 'follow-addresses', {}, { key: 'all', at })
  })
})
