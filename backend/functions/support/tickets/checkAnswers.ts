import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const lock = 'select from hub_support_tickets where id = $1 for update'

const count = `
  select count(*)::int as answers from support_ticket_events
  where ticket_id = $1 and event_type = 'reply' and actor_type = 'user' and id <> $2`

/** Refuses an answer whose writer has not read all that colleagues have answered: customers hear one thing. */
export async function checkAnswers(sql: Sql, ticketId: string, replyId: string, seen?: number): Promise<void> {
  if (seen === undefined) return
  await sql.query(lock, [ticketId])
  const [known] = await sql.query<{ answers: number }>(count, [ticketId, replyId])
  if ((known?.answers ?? 0) > seen)
    throw new FunctionProblem(409, 'Somebody has answered meanwhile. Read that, then send yours if it is still needed')
}
