import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const procedures = { purge: 'purge_workspace_now', restore: 'restore_workspace' }

const wish = v.object({
  action: v.picklist(['purge', 'restore']),
  workspace_id: v.pipe(v.string(), v.uuid()),
  region: v.nullish(v.string()),
})

/** Brings a deleted workspace back, or deletes it for good. This backend knows its own region alone. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { action, workspace_id, region } = await readBody(request, wish)
  // The request was led to the region that it names.
  const isElsewhere = Boolean(region) && region !== request.headers.get('x-zorvex-region')
  if (isElsewhere) throw new FunctionProblem(404, `The region ${region} is not connected here`)
  await asCaller((sql) => sql.query(`select ${procedures[action]}($1)`, [workspace_id]))
  return { ok: true }
})
