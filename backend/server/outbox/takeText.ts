import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'

const hour = 3_600_000
const toNumber = sharedLimiter('texts to a number', 6, hour)
const ofWorkspace = sharedLimiter('texts of a workspace', 300, 24 * hour)

/** Each text costs the platform money, and whoever sends one chooses the number. Counts it for one purpose, or refuses it. */
export async function takeText(database: Sql, purpose: string, workspaceId: string, to: string): Promise<void> {
  if (!(await toNumber.take(database, `${purpose} ${workspaceId} ${to}`))) {
    throw new FunctionProblem(429, 'This number has got several texts already. Try again in an hour')
  }
  if (!(await ofWorkspace.take(database, `${purpose} ${workspaceId}`))) {
    throw new FunctionProblem(429, 'No more texts can be sent today')
  }
}
