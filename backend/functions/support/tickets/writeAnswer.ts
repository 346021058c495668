import type { Sql } from '~/backend/server/database/database'

type Answer = { id: string; ticketId: string; userId: string | null; payload: object }

/** Puts an answer into the history of its ticket. False where the same one stands there already. */
export async function writeAnswer(sql: Sql, { id, ticketId, userId, payload }: Answer): Promise<boolean> {
  const [written] = await sql.query(
    `insert into support_ticket_events (id, ticket_id, workspace_id, event_type, actor_type, actor_user_id, payload)
     select $1, id, workspace_id, 'reply', case when $3::uuid is null then 'system' else 'user' end, $3, $4 from hub_support_tickets where id = $2
     on conflict (id) do nothing returning id`,
    [id, ticketId, userId, payload],
  )
  if (!written) return false
  // What is sent by itself is no answer of ours.
  if (!userId) return true
  await sql.query(
    `update hub_support_tickets set first_response_at = coalesce(first_response_at, now()), status = case
       when status in ('new', 'open', 'in_progress') and internal.follows_rule(workspace_id, 'pending_on_team_reply') then 'pending'
       when status = 'new' then 'open' else status end
     where id = $1`,
    [ticketId],
  )
  return true
}
