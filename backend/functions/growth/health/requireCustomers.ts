import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Only who works with customers has them looked at. */
export async function requireCustomers(call: FunctionCall, workspaceId: string): Promise<void> {
  const asked = `select from my_workspaces('crm', 'contribute') id where id = $1`
  const allowed = await call.asCaller((sql) => sql.query(asked, [workspaceId]))
  if (allowed.length === 0) throw new FunctionProblem(403, 'You may not change the customers of this workspace')
}
