import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const wish = v.variant('action', [
  v.object({ action: v.literal('list'), workspace_id: id, user_id: v.optional(id) }),
  v.object({ action: v.literal('end'), workspace_id: id, session_ids: v.pipe(v.array(id), v.maxLength(1000)) }),
])

/** Lists where the members of a workspace are signed in, and signs them out there, for its administrators. */
export default edgeFunction(async ({ request, asCaller, asService }) => {
  const wanted = await readBody(request, wish)
  const [place] = await asCaller((sql) =>
    sql.query(`select from my_workspaces('members', 'manage') mine where mine = $1`, [wanted.workspace_id]),
  )
  if (!place) throw new FunctionProblem(403, 'Only administrators can see where members are signed in')
  if (wanted.action === 'end') {
    const ended = await asService((sql) =>
      sql.query(
        `update user_sessions set revoked_at = now(), revoked_reason = 'ended_by_administrator'
         where id = any ($2) and revoked_at is null and id in (select id from workspace_sessions($1)) returning id`,
        [wanted.workspace_id, wanted.session_ids],
      ),
    )
    return { ended: ended.length }
  }
  const sessions = await asService((sql) =>
    sql.query(
      `select s.id, s.user_id, p.display_name, p.email, p.avatar_url, s.device_type, s.browser, s.os, s.location_city,
         s.location_country, s.created_at, s.last_activity_at, s.is_suspicious
       from workspace_sessions($1) s join profiles p on p.user_id = s.user_id
       where $2::uuid is null or s.user_id = $2
       order by s.last_activity_at desc limit 1000`,
      [wanted.workspace_id, wanted.user_id ?? null],
    ),
  )
  return { sessions }
})
