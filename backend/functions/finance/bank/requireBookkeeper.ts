import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Refuses people who may not keep the books of a workspace. */
export async function requireBookkeeper({ asCaller, userId }: FunctionCall, workspaceId: string): Promise<string> {
  const [allowed] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('finance', 'contribute'))`, [workspaceId]),
  )
  if (!allowed || !userId) throw new FunctionProblem(403, 'You may not keep the books of this workspace')
  return userId
}
