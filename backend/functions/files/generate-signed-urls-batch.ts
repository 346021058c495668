import * as v from 'valibot'
import { edgeFunction, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { linksInDesign, readContent } from '~/backend/functions/create/projects/designFiles'

const body = v.object({
  storage_keys: v.pipe(v.array(v.string()), v.maxLength(1000)),
  bucket: v.optional(v.string(), 'assets'),
  /** The project that shows the files: whoever may open it sees them all. */
  design_id: v.optional(v.pipe(v.string(), v.uuid())),
})

async function linksByDesign(call: FunctionCall, designId: string): Promise<Record<string, string>> {
  const [design] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string }>('select workspace_id from studio_projects where id = $1', [designId]),
  )
  if (!design) return {}
  const { content } = await readContent(call, designId)
  return linksInDesign(call, { ...design, content })
}

/** Links to many files by their keys. Those that the caller may not see are left out. */
export default edgeFunction(async (call) => {
  const { storage_keys: keys, bucket, design_id } = await readBody(call.request, body)
  const urls = await publicLinks(call, bucket, keys)
  if (!design_id || bucket !== 'assets' || keys.every((key) => urls[key])) return { urls }
  return { urls: { ...(await linksByDesign(call, design_id)), ...urls } }
})
