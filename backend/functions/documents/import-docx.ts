/*
 * Takes a sent Word file from a signed-in caller and keeps it unread. A template is passed on to
 * keepAsDesign, while a document gets a row that names the key of its file, followed by the upload
 * to that key. The answer is the new row as the caller may see it.
 */
import { holds, keepAsDesign } from '~/backend/functions/create/importing/importDesign'
import { readSentFile } from '~/backend/functions/create/importing/readSentFile'
import { findProject } from '~/backend/functions/create/projects/projectRow'
import { sayHowItBegins } from '~/backend/functions/create/projects/sayHowItBegins'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'

const type = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'

/** Keeps a Word file as a document, or as the draft of a template. It is read by whoever opens that first. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const sent = await readSentFile(call.request, 'docx_url')
  const { name, workspace_id, content } = sent
  // This stands before the branch for templates, so both kinds of import have to pass it.
  if (!holds(content, 'word/')) throw new FunctionProblem(415, 'This is not a Word file (.docx)')
  if (sent.book_type === 'template') return keepAsDesign(call, { id: 'docx', type }, sent)
  const id = crypto.randomUUID()
  const key = `${workspace_id}/${id}/import.docx`
  await call.asCaller(async (sql) => {
    await sayHowItBegins(sql, 'imported')
    await sql.query(
      `insert into workspace_document_projects (id, workspace_id, name, project_type, import_storage_key) values ($1, $2, $3, 'document', $4)`,
      [id, workspace_id, name, key],
    )
  })
  try {
    const body = new Uint8Array(content)
    const request = new Request(call.backend.address, { method: 'POST', body, headers: { 'content-type': type } })
    const place = { bucket: 'document-bodies', name: key }
    await upload(request, { place, caller: call.caller, replace: false }, call.backend)
  } catch (error) {
    // The row was committed before the upload began, so a failed upload has to take it back, or a
    // document would remain whose file does not exist. The error still reaches the caller.
    await call.asCaller((sql) => sql.query('delete from workspace_document_projects where id = $1', [id]))
    throw error
  }
  return call.asCaller((sql) => findProject(sql, id))
})
