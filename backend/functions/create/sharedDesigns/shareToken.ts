import { createHmac } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'
import type { Secrets } from '~/backend/server/backend'

/**
 * The secret in the address of a link. It follows from the id and the key of this backend, so that it can be shown again:
 * the database holds only its hash. With a password the link gets that one, and with an empty one none.
 */
export async function keepShareToken(sql: Sql, linkId: string, secrets: Secrets, password?: string): Promise<string> {
  const token = createHmac('sha256', secrets.signingKey).update(`design link ${linkId}`).digest('base64url')
  await sql.query('select keep_design_share_secret(l, $2, $3) from design_share_links l where id = $1', [
    linkId,
    token,
    password ?? null,
  ])
  return token
}
