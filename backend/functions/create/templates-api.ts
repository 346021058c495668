import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { isProjectId } from './projects/projectRow'
import { makeDesignOfTemplate } from './templates/makeDesignOfTemplate'
import { listTemplates } from './templates/readTemplates'
import { changedTemplate, newTemplate } from './templates/templateForms'
import { type StoredTemplate, writeTemplate } from './templates/writeTemplate'

/** The template of the address, if the caller may see it. */
async function findTemplate({ asCaller }: FunctionCall, id: string | null): Promise<StoredTemplate> {
  const [template] = isProjectId(id)
    ? await asCaller((sql) => sql.query<StoredTemplate>('select * from design_templates where id = $1', [id]))
    : []
  if (!template) throw new FunctionProblem(404, 'There is no such template')
  return template
}

/** A right that the row rules deny leaves the row as it is, without an error. */
async function checkRight({ asCaller }: FunctionCall, { id }: StoredTemplate): Promise<void> {
  const [changed] = await asCaller((sql) =>
    sql.query('update design_templates set updated_at = updated_at where id = $1 returning id', [id]),
  )
  if (!changed) throw new FunctionProblem(403, 'You may not change this template')
}

async function change(call: FunctionCall, template: StoredTemplate) {
  await checkRight(call, template)
  const details = await readBody(call.request, changedTemplate)
  // Designs publish theirs, with all that hangs on it.
  if (template.project_type !== 'sheet') throw new FunctionProblem(400, 'This template is changed in its editor')
  return writeTemplate(call, template, details)
}

async function remove(call: FunctionCall, template: StoredTemplate) {
  await checkRight(call, template)
  const { id, workspace_id } = template
  if (template.project_type === 'video') {
    // It waits in the bin with the film as which it is edited.
    await makeDesignOfTemplate(call, id)
    await call.asCaller((sql) => sql.query('update video_projects set trashed_at = now() where id = $1', [id]))
    return { id }
  }
  await call.asCaller(async (sql) => {
    await sql.query('delete from design_templates where id = $1', [id])
    await sql.query(
      `delete from storage.objects where bucket_id in ('design-content', 'design-thumbnails') and name like $1`,
      [`${workspace_id}/${id}/template-%`],
    )
  })
  return { id }
}

/** Templates that hold a whole file, such as workbooks: to list, read, save, change, publish and delete them. Films are saved by `save-template`. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const search = new URL(request.url).searchParams
  if (request.method === 'POST') {
    const { id, workspace_id, scope, project_type, ...details } = await readBody(request, newTemplate)
    return writeTemplate(call, { id, workspace_id, scope, project_type }, { status: 'draft', ...details })
  }
  if (request.method === 'GET' && !search.has('id')) return listTemplates(call, search)
  const template = await findTemplate(call, search.get('id'))
  if (request.method === 'PUT') return change(call, template)
  return request.method === 'DELETE' ? remove(call, template) : template
})
