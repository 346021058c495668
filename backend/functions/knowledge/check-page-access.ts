import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

type Page = { workspaceId: string; title: string; icon: string | null }

export const servesVisits = true

/** Where a page of the wiki belongs, in whatever workspace of the caller. Of one that is for others it says that there is none. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { pageId } = await readBody(call.request, v.object({ pageId: v.pipe(v.string(), v.uuid()) }))
  const [page] = await call.asCaller((sql) =>
    sql.query<Page>(
      `select workspace_id as "workspaceId", coalesce(title, '') as title, icon from pages where id = $1 and deleted_at is null`,
      [pageId],
    ),
  )
  return page ? { exists: true, ...page } : { exists: false }
})
