import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { OpenLink } from './openLink'
import { visitorLimiter } from './visitorLimiter'

const day = 24 * 3_600_000
const ofMachine = visitorLimiter('words by a link', 200, day)

/** What people write by a link calls somebody each time. More than a whole office has to say in a day comes from a program. */
export async function takeWords(call: FunctionCall, { id, workspace_id }: OpenLink): Promise<void> {
  if (await ofMachine.take(call, workspace_id, id)) return
  throw new FunctionProblem(429, 'You have sent a lot today. Continue tomorrow')
}
