import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { countWorkspaces } from './directory/countWorkspaces'

const syncs = limiter(20, 60 * 60_000)

/** Counts anew what is in the workspaces, except where that was done within the last hour. */
export default edgeFunction(async ({ userId, asCaller, asService }) => {
  const [right] = await asCaller((sql) => sql.query<{ may: boolean }>(`select operator_may('workspaces.view') as may`))
  if (!userId || !right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
  if (syncs.take(userId)) await countWorkspaces(asService, new Date(Date.now() - 60 * 60_000))
  return { ok: true }
})
