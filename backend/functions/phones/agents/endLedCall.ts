/*
 * Settles in one transaction whether a call still rings for people or is closed as completed;
 * tellOfCall follows for a closed one, after that transaction.
 */
import { endCall, ringsFor, tellOfCall } from '~/backend/functions/phones/provider/calls'
import type { Backend } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'

/** Ends a call that its agent has led; one that no agent could lead, or that a colleague takes over, goes on to people. */
export async function endLedCall(backend: Backend, id: string): Promise<'ended' | 'goes on'> {
  const { waits, call } = await backend.database.transaction(service, async (sql) => {
    // The seconds in rings count from the creation of the call: 12 s after it, with
    // ringsFor.seconds at 30, the owner's span is 0 to 42. Without a live owner the list is empty.
    await sql.query(
      `update hub_communication_logs l set ai_handled = false, rings = coalesce((
         select jsonb_build_array(jsonb_build_object('user', m.user_id, 'from', 0, 'until', extract(epoch from now() - l.created_at) + $2))
         from phone_numbers n join memberships m on m.workspace_id = n.workspace_id and m.user_id = n.owner_user_id and is_live(m)
         where n.id = l.phone_number_id), '[]')
       where id::text = $1 and status = 'ringing' and ai_handled`,
      [id, ringsFor.seconds],
    )
    // Read after the update, so a call that already rang for people counts too. The row has no
    // columns, yet its object is truthy.
    const [waits] = await sql.query(`select from hub_communication_logs where id::text = $1 and status = 'ringing'`, [
      id,
    ])
    return { waits, call: waits ? undefined : (await endCall(sql, id, 'completed')).call }
  })
  if (call) tellOfCall(backend, call)
  return waits ? 'goes on' : 'ended'
}
