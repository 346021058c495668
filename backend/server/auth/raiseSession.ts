import type { Sql } from '~/backend/server/database/database'
import type { Session } from './sessions'

/** Notes that the person of a session has proved a second factor. */
export async function raiseSession(sql: Sql, { id }: Session, method: string): Promise<Session | undefined> {
  const entry = { method, timestamp: Math.floor(Date.now() / 1000) }
  const [raised] = await sql.query<Session>(
    `update auth.sessions set aal = 'aal2', amr = amr || $2::jsonb where id = $1 returning *`,
    [id, JSON.stringify([entry])],
  )
  return raised
}

/** With the first second factor, devices that were signed in without one would show nothing and not say why. */
export async function endSessionsWithoutFactor(sql: Sql, { user_id }: Session): Promise<void> {
  await sql.query(`delete from auth.sessions where user_id = $1 and aal = 'aal1'`, [user_id])
}
