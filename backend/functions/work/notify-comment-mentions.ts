import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  workspace_id: id,
  entity_type: v.pipe(v.string(), v.maxLength(40)),
  entity_id: id,
  entity_label: v.pipe(v.string(), v.maxLength(80)),
  comment_id: id,
  comment_html: v.pipe(v.string(), v.maxLength(50_000)),
  mentioned_user_ids: v.pipe(v.array(id), v.maxLength(100)),
  target_url: v.nullish(v.string()),
})

const commentsOfPerson = limiter(60, 60_000)

/** The words alone: no markup, and people by their names. */
const plain = (text: string) =>
  text
    .replace(/<[^>]*>/g, ' ')
    .replace(/@\[([^\]]+)\]\([0-9a-f-]+\)/g, '@$1')
    .replace(/\s+/g, ' ')
    .trim()

/** Only pages of our own. */
const ownPage = (address: string | null | undefined) => (address && /^\/(?![/\\])/.test(address) ? address : null)

/** Tells colleagues once that a comment names them, if they may open what it is about. */
export default edgeFunction(async (call) => {
  const comment = await readBody(call.request, body)
  const author = await requireMember(call, comment.workspace_id)
  if (!commentsOfPerson.take(author)) throw new FunctionProblem(429, 'Too many comments. Wait a minute.')
  const { entity_type, entity_id, entity_label, comment_id, workspace_id } = comment
  const [seen] = await call.asCaller((sql) =>
    sql.query<{ seen: boolean }>(
      'select exists (select from internal.recorded where kind = $1) and sees_record($1, $2) as seen',
      [entity_type, entity_id],
    ),
  )
  if (!seen?.seen) throw new FunctionProblem(404, 'There is no such record')
  const told = await call.asService((sql) =>
    sql.query(
      `insert into notifications (user_id, workspace_id, created_by, source_user_id, type, priority, title, message, app_slug, link,
         related_entity_type, related_entity_id, dedupe_key, details)
       select person, $1, $2, $2, 'mention', 'normal', format('%s mentioned you in a %s', coalesce(nullif(p.display_name, ''), 'Someone'), $3::text),
         $4, 'zorvex', $5::text, $6, $7::text, 'comment:' || $8,
         jsonb_build_object('comment_id', $8::text, 'mentioned_user_id', person, 'target_url', $5::text)
       from internal.who_may_open($6, $7::uuid, $9::uuid[]) person join profiles p on p.user_id = $2
       where person <> $2
       on conflict do nothing returning id`,
      [
        workspace_id,
        author,
        plain(entity_label),
        plain(comment.comment_html).slice(0, 180),
        ownPage(comment.target_url),
        entity_type,
        entity_id,
        comment_id,
        comment.mentioned_user_ids,
      ],
    ),
  )
  return { told: told.length }
})
