import type { Caller, Database, Sql } from '~/backend/server/database/database'

const askAbout = (sql: Sql, topic: string) => sql.query(`select set_config('realtime.topic', $1, true)`, [topic])

/** A name without a rule belongs to nobody. */
export function mayJoin(database: Database, caller: Caller, topic: string): Promise<boolean> {
  return database.transaction(caller, async (sql) => {
    await askAbout(sql, topic)
    const rows = await sql.query('select extension from realtime.messages limit 1')
    return rows.length > 0
  })
}

class Tried extends Error {}

/** Tries to write the row that stands for a message, and never keeps it. */
export async function maySend(database: Database, caller: Caller, topic: string): Promise<boolean> {
  try {
    await database.transaction(caller, async (sql) => {
      await askAbout(sql, topic)
      await sql.query(`insert into realtime.messages values ('broadcast')`)
      throw new Tried()
    })
    return false
  } catch (error) {
    if (error instanceof Tried) return true
    if (error instanceof Error && 'code' in error && error.code === '42501') return false
    throw error
  }
}
