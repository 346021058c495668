import * as v from 'valibot'
import { tellMentioned } from '~/backend/functions/core/mentions/tellMentioned'
import { keepWaiting } from '~/backend/functions/core/mentions/waitingMentions'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  workspace_id: id,
  entity_type: v.pipe(v.string(), v.maxLength(40)),
  entity_id: id,
  entity_label: v.pipe(v.string(), v.maxLength(80)),
  /** The title of the record, for its own text. */
  entity_name: v.optional(v.pipe(v.string(), v.maxLength(300))),
  /** Left out where the text of the record itself names people. */
  comment_id: v.optional(id),
  comment_html: v.pipe(v.string(), v.maxLength(50_000)),
  mentioned_user_ids: v.pipe(v.array(id), v.maxLength(100)),
  target_url: v.nullish(v.string()),
})

const commentsOfPerson = limiter(60, 60_000)

/** Only pages of our own. */
const ownPage = (address: string | null | undefined) => (address && /^\/(?![/\\])\S*$/.test(address) ? address : null)

/** Where somebody is named, to follow "mentioned you". */
const placeOf = ({ comment_id, entity_name, entity_label }: v.InferOutput<typeof body>) =>
  !entity_name ? `in a ${entity_label}` : comment_id ? `in a comment on “${entity_name}”` : `in “${entity_name}”`

/** Tells colleagues once that they are named, if they may open what it is about, and answers who may not. */
export default edgeFunction(async (call) => {
  const comment = await readBody(call.request, body)
  const author = await requireMember(call, comment.workspace_id)
  if (!commentsOfPerson.take(author)) throw new FunctionProblem(429, 'Too many comments. Wait a minute')
  const { entity_type, entity_id, comment_id, workspace_id } = comment
  const [seen] = await call.asCaller((sql) =>
    sql.query<{ seen: boolean }>('select sees_record($1, $2) as seen', [entity_type, entity_id]),
  )
  if (!seen?.seen) throw new FunctionProblem(404, 'There is no such record')
  const naming = {
    workspaceId: workspace_id,
    author,
    kind: entity_type,
    id: entity_id,
    commentId: comment_id,
    text: comment.comment_html,
    people: comment.mentioned_user_ids,
    place: placeOf(comment),
    link: ownPage(comment.target_url),
  }
  const told = await call.asService((sql) => tellMentioned(sql, naming))
  const open = await call.asService((sql) =>
    sql.query<{ id: string }>('select id from internal.who_may_open($1, $2, $3) id', [
      entity_type,
      entity_id,
      comment.mentioned_user_ids,
    ]),
  )
  const closed = comment.mentioned_user_ids.filter((person) => !open.some((one) => one.id === person))
  if (closed.length > 0) await call.asService((sql) => keepWaiting(sql, naming, closed))
  return { told, closed }
})
