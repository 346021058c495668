import * as v from 'valibot'
import { publish, serviceOf, type NetworkPost } from '~/backend/functions/marketing/social/networks'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import type { Sql } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'

type Due = NetworkPost & { id: string; workspace_id: string; created_by: string | null; was: string }

/** Marked before it leaves: after a crash rather none than two. */
const take = `
  update social_posts p set status = 'publishing' from social_posts o left join social_accounts a on a.id = o.account_id
  where p.id = $1 and o.id = p.id and (o.status = 'publishing' or o.status = 'scheduled' and o.scheduled_at <= now() + interval '1 second')
  returning p.id, p.workspace_id, p.created_by, p.content, p.link_url, p.media_urls, p.platform, a.external_id, o.status as was`

/** It stays planned where the network is not connected, and its author is told in any case. */
async function giveUp(sql: Sql, { id, workspace_id, created_by }: Due, status: 'scheduled' | 'failed', reason: string) {
  await sql.query('update social_posts set status = $2, failure = $3 where id = $1', [id, status, reason])
  await sql.query(
    `insert into notifications (workspace_id, user_id, type, priority, title, message, link)
     select $1, $2, 'post_not_published', 'high', 'Post not published', $3, '/create/content-planner?post=' || $4::text where $2::uuid is not null`,
    [workspace_id, created_by, reason, id],
  )
}

/** Hands a post to its network when its time has come. */
export default job(v.object({ post_id: v.string() }), async ({ post_id }, { asService, finish, backend }) => {
  const [post] = await asService((sql) => sql.query<Due>(take, [post_id]))
  if (!post) return
  if (post.was === 'publishing') {
    const reason = 'It is not certain whether this post was published. Look there first'
    await finish((sql) => giveUp(sql, post, 'failed', reason))
    return
  }
  try {
    const service = serviceOf[post.platform]
    if (!service || !post.external_id) throw new ConnectionProblem('missing', service ? 'This account' : post.platform)
    const connection = await connectionTo(backend, service, { workspaceId: post.workspace_id })
    const external_id = await publish(connection, post)
    await finish((sql) =>
      sql.query(
        `update social_posts set status = 'published', published_at = now(), external_id = $2, failure = null where id = $1`,
        [post.id, external_id],
      ),
    )
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    const isUnconnected = error instanceof ConnectionProblem && ['missing', 'expired'].includes(error.trouble)
    await finish((sql) => giveUp(sql, post, isUnconnected ? 'scheduled' : 'failed', reason))
  }
})
