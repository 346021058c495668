import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Goes on only for people who may change the customers of the workspace. */
export async function requireSeller({ asCaller }: FunctionCall, workspaceId: string): Promise<void> {
  const [place] = await asCaller((sql) =>
    sql.query(`select from my_workspaces('crm', 'contribute') id where id::text = $1`, [workspaceId]),
  )
  if (!place) throw new FunctionProblem(403, 'You may not change the customers of this workspace')
}
