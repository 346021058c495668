import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { changeProjects, projectActions } from './projects/changeProjects'
import { placeProjects } from './projects/placeProjects'
import { projectId } from './projects/projectRow'

const body = v.variant('action', [
  v.object({
    action: v.literal('move'),
    /** Without a folder they go to the top. */
    projects: v.pipe(v.array(v.object({ id: projectId, folder_id: v.nullable(projectId) })), v.maxLength(100)),
  }),
  v.object({ action: v.picklist(projectActions), projectIds: v.pipe(v.array(projectId), v.maxLength(100)) }),
])

/** What happens to several projects of any kind at once, all of it in one transaction. `skipped` names those that stay as they are. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const wanted = await readBody(call.request, body)
  if (wanted.action === 'move') return placeProjects(call, wanted.projects)
  return changeProjects(call, wanted.projectIds, wanted.action)
})
