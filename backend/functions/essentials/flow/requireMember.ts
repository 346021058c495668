import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Goes on only for a signed-in member of the workspace, and answers who it is. */
export async function requireMember({ userId, asCaller }: FunctionCall, workspaceId: string): Promise<string> {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const [place] = await asCaller((sql) =>
    sql.query('select from my_workspaces() id where id::text = $1', [workspaceId]),
  )
  if (!place) throw new FunctionProblem(403, 'You do not belong to this workspace')
  return userId
}
