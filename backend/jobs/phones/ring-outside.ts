import * as v from 'valibot'
import { leaveToOthers, type PhoneCall } from '~/backend/functions/phones/provider/calls'
import { findOwnCaller } from '~/backend/functions/phones/provider/heldNumbers'
import { keepAgreed, mayOrder, takeBack } from '~/backend/functions/phones/provider/mayOrder'
import {
  accountAddress,
  askProvider,
  endProviderCall,
  stepAddress,
} from '~/backend/functions/phones/provider/providerAccount'
import { ringsAt } from '~/backend/functions/phones/provider/rings'
import { promptJob } from '~/backend/server/jobs/job'

/** Has the provider call the numbers outside whose turn it is. Each is called once. */
export default promptJob(v.object({ id: v.string() }), async ({ id }, { asService, backend }) => {
  const [call] = await asService((sql) =>
    sql.query<PhoneCall & { rang_for: number; is_elsewhere: boolean; country_code: string | null }>(
      `select l.*, extract(epoch from now() - l.created_at)::float8 as rang_for, n.provider = 'external' as is_elsewhere, n.country_code
       from hub_communication_logs l left join phone_numbers n on n.id = l.phone_number_id
       where l.id = $1 and l.status = 'ringing' and l.rings is not null`,
      [id],
    ),
  )
  if (!call?.rings) return
  const account = call.provider_account
  const own = call.is_elsewhere ? await asService((sql) => findOwnCaller(sql, call, { account })) : undefined
  const from = own?.number ?? call.to_number
  const due = ringsAt(call.rings, call.rang_for).flatMap((one) => ('number' in one ? one : []))
  const begun = await asService((sql) =>
    sql.query<{ number: string }>(
      `insert into internal.outside_rings (call_id, number) select $1, unnest($2::text[]) on conflict do nothing returning number`,
      [id, due.map(({ number }) => number)],
    ),
  )
  await Promise.all(
    begun.map(async ({ number }) => {
      const ring = due.find((one) => one.number === number)
      const order = { what: 'call', to: number, from } as const
      const agreed = await mayOrder(backend.database, call.workspace_id, order).catch(() => undefined)
      if (!agreed) return leaveToOthers({ asService, backend }, id, { number }, 'no_answer')
      await asService((sql) => keepAgreed(sql, id, number, agreed))
      const answer = await askProvider(accountAddress('Calls.json', account), {
        To: number,
        From: from,
        TimeLimit: String(agreed.seconds),
        Timeout: String(Math.max(5, Math.round((ring?.until ?? 0) - call.rang_for))),
        Url: stepAddress(backend, ring?.isForwarded ? 'take' : 'picked-up', id, number),
        StatusCallback: stepAddress(backend, 'not-taken', id, number),
      })
      const told: { sid?: string } = answer?.ok ? await answer.json().catch(() => ({})) : {}
      const { sid } = told
      if (!sid) {
        if (answer) await takeBack(backend.database, call.workspace_id, agreed)
        return leaveToOthers({ asService, backend }, id, { number }, 'no_answer')
      }
      const [standing] = await asService((sql) =>
        sql.query<{ is_wanted: boolean }>(
          `with kept as (update internal.outside_rings set sid = $3 where call_id = $1 and number = $2)
           select status = 'ringing' or answered_number is not distinct from $2 as is_wanted from hub_communication_logs where id = $1`,
          [id, number, sid],
        ),
      )
      // Somebody took the call while the provider was still asked.
      return standing?.is_wanted ? undefined : endProviderCall(sid, account)
    }),
  )
})
