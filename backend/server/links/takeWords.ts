import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import type { OpenLink } from './openLink'

const day = 24 * 3_600_000
const ofMachine = sharedLimiter('words by a link', 200, day)

/** What people write by a link calls somebody each time. More than a whole office has to say in a day comes from a program. */
export async function takeWords({ backend, from }: FunctionCall, { id }: Pick<OpenLink, 'id'>): Promise<void> {
  if (await ofMachine.take(backend.database, `${id} ${from}`)) return
  throw new FunctionProblem(429, 'You have sent a lot today. Continue tomorrow')
}
