import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'
import { asksEvery, type PhoneCall, ring, watchCall } from './calls'

type Received = { from: string; to: string; /** The provider's name for the call. */ sid?: string }

/** Somebody outside calls a number of a workspace: it rings with the person who has it. Undefined where nobody does. */
export async function receiveCall(
  sql: Sql,
  backend: Backend,
  { from, to, sid }: Received,
): Promise<(PhoneCall & { is_busy: boolean }) | undefined> {
  const [made] = await sql.query<PhoneCall & { is_busy: boolean }>(
    `with line as (
       select n.* from user_phone_numbers n join memberships m on m.workspace_id = n.workspace_id and m.user_id = n.assigned_to and is_live(m)
       where phone_number = $2 order by n.created_at limit 1),
     caller as (select c.* from line cross join lateral internal.caller_of(line.workspace_id, $1) c)
     insert into hub_communication_logs (workspace_id, created_by, type, direction, from_number, to_number, status, contact_id, company_id, twilio_sid)
     select workspace_id, assigned_to, 'call', 'inbound', $1, $2, 'ringing', (select contact_id from caller), (select company_id from caller), $3 from line
     returning *, exists (
       select from hub_communication_logs l where l.created_by = hub_communication_logs.created_by and l.type = 'call'
         and l.status in ('ringing', 'in-progress') and l.created_at > now() - interval '4 hours') as is_busy`,
    [from, normalizeDialNumber(to), sid ?? null],
  )
  if (!made) return undefined
  await watchCall(sql, made.id, sid ? asksEvery : 2)
  if (!made.is_busy) await ring(sql, backend, made)
  return made
}
