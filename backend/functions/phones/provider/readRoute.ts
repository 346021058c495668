import { hasVoiceService } from '~/backend/functions/phones/agents/voiceService'
import type { Sql } from '~/backend/server/database/database'
import { ringsFor } from './calls'
import { planRings, type Ring, type RingGroup } from './rings'

type Member = { member_user_id: string | null; member_e164: string | null; is_busy: boolean }
type Line = {
  route_kind: string | null
  group: RingGroup | null
  members: Member[] | null
  /** The colleague to whom all calls go. */
  target: string | null
  is_target_busy: boolean
  forward_to: string | null
  leads_back: boolean
  agent: string | null
}

/** Where a call rings, or the voice agent that answers it. Neither: with the owner of the number. */
export type Route = { rings?: Ring[]; agentId?: string }

const isBusy = (person: string) =>
  `exists (select from hub_communication_logs l where l.created_by = ${person} and l.type = 'call'
     and l.status = 'in-progress' and l.created_at > now() - interval '4 hours')`
/** Numbers of this copy are called from here as any other: one that led to another could go round for ever. */
const isOurs = (number: string) => `exists (select from phone_numbers o where o.phone_number = ${number})`

/** Where calls to a number go. Whoever is on the phone is left out, and what leads nowhere goes to the owner. */
export async function readRoute(sql: Sql, number: string, isProvided: boolean): Promise<Route> {
  const [line] = await sql.query<Line>(
    `select n.route_kind, to_jsonb(g) as group, t.user_id as target, ${isBusy('t.user_id')} as is_target_busy,
       s.forward_to, ${isOurs('coalesce(g.fallback_forward_to, s.forward_to)')} as leads_back,
       (select elevenlabs_agent_id from workspace_voice_agents a where a.workspace_id = n.workspace_id and a.id::text = n.voice_agent_id) as agent,
       (select jsonb_agg(jsonb_build_object('member_user_id', m.member_user_id, 'member_e164', m.member_e164,
         'is_busy', ${isBusy('m.member_user_id')}) order by m.priority, m.id)
       from phone_ring_group_members m where m.ring_group_id = g.id and (m.member_user_id is null or exists (
         select from memberships b where b.workspace_id = g.workspace_id and b.user_id = m.member_user_id and is_live(b)))
         and not ${isOurs('m.member_e164')}) as members
     from phone_numbers n left join phone_ring_groups g on g.id = n.route_ring_group_id
     left join phone_number_settings s on s.phone_number_id = n.id
     left join memberships t on t.workspace_id = n.workspace_id and is_live(t)
       and t.user_id = coalesce(s.route_target_user_id, s.route_target_profile_id)
     where n.phone_number = $1 and n.verification_status is distinct from 'pending'`,
    [number],
  )
  if (!line) return {}
  const { route_kind: kind, group, members, target, forward_to, leads_back } = line
  if (kind === 'ai') return line.agent && isProvided && hasVoiceService() ? { agentId: line.agent } : {}
  const plain = {
    strategy: 'all',
    ring_seconds: ringsFor.seconds,
    fallback_mode: 'voicemail',
    fallback_forward_to: null,
  }
  if ((kind === 'user' || kind === 'profile') && target)
    return { rings: planRings(plain, line.is_target_busy ? [] : [{ user: target }]) }
  if (kind === 'forward' && forward_to && !leads_back)
    return { rings: planRings({ ...plain, fallback_mode: 'forward', fallback_forward_to: forward_to }, []) }
  if (kind !== 'ring_group' || !group || !members) return {}
  const free = members.flatMap(({ member_user_id: user, member_e164: outside, is_busy }) => {
    if (user) return is_busy ? [] : { user }
    return outside ? { number: outside } : []
  })
  return { rings: planRings(leads_back ? { ...group, fallback_mode: 'voicemail' } : group, free) }
}
