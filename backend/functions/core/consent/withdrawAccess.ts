import { clientOf } from '~/backend/server/connections/clientOf'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { ConsentPlace } from './beginConsent'
import type { Access } from './finishConsent'

/**
 * Tells the service that nobody here may use this account any more; false where that has to be done by hand. A service
 * takes back all that an account granted to this copy, so the last connection with it does that.
 */
export async function withdrawAccess(place: ConsentPlace, { account, tokens }: Access): Promise<boolean> {
  const { call, service, consent, provider } = place
  const client = clientOf(provider, consent)
  const others = await call.asService((sql) =>
    sql.query<{ provider: string }>('select distinct provider from oauth_connections where account_id = $1', [
      account.id,
    ]),
  )
  const isSameGrant = (name: string) => {
    const other = call.backend.services.get(name)?.consent
    return other !== undefined && clientOf(name, other)?.id === client?.id
  }
  if (others.some((other) => isSameGrant(other.provider))) return true
  if (!consent.withdraw) return false
  try {
    const answer = await sendOutside(service, consent.withdraw(tokens), Date.now() + 10_000)
    const { ok, error } = await readFields(answer)
    // What the service does not know any more is withdrawn already.
    return (answer.ok && ok !== false) || /invalid|revoked|expired/.test(String(error))
  } catch (error) {
    if (error instanceof FunctionProblem) return false
    throw error
  }
}
