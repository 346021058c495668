import type { Sql } from '~/backend/server/database/database'
import { atWork } from '~/backend/server/functions/atWork'

type When = {
  /** At once without it. */
  at?: Date | string
  /** The same key asks for the same job, which then gets the new time and payload. */
  key?: string
}

/** Has a job of `backend/jobs/` done, by its name, once the transaction stands. */
export async function runLater(sql: Sql, name: string, payload: object, { at, key }: When = {}): Promise<void> {
  const asks = atWork.getStore()
  const values = [name, JSON.stringify(payload), at ?? null, key ?? null, asks?.whose ?? asks?.personId ?? null]
  await sql.query('select internal.run_later($1, $2::jsonb, $3::timestamptz, $4, $5)', values)
}
