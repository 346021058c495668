import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Keys are for operators whose role includes them, or what they belong to. Answers who it is. */
export async function requireKeyRight({ asCaller, userId }: FunctionCall, right = 'credentials.edit'): Promise<string> {
  const [answer] = await asCaller((sql) => sql.query<{ may: boolean }>('select operator_may($1) as may', [right]))
  if (!userId || !answer?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  return userId
}
