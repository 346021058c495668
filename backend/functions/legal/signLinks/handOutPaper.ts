import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readEntryPaper, type EntryPaper } from './entryPapers'

const events: Record<EntryPaper, [kind: string, words: string]> = {
  signed: ['document_downloaded', 'Signed document downloaded'],
  certificate: ['certificate_downloaded', 'Certificate of completion downloaded'],
  complete: ['package_downloaded', 'Complete document package downloaded'],
}

/** A paper of an entry for members who see the entry, and a note that they took it. */
export async function handOutPaper(call: FunctionCall, submissionId: string, paper: EntryPaper) {
  const [seen] = await call.asCaller((sql) =>
    sql.query('select from inkvalor_powerform_submissions where id = $1', [submissionId]),
  )
  if (!seen) throw new FunctionProblem(404, 'This entry no longer exists, or you do not have access')
  const { file, filename } = await readEntryPaper(call, submissionId, paper)
  await call.asService((sql) =>
    sql.query('select internal.note_sign_link($1, $2, $3, member => $4)', [
      submissionId,
      ...events[paper],
      call.userId,
    ]),
  )
  return { pdfBase64: Buffer.from(file).toString('base64'), filename }
}
