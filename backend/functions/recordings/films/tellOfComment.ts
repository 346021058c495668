import { tellMentioned } from '~/backend/functions/core/mentions/tellMentioned'
import type { Sql } from '~/backend/server/database/database'

type Comment = {
  recording_id: string
  workspace_id: string
  title: string
  creator_id: string | null
  visibility: string
  text: string
  author_name: string
  user_id: string | null
  mentioned: string[]
  timestamp_seconds: number | null
}

const take = `
  update social_recording_comments c set is_told = true from social_recordings r
  where c.id = $1 and not c.is_told and r.id = c.recording_id
  returning c.recording_id, c.workspace_id, r.title, r.creator_id, r.visibility, c.text, coalesce(c.author_name, 'Anonymous') as author_name,
    c.user_id, coalesce(c.mentioned_user_ids, '{}') as mentioned, c.timestamp_seconds`

const tellOwner = `
  insert into notifications (workspace_id, user_id, source_user_id, type, priority, title, message, link, dedupe_key,
    related_entity_type, related_entity_id)
  values ($1, $2, $3, 'film_comment', 'normal', $4, $5, $6, $7, 'film', $8) on conflict do nothing`

/** Answers how many people heard of the comment. A second call finds nobody left to tell. */
export async function tellOfComment(sql: Sql, id: string): Promise<number> {
  const [comment] = await sql.query<Comment>(take, [id])
  if (!comment) return 0
  const { recording_id, workspace_id, title, creator_id, visibility, text, author_name, user_id, timestamp_seconds } =
    comment
  const moment = timestamp_seconds === null ? '' : `?t=${timestamp_seconds}`
  const link = `/create/social/r/${recording_id}${moment}`
  // A film for its maker alone opens to nobody else, whoever is named below it.
  const people = visibility === 'private' ? comment.mentioned.filter((one) => one === creator_id) : comment.mentioned
  // Guests name nobody.
  const named = user_id
    ? await tellMentioned(sql, {
        workspaceId: workspace_id,
        author: user_id,
        kind: 'film',
        id: recording_id,
        commentId: id,
        text,
        people,
        place: `in “${title}”`,
        link,
      })
    : 0
  if (!creator_id || creator_id === user_id || (user_id && people.includes(creator_id))) return named
  const words = `${author_name} commented on ${title}`
  const values = [workspace_id, creator_id, user_id, words, text.slice(0, 180), link, `comment:${id}`, recording_id]
  await sql.query(tellOwner, values)
  return named + 1
}
