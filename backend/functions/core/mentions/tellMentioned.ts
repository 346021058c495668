import type { Sql } from '~/backend/server/database/database'
import { replaceTags } from '~/packages/core/markup/replaceMarkup'

export type Naming = {
  workspaceId: string
  author: string
  /** What the comment is about, as the search names it. */
  kind: string
  id: string
  /** Without one they are named in the record itself, of which each hears once. */
  commentId?: string
  text: string
  people: string[]
  /** "in a task"; the sentence begins with the author. */
  place: string
  link: string | null
}

/** Of the words that news show. */
export const longestWords = 180

/** The words alone: no markup, and people by their names. */
export const plain = (text: string): string =>
  replaceTags(text, () => ' ')
    .replace(/@\[((?:[^\]@]|@(?!\[))+)\]\([0-9a-f-]+\)/g, '@$1')
    .replace(/\s+/g, ' ')
    .trim()

/** Tells people once that a comment names them, if they may open what it is about. Nobody hears of their own. */
export async function tellMentioned(sql: Sql, naming: Naming): Promise<number> {
  const { workspaceId, author, kind, id, commentId, text, people, place, link } = naming
  const told = await sql.query(
    `insert into notifications (user_id, workspace_id, created_by, source_user_id, type, priority, title, message, app_slug, link,
       related_entity_type, related_entity_id, dedupe_key, details)
     select person, $1, $2, $2, 'mention', 'normal',
       format('%s mentioned you %s', coalesce(nullif(p.display_name, ''), 'Someone'), $3::text),
       $4, 'zorvex', $5::text, $6, $7::text, coalesce('comment:' || $8::text, 'doc-mention:' || $7::text || ':' || person),
       jsonb_build_object('comment_id', $8::text, 'mentioned_user_id', person, 'target_url', $5::text)
     from internal.who_may_open($6, $7::uuid, $9::uuid[]) person join profiles p on p.user_id = $2
     where person <> $2
     -- Whoever knows already reads it as it was reworded.
     on conflict (user_id, dedupe_key) do update set message = excluded.message
       where $8 is not null and notifications.message is distinct from excluded.message
     returning id`,
    [workspaceId, author, plain(place), plain(text).slice(0, longestWords), link, kind, id, commentId ?? null, people],
  )
  return told.length
}
