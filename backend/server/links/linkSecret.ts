import { createHmac } from 'node:crypto'
import type { Secrets } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'

/**
 * The secret in the address of a link, which is a row of a table that is `linked`. It follows from the id and the key of this
 * backend, so that it can be copied again: the database holds only its hash. With a password the link gets that one, and
 * with an empty one none.
 */
export async function linkSecret(
  sql: Sql,
  { signingKey }: Secrets,
  link: { kind: string; id: string; password?: string },
): Promise<string> {
  const secret = createHmac('sha256', signingKey).update(`${link.kind} link ${link.id}`).digest('base64url')
  await sql.query('select internal.keep_link($1, $2, $3, $4)', [link.kind, link.id, secret, link.password ?? null])
  return secret
}
