import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { EnvelopePage } from '~/packages/core/signing/envelopeFields'
import { sealDocument } from './signing/sealDocument'

const body = v.object({ id: v.pipe(v.string(), v.uuid()) })

type Found = {
  workspace_id: string
  pdf_url: string | null
  pdf_pages: EnvelopePage[] | null
  access_link: string | null
  has_fields: boolean
  is_over: boolean
  is_current: boolean
}

const find = `
  select workspace_id, pdf_url, pdf_pages, access_link, coalesce(jsonb_typeof(fields) = 'array' and fields <> '[]', false) as has_fields,
    coalesce(expires_at <= now(), false) as is_over, status = 'published' and edited_at <= published_at as is_current
  from inkvalor_powerforms where id = $1 and status <> 'archived' for update`

/** Shows visitors the document as it stands now, under the address that the link keeps. Who is reading an older one signs that. */
export default edgeFunction(async (call) => {
  const { id } = await readBody(call.request, body)
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from inkvalor_powerforms where id = $1 and workspace_id in (select my_workspaces('esignature', 'contribute'))`,
      [id],
    ),
  )
  if (!may) throw new FunctionProblem(403, 'You may not publish this SignLink')
  const copied: string[] = []
  try {
    return await call.asService(async (sql) => {
      const [found] = await sql.query<Found>(find, [id])
      if (!found) throw new FunctionProblem(404, 'This SignLink no longer exists')
      if (found.is_over) throw new FunctionProblem(422, 'The last day of this SignLink has passed. Choose a later one')
      // The first of two clicks has done it.
      if (found.is_current) return { accessLink: found.access_link ?? '' }
      if (!found.has_fields) throw new FunctionProblem(422, 'Please add at least one field before saving.')
      if (!found.pdf_url || !found.pdf_pages) throw new FunctionProblem(422, 'The document is not ready to be signed')
      const version = crypto.randomUUID()
      const folder = `${found.workspace_id}/inkvalor_powerforms/${id}/`
      const document = { folder, sealed: `sealed/${version}`, pdf_url: found.pdf_url, pdf_pages: found.pdf_pages }
      const { pdf_url, pdf_pages, document_hash } = await sealDocument(sql, call.backend, document, copied)
      await sql.query(
        `insert into sign_link_versions (id, powerform_id, workspace_id, created_by, name, fields, pdf_url, pdf_pages, document_hash)
         select $2, id, workspace_id, $3, name, fields, $4, $5, $6 from inkvalor_powerforms where id = $1`,
        [id, version, call.userId, pdf_url, JSON.stringify(pdf_pages), document_hash],
      )
      const accessLink = found.access_link ?? crypto.randomUUID().slice(0, 12)
      await sql.query(
        `update inkvalor_powerforms set status = 'published', access_link = $2, version_id = $3, published_at = clock_timestamp(),
           unpublished_at = null where id = $1`,
        [id, accessLink, version],
      )
      return { accessLink }
    })
  } catch (error) {
    await call.backend.files.discard(copied)
    throw error
  }
})
