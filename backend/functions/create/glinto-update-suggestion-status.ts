import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { words } from './shortPosts/coach'

const body = v.object({
  suggestionId: v.pipe(v.string(), v.uuid()),
  status: v.picklist(['pending', 'viewed', 'skipped', 'shared']),
  skipReason: v.optional(words(200)),
  skipDetails: v.optional(words(2000)),
})

/** Says what became of an idea. For one that was skipped the next one comes up. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { suggestionId, status, skipReason, skipDetails } = await readBody(request, body)
  return asCaller(async (sql) => {
    const [row] = await sql.query<{ proposed_on: string | null }>(
      `update glinto_content_suggestions set status = $2, skip_reason = $3, skip_details = $4,
         shared_at = case when $2 = 'shared' then coalesce(shared_at, now()) end
       where id = $1 and user_id = auth.uid() returning proposed_on::text`,
      [suggestionId, status, skipReason, skipDetails],
    )
    if (!row) throw new FunctionProblem(404, 'This post no longer exists')
    if (status === 'skipped' && row.proposed_on) await sql.query('select fill_glinto_day($1)', [row.proposed_on])
    return { ok: true }
  })
})
