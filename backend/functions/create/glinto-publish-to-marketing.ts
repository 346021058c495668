import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ suggestionId: v.pipe(v.string(), v.uuid()), workspace_id: v.pipe(v.string(), v.uuid()) })

/** Puts a post into the content planner of a workspace. Done again it brings the entry up to date. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { suggestionId, workspace_id } = await readBody(request, body)
  return asCaller(async (sql) => {
    const [right] = await sql.query(`select 1 where $1::uuid in (select my_workspaces('marketing', 'contribute'))`, [
      workspace_id,
    ])
    if (!right) throw new FunctionProblem(403, 'Your role does not let you plan marketing here')
    const [item] = await sql.query<{ id: string }>(
      `insert into content_calendar_items as i (id, workspace_id, title, description, content_type, status, due_date, notes)
       select md5(s.id::text || $2)::uuid, $2::uuid, s.headline, concat_ws(E'\\n\\n', nullif(s.caption, ''), nullif(array_to_string(s.hashtags, ' '), '')),
         case s.content_type when 'video' then 'video' else 'social' end, 'in_progress', s.scheduled_date, s.script_content
       from glinto_content_suggestions s where s.id = $1 and s.user_id = auth.uid()
       on conflict (id) do update set title = excluded.title, description = excluded.description, due_date = excluded.due_date,
         notes = excluded.notes
       returning id`,
      [suggestionId, workspace_id],
    )
    if (!item) throw new FunctionProblem(404, 'This post is not there any more')
    return { itemId: item.id }
  })
})
