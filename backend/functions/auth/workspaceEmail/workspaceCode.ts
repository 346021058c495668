import { createHmac } from 'node:crypto'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** The name of a workspace, for those who administer it. */
export async function nameOfManaged({ userId, asCaller }: FunctionCall, workspaceId: string): Promise<string> {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const [workspace] = await asCaller((sql) =>
    sql.query<{ name: string }>(
      `select name from workspaces where id = $1 and id in (select my_workspaces('admin', 'manage'))`,
      [workspaceId],
    ),
  )
  if (!workspace) throw new FunctionProblem(403, 'Only administrators of this workspace may do this')
  return workspace.name
}

type Sent = { workspaceId: string; email: string; code: string }

/** What is kept of a code: whoever reads the database cannot type it. */
export const hashOfCode = ({ workspaceId, email, code }: Sent, key: string): string =>
  createHmac('sha256', key).update(`workspace email:${workspaceId}:${email}:${code}`).digest('hex')
