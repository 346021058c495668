import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { readContentFile } from './projects/designFiles'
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
  if (!template) throw new FunctionProblem(404, 'This template no longer exists')
  return template.row
}

/** The text of a document, as a document is stored. Others read it here alone: its file lies among those of its workspace. */
async function textOf(call: FunctionCall, { id, workspace_id, ...template }: StoredTemplate): Promise<object> {
  const { content_storage_key: key, parsed_data, html_content, permissions: restrictions } = template
  const own = { html: html_content ?? '', ...parsed_data, restrictions }
  if (!key) return own
  // What is no file of a template is none to be read by its name.
  const isOwn = key.startsWith(`${workspace_id}/${id}/template-`)
  const text = isOwn && (await readContentFile(call, { id, workspace_id, kind: 'document' }, key))
  if (!text) throw new FunctionProblem(500, 'The content of this template is missing')
  const { content: html, ...more }: { content?: string } = JSON.parse(text)
  return { ...own, ...more, html, restrictions }
}

/** With its content in one place, wherever the row keeps it. */
const wholeTemplate = async (call: FunctionCall, template: StoredTemplate) => {
  const { pages, parsed_data, project_data, permissions, html_content: html } = template
  if (template.project_type === 'document') {
    return { ...template, content: await textOf(call, template), restrictions: permissions }
  }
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
  if (template.project_type === 'sheet') {
    // Who runs the catalogue needs no place among the files of the workspace where a template was made.
    const writer = template.scope === 'master' ? { ...call, caller: service } : call
    return writeTemplate(writer, template, await readBody(call.request, changedTemplate))
  }
  if (template.scope !== 'tenant') throw new FunctionProblem(400, 'This template is changed where it was made')
  return changeDesignTemplate(call, template.id, await readBody(call.request, changedDesignTemplate))
}

const binned: Record<string, string | undefined> = {
  video: 'video_projects',
  document: 'workspace_document_projects',
}

const filesBelow = `
  select bucket_id as bucket, array_agg(name) as names from storage.objects
  where bucket_id in ('design-content', 'design-thumbnails') and name like $1 group by bucket_id`

async function remove(call: FunctionCall, template: StoredTemplate) {
  await checkRight(call, template)
  const { id, workspace_id } = template
  const table = binned[template.project_type]
  if (table) {
    // It waits in the bin with the film or document as which it is edited.
    await makeDesignOfTemplate(call, id)
    await call.asCaller((sql) => sql.query(`update ${table} set trashed_at = now() where id = $1`, [id]))
    return { id }
  }
  const files = await call.asService((sql) =>
    sql.query<{ bucket: string; names: string[] }>(filesBelow, [`${workspace_id}/${id}/template-%`]),
  )
  await call.asCaller(async (sql) => {
    const [deleted] = await sql.query('delete from design_templates where id = $1 returning id', [id])
    // Somebody may just be reading them.
    const at = new Date(Date.now() + 3_600_000)
    for (const place of deleted ? files : []) await runLater(sql, 'remove-files', place, { at })
  })
  return { id }
}

/**
 * Templates of every kind: to list, read, change, publish and delete them. New ones are made here of pages or of a workbook;
 * `save-template` makes them of projects and of other templates.
 */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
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
  return request.method === 'DELETE' ? remove(call, template) : wholeTemplate(call, template)
})
