import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { placeProjects } from './projects/placeProjects'
import { projectId } from './projects/projectRow'

const body = v.object({
  action: v.literal('move'),
  /** Without a folder they go to the top. */
  projects: v.pipe(v.array(v.object({ id: projectId, folder_id: v.nullable(projectId) })), v.maxLength(100)),
})

/** What happens to several projects of any kind at once, all of it in one transaction. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const { projects } = await readBody(call.request, body)
  return placeProjects(call, projects)
})
