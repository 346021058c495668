import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { readCategories } from './templates/readCategories'

/** The categories in which a workspace keeps its own templates. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  if (!new URL(call.request.url).searchParams.has('workspace_id')) throw new FunctionProblem(400, 'Name a workspace')
  return readCategories(call)
})
