import { chatPlaceColumns, type ChatPlace } from '~/backend/functions/support/chat/chatPlace'
import type { Sql } from '~/backend/server/database/database'

type SiteChat = ChatPlace & {
  /** Somebody answers there, and administrators have not switched it off. */
  is_open: boolean
  /** Of the site. */
  language: string
}

/** The company that answers in the chat of a website, as long as the site has one. */
export async function findChatOfSite(sql: Sql, siteId: string): Promise<SiteChat | undefined> {
  const [place] = await sql.query<SiteChat>(
    `select c.*, internal.has_open_chat(c.id) as is_open, coalesce(s.settings ->> 'language', 'en') as language
     from websites s join (select ${chatPlaceColumns} from workspaces where deleted_at is null and is_suspended is not true) c on c.id = s.workspace_id
     where s.id = $1 and s.has_chat and s.published_slugs is not null`,
    [siteId],
  )
  return place
}
