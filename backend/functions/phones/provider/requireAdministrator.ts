import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** The id of the caller, who decides about the numbers of the workspace. */
export async function requireAdministrator(call: FunctionCall, workspaceId: string): Promise<string> {
  const userId = await requireMember(call, workspaceId)
  const [managed] = await call.asCaller((sql) =>
    sql.query(`select from my_workspaces('members', 'contribute') id where id = $1`, [workspaceId]),
  )
  if (!managed) throw new FunctionProblem(403, 'Only administrators can look after numbers')
  return userId
}
