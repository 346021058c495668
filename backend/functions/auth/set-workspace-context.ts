import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { workIn } from './identity/workIn'

/** Chooses the workspace that the caller's next access token carries. */
export default edgeFunction(async (call) => {
  const { workspace_id } = await readBody(call.request, v.object({ workspace_id: v.pipe(v.string(), v.uuid()) }))
  await workIn(workspace_id, call)
  return { workspace_id }
})
