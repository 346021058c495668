import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Keys are for operators whose role includes them. Answers who it is. */
export async function requireKeyRight({ asCaller, userId }: FunctionCall): Promise<string> {
  const [right] = await asCaller((sql) => sql.query<{ may: boolean }>(`select operator_may('credentials.edit') as may`))
  if (!userId || !right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  return userId
}
