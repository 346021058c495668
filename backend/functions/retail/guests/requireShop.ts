import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Only for people who work in a shop. */
export async function requireShop({ userId, asCaller }: FunctionCall): Promise<void> {
  const own = userId
    ? await asCaller((sql) => sql.query(`select id from my_workspaces('retail', 'contribute') id limit 1`))
    : []
  if (own.length === 0) throw new FunctionProblem(403, 'You may not do this in this venue')
}
