import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ attachmentId: v.pipe(v.string(), v.uuid()) })

/** Where the content of an attachment lies, for whoever may read its mail. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { attachmentId } = await readBody(request, body)
  const [file] = await asCaller((sql) =>
    sql.query<{ storage_path: string }>('select storage_path from mail_attachments where id = $1', [attachmentId]),
  )
  if (!file) throw new FunctionProblem(404, 'Attachment is unavailable')
  return { storagePath: file.storage_path, bucket: 'mail_assets' }
})
