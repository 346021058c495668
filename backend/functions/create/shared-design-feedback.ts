import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import { openShare, shareFields } from './sharedDesigns/openShare'
import { visitorFields } from './sharedDesigns/visitor'

const tries = perMinute()

/**
 * The comments and reactions that came by a link. The ids of other browsers are masked: whoever knew one could speak in
 * its name.
 */
export default edgeFunction(async (call) => {
  const { anonymous_id: own = '', ...sent } = await readBody(
    call.request,
    v.object({ ...shareFields, ...visitorFields }),
  )
  const share = await openShare(call, sent, tries)
  return call.asService(async (sql) => {
    const comments = await sql.query(
      `select id, parent_id, content, resolved, pinned, user_id, author_name, author_avatar_url, created_at, element_id,
         page_id, position_x::float8, position_y::float8, page_width::float8, page_height::float8, at_second, mentions, read_by,
         case when anonymous_id is null or anonymous_id = $2 then anonymous_id else md5(anonymous_id) end as anonymous_id
       from design_comments where share_link_id = $1 order by created_at, id limit 2000`,
      [share.id, own],
    )
    const reactions = await sql.query(
      `select page_id, emoji, count(*)::int as count, bool_or(person = $2) as "isMine"
       from design_share_reactions where share_link_id = $1 group by page_id, emoji order by min(created_at)`,
      [share.id, call.userId ?? own],
    )
    return { comments, reactions }
  })
})
