import type { Sql } from '~/backend/server/database/database'

/** `told` is what its author knows already. */
export type WaitingPost = { id: string; workspace_id: string; created_by: string | null; told: string | null }

/** Says why a post is not out yet. Its author is told once of each reason. */
export async function giveUp(sql: Sql, post: WaitingPost, status: 'scheduled' | 'failed', reason: string) {
  const { id, workspace_id, created_by, told } = post
  await sql.query('update social_posts set status = $2, failure = $3 where id = $1', [id, status, reason])
  if (told === reason) return
  await sql.query(
    `insert into notifications (workspace_id, user_id, type, priority, title, message, link)
     select $1, $2, 'post_not_published', 'high', 'Post not published', $3, '/create/content-planner?post=' || $4::text where $2::uuid is not null`,
    [workspace_id, created_by, reason, id],
  )
}
