/*
 * Exchanges up to 1000 storage keys for links in one request. Keys are first tried on the caller's
 * own account; if some in 'assets' stay without a link and a design is named, the files noted for
 * that design are linked too.
 */
import * as v from 'valibot'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { linksTo } from '~/backend/functions/create/projects/designFiles'
import { notedUses } from './uses/notedUses'

const body = v.object({
  storage_keys: v.pipe(v.array(v.string()), v.maxLength(1000)),
  bucket: v.optional(v.string(), 'assets'),
  /** The project or the template that shows the files: whoever may open it sees them all. */
  design_id: v.optional(v.pipe(v.string(), v.uuid())),
})

async function linksByDesign(call: FunctionCall, id: string): Promise<Record<string, string>> {
  // The id may belong to a project or a template, and a template counts only if it has pages or is
  // a video. The query runs as the caller, and no row means no links.
  const [design] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string; place: string }>(
      `select workspace_id, stored_in as place from studio_projects where id = $1
       union all select workspace_id, 'design_templates' from design_templates
       where id = $1 and (pages is not null or project_type = 'video') limit 1`,
      [id],
    ),
  )
  if (!design) return {}
  const { workspace_id, place } = design
  const { files, offered } = await notedUses(call, place, id)
  const opener = { relation: place === 'design_templates' ? place : 'studio_projects', id } as const
  return linksTo(call, { workspace_id, opener }, [...files, ...offered])
}

export const servesVisits = true

/** Links to many files by their keys. Those that the caller may not see are left out. */
export default edgeFunction(async (call) => {
  const { storage_keys: keys, bucket, design_id } = await readBody(call.request, body)
  const urls = await publicLinks(call, bucket, keys)
  // One missing link is enough to ask for the design. Where both have a key, the direct link wins,
  // as `urls` is spread last.
  if (!design_id || bucket !== 'assets' || keys.every((key) => urls[key])) return { urls }
  return { urls: { ...(await linksByDesign(call, design_id)), ...urls } }
})
