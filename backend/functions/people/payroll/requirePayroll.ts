import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'

type Table = 'pay_runs' | 'payslips' | 'employees' | 'super_remittance_batches'

/** Only who runs HR in the workspace of a record goes on. Answers that workspace. */
export async function requirePayroll({ asCaller }: FunctionCall, table: Table, id: string): Promise<string> {
  const [found] = await asCaller((sql) =>
    sql.query<{ workspace_id: string }>(
      `select workspace_id from ${table} where id = $1 and workspace_id in (select my_workspaces('hr', 'manage'))`,
      [id],
    ),
  )
  if (!found) throw new FunctionProblem(404, 'This no longer exists, or you do not have access')
  return found.workspace_id
}
