import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'
import { asksEvery, type PhoneCall, ring, watchCall } from './calls'
import { planRings, type RingGroup } from './rings'

type Received = { from: string; to: string; /** The provider's name for the call. */ sid?: string }

type Member = { member_user_id: string | null; member_e164: string | null; is_busy: boolean }

/** Where a number rings that leads to a group: with those who are not on the phone. Undefined where it leads to its owner. */
async function readRings(sql: Sql, number: string) {
  // Numbers of this copy are called from here as any other: one that led to another could go round for ever.
  const [group] = await sql.query<RingGroup & { members: Member[] | null; leads_back: boolean }>(
    `select g.*, exists (select from phone_numbers o where o.phone_number = g.fallback_forward_to) as leads_back,
       (select jsonb_agg(jsonb_build_object('member_user_id', m.member_user_id, 'member_e164', m.member_e164,
         'is_busy', exists (select from hub_communication_logs l where l.created_by = m.member_user_id and l.type = 'call'
           and l.status = 'in-progress' and l.created_at > now() - interval '4 hours')) order by m.priority, m.id)
       from phone_ring_group_members m where m.ring_group_id = g.id and (m.member_user_id is null or exists (
         select from memberships s where s.workspace_id = g.workspace_id and s.user_id = m.member_user_id and is_live(s)))
         and not exists (select from phone_numbers o where o.phone_number = m.member_e164)) as members
     from phone_numbers n join phone_ring_groups g on g.id = n.route_ring_group_id where n.phone_number = $1`,
    [number],
  )
  if (!group?.members) return undefined
  const free = group.members.flatMap(({ member_user_id: user, member_e164: outside, is_busy }) => {
    if (user) return is_busy ? [] : { user }
    return outside ? { number: outside } : []
  })
  return planRings(group.leads_back ? { ...group, fallback_mode: 'voicemail' } : group, free)
}

/** Somebody outside calls a number of a workspace: it rings with its group, or the person who has it. Undefined where nobody does. */
export async function receiveCall(
  sql: Sql,
  backend: Backend,
  { from, to, sid }: Received,
): Promise<(PhoneCall & { is_busy: boolean }) | undefined> {
  const number = normalizeDialNumber(to)
  const rings = await readRings(sql, number)
  const [made] = await sql.query<PhoneCall & { is_busy: boolean }>(
    `with line as (
       select n.workspace_id, m.user_id as owner from user_phone_numbers n
       left join memberships m on m.workspace_id = n.workspace_id and m.user_id = n.assigned_to and is_live(m)
       where phone_number = $2 and (m.user_id is not null or $4::jsonb is not null) order by n.created_at limit 1),
     caller as (select c.* from line cross join lateral internal.caller_of(line.workspace_id, $1) c)
     insert into hub_communication_logs (workspace_id, created_by, type, direction, from_number, to_number, status, contact_id, company_id, twilio_sid, rings)
     select workspace_id, owner, 'call', 'inbound', $1, $2, 'ringing', (select contact_id from caller), (select company_id from caller), $3, $4::jsonb from line
     returning *, case when rings is not null then rings = '[]' else exists (
       select from hub_communication_logs l where l.created_by = hub_communication_logs.created_by and l.type = 'call'
         and l.status in ('ringing', 'in-progress') and l.created_at > now() - interval '4 hours') end as is_busy`,
    [from, number, sid ?? null, rings ? JSON.stringify(rings) : null],
  )
  if (!made) return undefined
  await watchCall(sql, made.id, sid ? asksEvery : 2)
  if (!made.is_busy) await ring(sql, backend, made)
  return made
}
