import type { Sql } from '~/backend/server/database/database'
import type { Connected } from './tokens'

/** Notes that only its owner can renew a connection, and tells them once. */
export async function expireConnection(
  sql: Sql,
  { id, service: { title } }: Pick<Connected, 'id' | 'service'>,
): Promise<void> {
  await sql.query(
    `with expired as (
       update oauth_connections set token_expires_at = least(token_expires_at, now()) where id = $1 returning *
     )
     insert into notifications (user_id, workspace_id, type, priority, title, message, link, dedupe_key)
     select coalesce(user_id, connected_by), workspace_id, 'connection_expired', 'high', $2, $3,
       case when user_id is null then '/settings/connections' else '/settings/my-connections' end,
       format('connection %s %s', id, extract(epoch from token_expires_at))
     from expired where coalesce(user_id, connected_by) is not null
     on conflict (user_id, dedupe_key) do nothing`,
    [
      id,
      `${title} has to be connected again`,
      'Until then nothing comes in from there. Connect it again and everything goes on.',
    ],
  )
}
