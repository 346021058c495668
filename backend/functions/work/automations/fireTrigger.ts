import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Writes down what happened, in the name of whoever calls. Automations that wait for it are started by a job. */
export async function fireTrigger(call: FunctionCall, workspaceId: string, type: string, payload: object) {
  const userId = await requireMember(call, workspaceId)
  await call.asCaller((sql) =>
    sql.query('select record_event(p_workspace_id => $1, p_event_type => $2, p_payload => $3)', [
      workspaceId,
      type,
      payload,
    ]),
  )
  const [state] = await call.asService((sql) =>
    sql.query<{ triggered: boolean; guards: string[] | null }>(
      'select internal.is_awaited($1, $2) as triggered, internal.guards_of($1, $2) as guards',
      [workspaceId, type],
    ),
  )
  return { userId, triggered: state?.triggered ?? false, guards: state?.guards ?? null }
}
