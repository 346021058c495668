import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { startRender } from './videos/renderVideo'

/** Callers also send what stands in the row; the row alone counts. */
const body = v.object({ job_id: v.pipe(v.string(), v.uuid()) })

/** Makes one video again. */
export default edgeFunction(async (call) => {
  const { job_id } = await readBody(call.request, body)
  const mine = `select from video_render_jobs where id = $1 and workspace_id in (select my_workspaces('marketing', 'contribute'))`
  if ((await call.asCaller((sql) => sql.query(mine, [job_id]))).length === 0) {
    throw new FunctionProblem(404, 'This video no longer exists')
  }
  const render_id = await startRender(call.asService, job_id).catch((error: Error) => {
    throw new FunctionProblem(502, error.message)
  })
  if (render_id === undefined) throw new FunctionProblem(409, 'This video is being made already')
  return render_id ? { render_id } : {}
})
