import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ suggestionId: v.pipe(v.string(), v.uuid()), workspace_id: v.pipe(v.string(), v.uuid()) })

const put = `
  insert into content_calendar_items as i (id, workspace_id, title, description, content_type, status, due_date, notes)
  select internal.planner_entry_id(s.id, $2::uuid), $2::uuid, e.title, e.description, e.content_type, e.status, e.due_date, e.notes
  from glinto_content_suggestions s, jsonb_populate_record(null::content_calendar_items, internal.planner_entry(s)) e
  where s.id = $1 and s.user_id = auth.uid()
  on conflict (id) do update set title = excluded.title, description = excluded.description, notes = excluded.notes,
    due_date = coalesce(i.due_date, excluded.due_date)
  returning id`

/**
 * Puts a post into the content planner of a workspace, where its entry follows it from then on. Done again it brings the words up to
 * date, and leaves the day for which somebody has planned it.
 */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { suggestionId, workspace_id } = await readBody(request, body)
  return asCaller(async (sql) => {
    const [right] = await sql.query(`select 1 where $1::uuid in (select my_workspaces('marketing', 'contribute'))`, [
      workspace_id,
    ])
    if (!right) throw new FunctionProblem(403, 'Your role does not let you plan marketing here')
    const [item] = await sql.query<{ id: string }>(put, [suggestionId, workspace_id])
    if (!item) throw new FunctionProblem(404, 'This post no longer exists')
    return { itemId: item.id }
  })
})
