import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { keyMark, seal, unseal } from './seal'

type Key = {
  workspaceId: string
  /** What the key is for: a service, or one of several accounts there. */
  type: string
  fields: Record<string, string>
  /** What people may read of it. */
  shown?: { accountName?: string; lastFour?: string; masked?: string }
  userId: string | null
}

/** Keeps a key of the workspace sealed, in place of the former one. Answers the id of its integration. */
export async function keepKey(sql: Sql, { secrets }: Backend, key: Key): Promise<string> {
  const { workspaceId, type, fields, shown = {}, userId } = key
  const [kept] = await sql.query<{ id: string }>(
    `insert into workspace_integrations (workspace_id, integration_type, account_name, last_four, masked_key, connected_by)
     values ($1, $2, $3, $4, $5, $6)
     on conflict (workspace_id, integration_type) do update set account_name = excluded.account_name,
       last_four = excluded.last_four, masked_key = excluded.masked_key, connected_by = excluded.connected_by, is_active = true
     returning id`,
    [workspaceId, type, shown.accountName, shown.lastFour, shown.masked, userId],
  )
  const id = kept?.id ?? ''
  await sql.query(
    `insert into workspace_integration_keys (integration_id, workspace_id, sealed, key_mark) values ($1, $2, $3, $4)
     on conflict (integration_id) do update set sealed = excluded.sealed, key_mark = excluded.key_mark`,
    [id, workspaceId, seal(secrets, id, fields), keyMark(secrets)],
  )
  return id
}

/** The fields of a kept key; undefined where there is none, or none that this copy can still open. */
export async function readKey(
  sql: Sql,
  { secrets }: Pick<Backend, 'secrets'>,
  workspaceId: string,
  type: string,
): Promise<Record<string, string | undefined> | undefined> {
  const [row] = await sql.query<{ id: string; sealed: string }>(
    `select i.id, sealed from workspace_integrations i join workspace_integration_keys on integration_id = i.id
     where i.workspace_id = $1 and integration_type = $2 and key_mark = $3`,
    [workspaceId, type, keyMark(secrets)],
  )
  return row && unseal(secrets, row.id, row.sealed)
}
