import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** The operator who calls, if their role opens this. */
export async function requireOperator({ userId, asCaller }: FunctionCall, right: string): Promise<string> {
  const [row] = await asCaller((sql) => sql.query<{ may: boolean }>('select operator_may($1) as may', [right]))
  if (!userId || !row?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  return userId
}
