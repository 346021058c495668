import type { Backend } from '~/backend/server/backend'
import { service as everything } from '~/backend/server/database/database'
import { expireConnection } from './expireConnection'
import { keyMark } from './seal'

/** With another key nobody can open the tokens any more: then people have to connect again, and read so. */
export async function endLostConnections({ database, secrets, services }: Backend): Promise<void> {
  const mark = keyMark(secrets)
  await database.transaction(everything, async (sql) => {
    const lost = await sql.query<{ id: string; provider: string }>(
      `select id, provider from oauth_connections c join oauth_tokens t on t.connection_id = c.id
       where key_mark <> $1 and coalesce(token_expires_at > now(), true)`,
      [mark],
    )
    for (const { id, provider } of lost) {
      const service = services.get(provider)
      if (service) await expireConnection(sql, { id, service })
    }
    await sql.query(
      `update workspace_integrations set is_active = false
       where is_active and id in (select integration_id from workspace_integration_keys where key_mark <> $1)`,
      [mark],
    )
  })
}
