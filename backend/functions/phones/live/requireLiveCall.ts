/*
 * Reads one phone call with the rights of the person asking, and turns anything but a call the AI
 * leads at this moment into a 409 refusal.
 */
import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'

export type LiveCall = {
  id: string
  workspace_id: string
  twilio_sid: string | null
  provider_account: string | null
  rang_for: number
}

/** A call that a voice agent leads now, for whoever answers customers. */
export async function requireLiveCall({ asCaller }: FunctionCall, id: string): Promise<LiveCall> {
  // The query runs as the caller, and the workspace must be one where they may contribute to
  // support or to crm; either is enough.
  const [live] = await asCaller((sql) =>
    sql.query<LiveCall>(
      `select id, workspace_id, twilio_sid, provider_account, extract(epoch from now() - created_at)::float8 as rang_for from hub_communication_logs
       where id = $1 and type = 'call' and ai_handled and status = 'in-progress'
         and workspace_id in (select my_workspaces('support', 'contribute') union select my_workspaces('crm', 'contribute'))`,
      [id],
    ),
  )
  // An unknown id, an ended call and a workspace the caller may not use get the same answer, so it
  // does not reveal which one applied.
  if (!live) throw new FunctionProblem(409, 'This call is over, or was answered elsewhere')
  return live
}
