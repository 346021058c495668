import * as v from 'valibot'
import { giveUp, type WaitingPost } from '~/backend/functions/marketing/social/giveUp'
import { readyPost, serviceOf, type NetworkPost } from '~/backend/functions/marketing/social/networks'
import { pictureAt } from '~/backend/functions/marketing/social/pictures'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { job } from '~/backend/server/jobs/job'

type Due = WaitingPost & Omit<NetworkPost, 'pictures'> & { account: string | null; media_urls: string[]; was: string }

/** Whether its workspace is deleted: it has its turn once that is restored. */
const hold = `
  select internal.hold_deleted(workspace_id, 'social-publish', jsonb_build_object('post_id', id), id::text) as is_held
  from social_posts where id = $1`

/** Marked before it leaves: after a crash rather none than two. */
const take = `
  update social_posts p set status = 'publishing' from social_posts o left join social_accounts a on a.id = o.account_id
  where p.id = $1 and o.id = p.id and (o.status = 'publishing' or o.status = 'scheduled' and o.scheduled_at <= now() + interval '1 second')
  returning p.id, p.workspace_id, p.created_by, p.content, p.link_url, p.media_urls, p.platform, a.name as account,
    case when a.is_connected then a.external_id end as external_id, o.status as was, o.failure as told`

const uncertain = 'It is not certain whether this post was published. Look there first'

const end = `update social_posts set status = 'published', published_at = now(), external_id = $2, failure = null where id = $1`

/**
 * Hands a post to its network when its time has come. Where nothing is connected it stays planned; where the network cannot be
 * reached it is tried again by itself, unless it may be out already.
 */
export default job(v.object({ post_id: v.string() }), async ({ post_id }, { asService, finish, backend }) => {
  const [place] = await asService((sql) => sql.query<{ is_held: boolean }>(hold, [post_id]))
  if (place?.is_held) return
  const [post] = await asService((sql) => sql.query<Due>(take, [post_id]))
  if (!post) return
  if (post.was === 'publishing') {
    await finish((sql) => giveUp(sql, post, 'failed', uncertain))
    return
  }
  let isLeaving = false
  try {
    const service = serviceOf[post.platform]
    if (!service || !post.external_id) throw new ConnectionProblem('missing', post.account ?? 'This account')
    const connection = await connectionTo(backend, service, { workspaceId: post.workspace_id })
    const pictures = post.media_urls.map((address) => pictureAt(backend, address))
    const putOut = await readyPost(connection, { ...post, pictures })
    isLeaving = true
    const external_id = await putOut()
    await finish((sql) => sql.query(end, [post.id, external_id]))
  } catch (error) {
    const trouble = error instanceof ConnectionProblem ? error.trouble : undefined
    const reason = error instanceof Error ? error.message : String(error)
    if (trouble === 'unreachable' && isLeaving) await finish((sql) => giveUp(sql, post, 'failed', uncertain))
    else if (trouble === 'unreachable' || trouble === 'busy') {
      await asService((sql) => giveUp(sql, post, 'scheduled', reason))
      throw error
    } else await finish((sql) => giveUp(sql, post, trouble ? 'scheduled' : 'failed', reason))
  }
})
