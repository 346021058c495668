import * as v from 'valibot'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { findProject, projectId, projectName } from '~/backend/functions/create/projects/projectRow'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { readBytes } from '~/backend/server/readText'
import { upload } from '~/backend/server/storage/upload'

const limit = 50 * 1024 * 1024
/** What a form adds around its file. */
const envelope = 64 * 1024
const type = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'
const tooLarge = () => new FunctionProblem(413, 'The file is larger than 50 MB')

const wanted = v.object({ name: projectName, workspace_id: projectId, docx_url: v.optional(v.string()) })

async function download(address: string): Promise<Buffer> {
  const answer = await fetchPublicFile(address)
  const parts: Buffer[] = []
  let size = 0
  try {
    for await (const part of answer) {
      parts.push(part)
      size += part.length
      if (size > limit) throw tooLarge()
    }
  } finally {
    answer.destroy()
  }
  return Buffer.concat(parts)
}

/** A file with its name comes as a form, the address of one as JSON. */
async function readSent(request: Request) {
  const body = await readBytes(request, limit + envelope)
  if (!body) throw tooLarge()
  const sent = new Response(new Uint8Array(body), {
    headers: { 'content-type': request.headers.get('content-type') ?? '' },
  })
  const isForm = request.headers.get('content-type')?.startsWith('multipart/')
  const fields = await (isForm ? sent.formData().then((form) => Object.fromEntries(form)) : sent.json()).catch(
    () => ({}),
  )
  const read = v.safeParse(wanted, fields)
  if (!read.success) throw new FunctionProblem(400, 'A name and a workspace are needed')
  const { docx_url } = read.output
  const file =
    isForm && Object(fields).file instanceof Blob ? Buffer.from(await Object(fields).file.arrayBuffer()) : undefined
  const content = file ?? (docx_url ? await download(docx_url) : undefined)
  if (!content) throw new FunctionProblem(400, 'There is no file in the request')
  if (content.subarray(0, 2).toString() !== 'PK') throw new FunctionProblem(415, 'This is no Word file (.docx)')
  return { ...read.output, content }
}

/** Keeps a Word file as a document. It is read by whoever opens that first. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const { name, workspace_id, content } = await readSent(call.request)
  const id = crypto.randomUUID()
  const key = `${workspace_id}/${id}/import.docx`
  await call.asCaller((sql) =>
    sql.query(
      `insert into workspace_document_projects (id, workspace_id, name, project_type, import_storage_key) values ($1, $2, $3, 'document', $4)`,
      [id, workspace_id, name, key],
    ),
  )
  try {
    const body = new Uint8Array(content)
    const request = new Request(call.backend.address, { method: 'POST', body, headers: { 'content-type': type } })
    const place = { bucket: 'document-bodies', name: key }
    await upload(request, { place, caller: call.caller, replace: false }, call.backend)
  } catch (error) {
    await call.asCaller((sql) => sql.query('delete from workspace_document_projects where id = $1', [id]))
    throw error
  }
  return call.asCaller((sql) => findProject(sql, id))
})
