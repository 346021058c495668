/*
 * Checks a wish and who sends it, records a run and leaves the writing to a background job, so the
 * answer comes before any document is written. The right to contribute is asked as the caller,
 * while the run is stored with the rights of the service. The run and its job are created through
 * the same `sql`.
 */
import * as v from 'valibot'
import { wishForDocuments } from './documents/writeDocuments'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'

const body = v.object({
  id: v.pipe(v.string(), v.uuid()),
  workspace_id: v.pipe(v.string(), v.uuid()),
  wish: wishForDocuments,
})

/** Has business documents written as drafts in the wiki. The page names the run, and follows it in `background_jobs`. */
export default edgeFunction(async (call) => {
  const { userId, request } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { id, workspace_id, wish } = await readBody(request, body)
  if (wish.templates.length + wish.custom.length === 0) throw new FunctionProblem(400, 'Choose a document first')
  const [may] = await call.asCaller((sql) =>
    sql.query(`select from my_workspaces('knowledge', 'contribute') w where w = $1`, [workspace_id]),
  )
  if (!may) throw new FunctionProblem(403, 'You may not write in the wiki')
  await call.asService(async (sql) => {
    const [begun] = await sql.query(
      `insert into background_jobs (id, user_id, workspace_id, kind, title, status, progress, href)
       values ($1, $2, $3, 'business_documents', 'Business documents', 'running', 0, '/intelligence/wiki') on conflict do nothing returning id`,
      [id, userId, workspace_id],
    )
    // `begun` is undefined when a run with this id exists already. A request that is sent again
    // therefore queues no second job and still gets its id back.
    if (begun) await runLater(sql, 'write-business-documents', { id, user_id: userId, workspace_id, wish }, { key: id })
  })
  return { id }
})
