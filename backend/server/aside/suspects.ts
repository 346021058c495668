import type { Caller, Database } from '~/backend/server/database/database'
import { senderOf } from '~/backend/server/database/patience'
import { networkOf } from '~/backend/server/networkOf'

const hour = 3_600_000

const madeToday = `
  select s.user_id as id, s.ip_address as machine from auth.users u join auth.sessions s on s.user_id = u.id
  where u.created_at > now() - interval '1 day' and s.ip_address is not null`

/**
 * Whoever has ended a helper, for an hour, with the accounts that were made at the same machine that day: somebody who does it on
 * purpose has several.
 */
export function newSuspects(database: Database) {
  const suspects = new Map<string, number>()

  async function add(caller: Caller): Promise<void> {
    const until = Date.now() + hour
    for (const [sender, end] of suspects) if (end < Date.now()) suspects.delete(sender)
    suspects.set(senderOf(caller), until)
    const machine = networkOf(caller.from ?? '')
    const accounts = await database.query<{ id: string; machine: string }>(madeToday)
    for (const account of accounts) if (networkOf(account.machine) === machine) suspects.set(account.id, until)
  }

  return {
    add: (caller: Caller) => void add(caller).catch((error: unknown) => console.error('[helper]', error)),
    has: (sender: string) => (suspects.get(sender) ?? 0) > Date.now(),
  }
}
