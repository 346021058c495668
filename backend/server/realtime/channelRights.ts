import { isEndedSession, type Caller, type Database } from '~/backend/server/database/database'
import { fieldsOf } from './frames'

/** What only the server says, after it has looked at it. */
const saidByServer = new Set(['yjs-update'])

/** Whoever has a seat in a meeting speaks there for themselves alone: what they send names them as its `userId`. */
export const speaksForItself = ({ claims: { seat } }: Caller, payload: unknown, event?: string): boolean =>
  !saidByServer.has(event ?? '') && (typeof seat !== 'string' || fieldsOf(payload).userId === seat)

/** Others take these as they are, though the server looks at all else that is written. */
const takenAsTheyAre = new Set(['yjs-sync-response'])

/** The channel whose rule says who may send this. */
export const ruledBy = (channel: string, event: unknown): string =>
  takenAsTheyAre.has(String(event)) ? `${channel}:whole` : channel

/** Those of the channels that the caller may join, or stay in. A name without a rule belongs to nobody. */
export async function openChannels(database: Database, caller: Caller, topics: string[]): Promise<Set<string>> {
  try {
    const rows = await database.transaction(caller, (sql) =>
      sql.query<{ topic: string }>('select realtime.open_channels($1) as topic', [topics]),
    )
    return new Set(rows.map((row) => row.topic))
  } catch (error) {
    if (isEndedSession(error)) return new Set()
    throw error
  }
}

export async function mayJoin(database: Database, caller: Caller, topic: string): Promise<boolean> {
  return (await openChannels(database, caller, [topic])).size > 0
}

class Tried extends Error {}

/** Tries to write the row that stands for a message, and never keeps it. */
export async function maySend(database: Database, caller: Caller, topic: string): Promise<boolean> {
  try {
    await database.transaction(caller, async (sql) => {
      await sql.query(`select set_config('realtime.topic', $1, true)`, [topic])
      await sql.query(`insert into realtime.messages values ('broadcast')`)
      throw new Tried()
    })
    return false
  } catch (error) {
    if (error instanceof Tried) return true
    if (isEndedSession(error)) return false
    if (error instanceof Error && 'code' in error && error.code === '42501') return false
    throw error
  }
}
