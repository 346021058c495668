import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { copyProject } from './projects/copyProject'
import { lockProject, projectId, projectName } from './projects/projectRow'
import { keepTemplate } from './templates/keepTemplate'

const wish = v.union([
  v.object({ id: projectId, publish: v.literal(true) }),
  v.object({ id: projectId, design_id: projectId, name: projectName }),
])

/**
 * Makes a template of a design, or lets others have a template as it is now. The page chooses the id of a new one: sent
 * again, the request finds what it has made.
 */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const wanted = await readBody(call.request, wish)
  const { id } = wanted
  if ('publish' in wanted) {
    const { book_type } = await call.asCaller((sql) => lockProject(sql, id))
    if (book_type !== 'template') throw new FunctionProblem(400, 'This is not a template')
    await keepTemplate(call, id, 'published')
    return { id }
  }
  const { design_id, name } = wanted
  const source = await call.asCaller((sql) => lockProject(sql, design_id))
  if (source.stored_in !== 'workspace_design_projects') throw new FunctionProblem(400, 'This project has no pages')
  // Its template would no longer say what may be done with it.
  if (source.book_type === 'restricted_design') throw new FunctionProblem(403, 'This design follows another template')
  const template = { book_type: 'template', status: 'draft', source_template_id: null }
  await copyProject(call, { id, copy_of: design_id, name }, template)
  await keepTemplate(call, id, 'draft')
  return { id }
})
