import type { Sql } from '~/backend/server/database/database'

/** `told` is what its author knows already. */
export type WaitingPost = { id: string; workspace_id: string; created_by: string | null; told: string | null }

/** Says why a post is not out yet. Its author, or whoever goes on with it, is told once of each reason. */
export async function giveUp(sql: Sql, post: WaitingPost, status: 'scheduled' | 'failed', reason: string) {
  const { id, workspace_id, created_by, told } = post
  await sql.query('update social_posts set status = $2, failure = $3 where id = $1', [id, status, reason])
  if (told === reason) return
  await sql.query(
    `insert into notifications (workspace_id, user_id, type, priority, title, message, link)
     select $1, person, 'post_not_published', 'high', 'Post not published', $3, '/create/content-planner?post=' || $4::text
     from internal.author_or_managers($1, $2, 'marketing') person`,
    [workspace_id, created_by, reason, id],
  )
}
