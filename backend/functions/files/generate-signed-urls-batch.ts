import * as v from 'valibot'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { linksInDesign, readContent } from '~/backend/functions/create/projects/designFiles'

const body = v.object({
  storage_keys: v.pipe(v.array(v.string()), v.maxLength(1000)),
  bucket: v.optional(v.string(), 'assets'),
  /** The project or the template that shows the files: whoever may open it sees them all. */
  design_id: v.optional(v.pipe(v.string(), v.uuid())),
})

async function linksByTemplate(call: FunctionCall, id: string): Promise<Record<string, string>> {
  const [template] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string; content: string }>(
      `select workspace_id, coalesce(pages, project_data)::text as content from design_templates
       where id = $1 and (pages is not null or project_type = 'video')`,
      [id],
    ),
  )
  return template ? linksInDesign(call, { ...template, opener: { relation: 'design_templates', id } }) : {}
}

async function linksByDesign(call: FunctionCall, designId: string): Promise<Record<string, string>> {
  const [design] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string }>('select workspace_id from studio_projects where id = $1', [designId]),
  )
  if (!design) return linksByTemplate(call, designId)
  const { content } = await readContent(call, designId)
  const opener = { relation: 'studio_projects', id: designId } as const
  return linksInDesign(call, { ...design, content, isEdited: true, opener })
}

export const servesVisits = true

/** Links to many files by their keys. Those that the caller may not see are left out. */
export default edgeFunction(async (call) => {
  const { storage_keys: keys, bucket, design_id } = await readBody(call.request, body)
  const urls = await publicLinks(call, bucket, keys)
  if (!design_id || bucket !== 'assets' || keys.every((key) => urls[key])) return { urls }
  return { urls: { ...(await linksByDesign(call, design_id)), ...urls } }
})
