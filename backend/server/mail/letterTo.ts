import type { Sql } from '~/backend/server/database/database'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'

/** How a mail to somebody outside is written: in their language, where it is known, else in that of whoever sends it. */
export async function letterTo(
  sql: Sql,
  workspaceId: string,
  address: string,
  sender: string | null = null,
): Promise<Letter> {
  const [found] = await sql.query<{ language: string | null }>('select internal.language_at($1, $2, $3) as language', [
    workspaceId,
    address,
    sender,
  ])
  return letterIn(found?.language)
}
