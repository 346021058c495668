import type { Backend } from '~/backend/server/backend'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { service } from '~/backend/server/database/database'

const hour = 3_600_000
const toNumber = sharedLimiter('shop texts to a number', 6, hour)
const ofWorkspace = sharedLimiter('shop texts of a workspace', 300, 24 * hour)

/** An international number, as providers want it: "+4740000100". */
export function phoneOf(typed: string): string | undefined {
  const number = typed.replace(/^\s*00/, '+').replace(/[\s().-]/g, '')
  return /^\+?\d{6,15}$/.test(number) ? number : undefined
}

/** Texts somebody in the name of a venue, within a limit for each number and each workspace. */
export async function textGuest(
  backend: Backend,
  workspaceId: string,
  message: { to: string; text: string; code?: string },
): Promise<void> {
  const to = phoneOf(message.to)
  if (!to) throw new FunctionProblem(422, 'This is no phone number')
  if (!(await toNumber.take(backend.database, `${workspaceId} ${to}`))) {
    throw new FunctionProblem(429, 'This number has got several texts already. Try again in an hour')
  }
  if (!(await ofWorkspace.take(backend.database, workspaceId))) {
    throw new FunctionProblem(429, 'No more texts can be sent today')
  }
  await backend.database.transaction(service, (sql) => sendMessage(sql, { kind: 'text', ...message, to }))
}
