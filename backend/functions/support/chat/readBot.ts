/*
 * Picks the one active bot that answers in a workspace, together with the folders it may draw on.
 */
import type { Sql } from '~/backend/server/database/database'
import type { Json } from '~/packages/db/database.types'

export type Bot = { id: string; name: string; config: Json; folders: string[] }

/**
 * The pattern lets only references shaped like a UUID into folders. A named bot that is inactive
 * or belongs elsewhere gives no row, not the default bot.
 */
const find = `
  select b.id, b.name, b.config, array(select reference_id from ai_bot_knowledge_sources s
    where s.bot_id = b.id and source_type = 'kb_folder' and reference_id ~ '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$') as folders
  from ai_bots b where b.workspace_id = $1 and b.is_active is not false and ($2::uuid is null or b.id = $2)
  order by is_default desc, created_at limit 1`

/** Who answers in a workspace: the bot that is named, else the default one. */
export async function readBotFor(sql: Sql, workspaceId: string, botId?: string | null): Promise<Bot | undefined> {
  const [bot] = await sql.query<Bot>(find, [workspaceId, botId ?? null])
  return bot
}
