import * as v from 'valibot'
import { readAside } from '~/backend/jobs/knowledge/reading/readAside'
import { UnreadableFile } from '~/backend/jobs/knowledge/reading/unreadableFile'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { readSignedLink } from '~/backend/server/storage/readSignedLink'

/** The file itself stands in its address, so that nothing has to be stored to be read, or it is a signed link to our storage. */
const body = v.object({
  url: v.string(),
  filename: v.pipe(v.string(), v.maxLength(300)),
  mimeType: v.pipe(v.string(), v.maxLength(200)),
})
const readable = /pdf|wordprocessing|msword|^text\//

/** What is written in a PDF, a Word document or a text. Scanned pages have no text. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { url, filename, mimeType } = await readBody(call.request, body)
  if (!readable.test(mimeType)) return { error: 'unsupported_type', message: 'Choose a PDF or a Word document' }
  const file = url.startsWith('data:')
    ? new Uint8Array(Buffer.from(url.slice(url.indexOf(',') + 1), 'base64'))
    : await readSignedLink(url, call)
  try {
    return { text: await readAside(file, mimeType, filename) }
  } catch (error) {
    if (error instanceof UnreadableFile) return { error: 'unreadable', message: error.message }
    throw error
  }
})
