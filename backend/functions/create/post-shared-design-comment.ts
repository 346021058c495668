import * as v from 'valibot'
import { takeWords } from '~/backend/server/links/takeWords'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import { announceFeedback } from './sharedDesigns/announceFeedback'
import { openForComments, shareFields } from './sharedDesigns/openShare'
import { tellMakers } from './sharedDesigns/tellMakers'
import { visitorFields, visitorOf } from './sharedDesigns/visitor'

const tries = perMinute()
const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  ...shareFields,
  ...visitorFields,
  id,
  content: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(5000)),
  parent_id: v.optional(v.nullable(id)),
  page_id: v.optional(v.nullable(v.pipe(v.string(), v.maxLength(100)))),
  position_x: v.optional(v.nullable(v.number())),
  position_y: v.optional(v.nullable(v.number())),
  page_width: v.optional(v.pipe(v.number(), v.minValue(1))),
  page_height: v.optional(v.pipe(v.number(), v.minValue(1))),
  /** Of a film. */
  at_second: v.optional(v.nullable(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(1_000_000)))),
})

/** Adds a comment or an answer in the name of a visitor. Sent again with the same id it changes nothing. */
export default edgeFunction(async (call) => {
  const { content, id, parent_id = null, page_id, ...sent } = await readBody(call.request, body)
  const { position_x, position_y, page_width, page_height, at_second } = sent
  const share = await openForComments(call, sent, tries)
  await takeWords(call, share)
  await call.asService(async (sql) => {
    const { user_id, anonymous_id, author_name, author_avatar_url } = await visitorOf(call, sql, sent)
    const about = 'select id from design_comments where id = $1 and share_link_id = $2 and parent_id is null'
    if (parent_id && (await sql.query(about, [parent_id, share.id])).length === 0) {
      throw new FunctionProblem(404, 'This comment no longer exists')
    }
    const added = await sql.query(
      `insert into design_comments (id, workspace_id, design_id, share_link_id, content, parent_id, page_id, position_x,
         position_y, page_width, page_height, user_id, anonymous_id, author_name, author_avatar_url, at_second)
       values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, $12, $13, $14, $15, $16) on conflict (id) do nothing returning id`,
      [id, share.workspace_id, share.design_id, share.id, content, parent_id, page_id, position_x, position_y]
        .concat(page_width, page_height, user_id, anonymous_id, author_name, author_avatar_url, at_second)
        .map((value) => value ?? null),
    )
    if (added.length === 0) return
    const news = { type: 'design_comment', deed: 'commented on', message: content, key: id, commentId: parent_id ?? id }
    await tellMakers(sql, share, { author_name, user_id }, news)
  })
  announceFeedback(call, share)
  return {}
})
