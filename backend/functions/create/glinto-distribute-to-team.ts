import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { answerOnce, requestId } from '~/backend/server/functions/answerOnce'

const body = v.object({
  suggestionId: v.pipe(v.string(), v.uuid()),
  workspace_id: v.pipe(v.string(), v.uuid()),
  /** One of those that everybody may see, and never one of another server. */
  picture: v.optional(
    v.pipe(
      v.string(),
      v.regex(/^(https?:\/\/[^/]+)?\/storage\/v1\/object\/public\/document-images\/[\w/.-]+$/),
      v.transform((address) => address.slice(address.indexOf('/storage/'))),
    ),
  ),
  request_id: requestId,
})

/** Hands a post to all colleagues, who find it in Catch up. */
export default edgeFunction(async (call) => {
  const { suggestionId, workspace_id, picture, request_id } = await readBody(call.request, body)
  const [post] = await call.asCaller((sql) =>
    sql.query<{ may_send: boolean; is_open: boolean }>(
      `select $2::uuid in (select my_workspaces('members', 'contribute')) as may_send, is_film_open(caption_data) as is_open
       from glinto_content_suggestions where id = $1 and user_id = auth.uid()`,
      [suggestionId, workspace_id],
    ),
  )
  if (!post) throw new FunctionProblem(404, 'This post no longer exists')
  if (!post.may_send) throw new FunctionProblem(403, 'Only workspace admins can push to the team')
  if (!post.is_open)
    throw new FunctionProblem(409, 'Burn the captions in first. Colleagues would see and hear what you have hidden')
  return answerOnce(call, request_id, () =>
    call.asService(async (sql) => {
      const [sent] = await sql.query<{ count: number }>(
        `with people as (
           select user_id from memberships m where workspace_id = $2 and user_id <> $3 and is_live(m)
         ), sent as (
           insert into glinto_distributions (workspace_id, created_by, headline, caption, hashtags, content_type, media_url, recipient_ids,
             suggestion_id, video_url, thumbnail_url)
           select $2, $3, headline, caption, hashtags, content_type, $4, array(select user_id from people),
             id, cloud_video_url, cloud_thumbnail_url
           from glinto_content_suggestions where id = $1 and user_id = $3 returning *
         ), told as (
           insert into notifications (user_id, workspace_id, source_user_id, type, title, message, link)
           select people.user_id, $2, $3, 'short_post_sent', coalesce(p.display_name, 'A colleague') || ' asks you to share a post',
             sent.headline, '/create/glinto/sent/' || sent.id
           from people, sent, profiles p where p.user_id = $3 and internal.wants_glinto_news(people.user_id, 'short_post_sent') returning 1
         ) select count(*)::int as count from people where exists (select from sent)`,
        [suggestionId, workspace_id, call.userId, picture ?? null],
      )
      return { recipientCount: sent?.count ?? 0 }
    }),
  )
})
