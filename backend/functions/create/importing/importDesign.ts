import { findProject } from '~/backend/functions/create/projects/projectRow'
import { sayHowItBegins } from '~/backend/functions/create/projects/sayHowItBegins'
import { keepTemplate } from '~/backend/functions/create/templates/keepTemplate'
import { noteImport } from '~/backend/functions/create/templates/saveTemplateRow'
import { edgeFunction, type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { readSentFile, type SentFile } from './readSentFile'

/** As the editor knows a file. */
type Kind = { id: 'pdf' | 'idml' | 'pptx' | 'docx' | 'json'; type: string }
type Import = Kind & {
  addressField: string
  isRight: (content: Buffer) => boolean
  refusal: string
}

/** The names of an archive's files stand in it as they are. */
export const holds = (content: Buffer, name: string): boolean =>
  content.subarray(0, 2).toString() === 'PK' && content.includes(name)

/** Keeps a file as a design, or as the draft of a template. Its pages are made by whoever opens that first. */
export async function keepAsDesign(
  call: FunctionCall,
  { id: kind, type }: Kind,
  { content, name, workspace_id, book_type, collection_id }: SentFile,
) {
  const id = crypto.randomUUID()
  const storageKey = `${workspace_id}/${id}/import.${kind}`
  const stored = { pages: [], designMetadata: { pending_import: { storageKey, kind, type } } }
  const isTemplate = book_type === 'template'
  const mode = kind === 'pptx' ? 'presentation' : null
  await call.asCaller(async (sql) => {
    await sayHowItBegins(sql, 'imported')
    await sql.query(
      `insert into workspace_design_projects (id, workspace_id, name, project_type, product_mode, book_type, content)
       values ($1, $2, $3, 'design', $4, $5, $6)`,
      [id, workspace_id, name, mode, isTemplate ? 'template' : 'design', JSON.stringify(stored)],
    )
  })
  try {
    const headers = { 'content-type': type }
    const request = new Request(call.backend.address, { method: 'POST', body: new Uint8Array(content), headers })
    const place = { bucket: 'design-content', name: storageKey }
    await upload(request, { place, caller: call.caller, replace: false }, call.backend)
    if (isTemplate) {
      await keepTemplate(call, id, 'draft', { category: collection_id ?? null })
      await call.asCaller((sql) => noteImport(sql, { id, workspace_id }))
    }
    if (isTemplate && kind === 'idml') {
      const details = JSON.stringify({ method: 'import', provider: kind, name })
      await call.asCaller((sql) =>
        sql.query(
          `insert into brand_hub_audit_log (workspace_id, entity_type, entity_id, action, actor_id, details)
           values ($1, 'template', $2, 'template_created', $3, $4)`,
          [workspace_id, id, call.userId, details],
        ),
      )
    }
  } catch (error) {
    await call.asCaller((sql) => sql.query('delete from workspace_design_projects where id = $1', [id]))
    throw error
  }
  return call.asCaller((sql) => findProject(sql, id))
}

export const importDesign = ({ addressField, isRight, refusal, ...kind }: Import) =>
  edgeFunction(async (call) => {
    if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
    const sent = await readSentFile(call.request, addressField)
    if (!isRight(sent.content)) throw new FunctionProblem(415, refusal)
    return keepAsDesign(call, kind, sent)
  })
