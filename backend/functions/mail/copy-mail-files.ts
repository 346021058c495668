/*
 * Copies the attachment entries of one mail to a draft and returns the draft's visible files.
 * Reading runs as the caller and writing as the service, so the draft must be found in the first
 * step before anything is added.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { MailFile } from '~/backend/server/mail/arrivingMail'
import { addFiles } from '~/backend/server/mail/receiveMail'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({ messageId: id, draftId: id })

/** Gives a draft the files of the mail that it forwards, once however often it is asked. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { messageId, draftId } = await readBody(request, body)
  const files = await asCaller(async (sql) => {
    const [draft] = await sql.query('select id from mail_messages where id = $1 and is_draft', [draftId])
    if (!draft) throw new FunctionProblem(404, 'This draft no longer exists')
    // Files whose storage path the draft already has are left out, so a second request adds
    // nothing.
    return sql.query<MailFile>(
      `select name, type, size_bytes, storage_path, content_id, created_by from mail_attachments
       where message_id = $1 and storage_path not in (select storage_path from mail_attachments where message_id = $2)`,
      [messageId, draftId],
    )
  })
  return asService(async (sql) => {
    await addFiles(sql, draftId, files)
    // A file with a content id is normally embedded in the text, such as an inline picture, so it
    // is not listed.
    const shown = `select id, name, size_bytes as size from mail_attachments where message_id = $1 and content_id is null`
    return { files: await sql.query<{ id: string; name: string; size: number }>(shown, [draftId]) }
  })
})
