import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { networkOf } from '~/backend/server/networkOf'

const places = `
  select distinct s.ip_address as address from auth.sessions s join memberships m on m.user_id = s.user_id
  where m.workspace_id = $1 and is_live(m) and s.ip_address is not null`

/** Whether people of the company use this machine, or have signed in from its network. */
async function isAtWork({ asCaller, asService, userId, from }: FunctionCall, workspaceId: string): Promise<boolean> {
  const own = 'select from my_workspaces() id where id = $1'
  if (userId && (await asCaller((sql) => sql.query(own, [workspaceId]))).length > 0) return true
  const known = await asService((sql) => sql.query<{ address: string }>(places, [workspaceId]))
  return known.some(({ address }) => networkOf(address) === networkOf(from))
}

/**
 * What visitors of a company may do from one machine. Where its own people work it is ten times as much: at its door or its stand all
 * guests use one tablet, or the network of the house.
 */
export function visitorLimiter(name: string, most: number, milliseconds: number) {
  const usual = sharedLimiter(name, most, milliseconds)
  const atWork = sharedLimiter(`${name} at work`, 9 * most, milliseconds)
  const keyOf = (place: string, { from }: FunctionCall) => `${place} ${from}`
  return {
    async take(call: FunctionCall, workspaceId: string, place = workspaceId): Promise<boolean> {
      const [{ database }, key] = [call.backend, keyOf(place, call)]
      if (await usual.take(database, key)) return true
      return (await isAtWork(call, workspaceId)) && atWork.take(database, key)
    },
    giveBack: (call: FunctionCall, place: string) => usual.giveBack(call.backend.database, keyOf(place, call)),
  }
}
