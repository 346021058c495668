import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'
import { asksEvery, type PhoneCall, ring, watchCall } from './calls'
import { hasProvider, type ServedBy } from './providerAccount'
import { readRoute } from './readRoute'

type Received = {
  from: string
  to: string
  /** The number that was dialled, where that sends its calls on. */
  forwardedFrom?: string | null
  /** The provider's name for the call. */
  sid?: string
  /** The account that carries it. */
  account?: ServedBy
}

/**
 * The number of a workspace that was dialled. The platform's number takes calls for those that workspaces brought along; where the
 * first telephone company does not say which one sent a call on, it is the only one that does so there, or the one that called
 * them within a day: they have seen the platform's number, and call back.
 */
async function dialledNumber(sql: Sql, { from, to, forwardedFrom }: Received): Promise<string> {
  const [number, before] = [normalizeDialNumber(to), normalizeDialNumber(forwardedFrom ?? '')]
  const found = await sql.query<{ phone_number: string; called_at: string | null }>(
    `select phone_number, (select max(l.created_at) from hub_communication_logs l where l.type = 'call' and l.direction = 'outbound'
       and l.workspace_id = n.workspace_id
       and number_end(l.other_number) = number_end($3) and l.from_number = n.phone_number and l.created_at > now() - interval '1 day') as called_at
     from phone_numbers n
     where verification_status is distinct from 'pending' and (phone_number = $1 or number_mode = 'external_forwarding' and (phone_number = $2
       or $2 = '' and exists (select from workspace_platform_numbers p where p.workspace_id = n.workspace_id and p.country_code = n.country_code
         and p.is_enabled and p.platform_inbound_number = $1)))
     order by phone_number = $1 desc, phone_number = $2 desc, called_at desc nulls last limit 2`,
    [number, before, from],
  )
  const [first] = found
  const isSure = found.length === 1 || first?.called_at || [number, before].includes(first?.phone_number ?? '')
  return first && isSure ? first.phone_number : number
}

type Made = PhoneCall & { is_busy: boolean }

/**
 * Somebody outside calls a number of a workspace: a voice agent answers, or it rings with those to whom the number leads, or with its
 * owner. Where nobody is there it rings nowhere, and is missed. Undefined where nobody has the number.
 */
export async function receiveCall(sql: Sql, backend: Backend, received: Received): Promise<Made | undefined> {
  const { from, sid, account = null } = received
  const number = await dialledNumber(sql, received)
  const { rings, agentId } = await readRoute(sql, number, sid !== undefined)
  const [made] = await sql.query<Made>(
    `with line as (
       select n.workspace_id, n.id, m.user_id as owner, coalesce($4::jsonb, case when m.user_id is null and not $5 then '[]'::jsonb end) as rings
       from phone_numbers n
       left join memberships m on m.workspace_id = n.workspace_id and m.user_id = n.owner_user_id and is_live(m)
       where phone_number = $2 and n.verification_status is distinct from 'pending'
         -- What somebody sends on here costs the platform as much as what it orders.
         and (not $7 or n.provider is distinct from 'external' or internal.is_telephony_open(n.workspace_id))),
     caller as (select c.* from line cross join lateral internal.caller_of(line.workspace_id, $1) c)
     insert into hub_communication_logs (workspace_id, phone_number_id, created_by, type, direction, from_number, to_number, status, contact_id,
       company_id, twilio_sid, rings, ai_handled, provider_account)
     select workspace_id, id, case when not $5 then owner end, 'call', 'inbound', $1, $2, 'ringing', (select contact_id from caller), (select company_id from caller), $3, rings, $5, $6 from line
     returning *, case when ai_handled then false when rings is not null then rings = '[]' else exists (
       select from hub_communication_logs l where l.created_by = hub_communication_logs.created_by and l.type = 'call'
         and l.status in ('ringing', 'in-progress') and l.created_at > now() - interval '4 hours') end as is_busy`,
    [from, number, sid ?? null, rings ? JSON.stringify(rings) : null, agentId !== undefined, account, hasProvider()],
  )
  if (!made) return undefined
  await watchCall(sql, made.id, sid ? asksEvery : 2)
  if (!made.is_busy && !made.ai_handled) await ring(sql, backend, made)
  return made
}
