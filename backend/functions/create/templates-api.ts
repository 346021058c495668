import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { isProjectId } from './projects/projectRow'
import {
  addDesignTemplate,
  changedDesignTemplate,
  changeDesignTemplate,
  newDesignTemplate,
} from './templates/designTemplate'
import { makeDesignOfTemplate } from './templates/makeDesignOfTemplate'
import { listTemplates } from './templates/readTemplates'
import { changedTemplate, newTemplate } from './templates/templateForms'
import { type StoredTemplate, writeTemplate } from './templates/writeTemplate'

/** The template of the address, if the caller may see it. */
async function findTemplate({ asCaller }: FunctionCall, id: string | null): Promise<StoredTemplate> {
  const [template] = isProjectId(id)
    ? await asCaller((sql) =>
        sql.query<{ row: StoredTemplate }>('select to_jsonb(t) as row from design_templates t where id = $1', [id]),
      )
    : []
  if (!template) throw new FunctionProblem(404, 'There is no such template')
  return template.row
}

/** With its content in one place, wherever the row keeps it. */
const wholeTemplate = (template: StoredTemplate) => {
  const { pages, parsed_data, project_data, permissions, html_content: html } = template
  const content = Array.isArray(pages) ? { version: 1, pages, designMetadata: project_data ?? {} } : parsed_data
  return { ...template, content, html, restrictions: permissions }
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
  if (template.project_type === 'sheet')
    return writeTemplate(call, template, await readBody(call.request, changedTemplate))
  if (template.scope !== 'tenant') throw new FunctionProblem(400, 'This template is changed where it was made')
  return changeDesignTemplate(call, template.id, await readBody(call.request, changedDesignTemplate))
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

/**
 * Templates of every kind: to list, read, change, publish and delete them. New ones are made here of pages or of a workbook;
 * `save-template` makes them of projects and of other templates.
 */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const search = new URL(request.url).searchParams
  if (request.method === 'POST') {
    const wanted = await readBody(request, v.variant('project_type', [newDesignTemplate, newTemplate]))
    if (wanted.project_type === 'design') return addDesignTemplate(call, wanted)
    const { id, workspace_id, scope, project_type, ...details } = wanted
    return writeTemplate(call, { id, workspace_id, scope, project_type }, { status: 'draft', ...details })
  }
  if (request.method === 'GET' && !search.has('id')) return listTemplates(call, search)
  const template = await findTemplate(call, search.get('id'))
  if (request.method === 'PUT') return change(call, template)
  return request.method === 'DELETE' ? remove(call, template) : wholeTemplate(template)
})
