import { chatPlaceColumns, type ChatPlace } from '~/backend/functions/support/chat/chatPlace'
import type { Sql } from '~/backend/server/database/database'

/** The company that answers in the chat of a website, as long as the site has one. */
export async function findChatOfSite(sql: Sql, siteId: string): Promise<ChatPlace | undefined> {
  const [place] = await sql.query<ChatPlace>(
    `select ${chatPlaceColumns} from workspaces w where deleted_at is null and is_suspended is not true
       and id = (select workspace_id from websites where id = $1 and has_chat and published_slugs is not null)`,
    [siteId],
  )
  return place
}
