import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import { readEntryPaper } from './signLinks/entryPapers'
import { handOutPaper } from './signLinks/handOutPaper'
import { openVisit } from './signLinks/visits'

const tries = perMinute(20)
const body = v.union([v.object({ submissionId: v.pipe(v.string(), v.uuid()) }), v.object({ visit: v.string() })])

/** The document that somebody has signed by a link: for members who see the entry, or for the signer's own browser. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  if ('submissionId' in asked) return handOutPaper(call, asked.submissionId, 'signed')
  const { id } = await openVisit(call, asked.visit, tries)
  const { file, filename } = await readEntryPaper(call, id, 'signed')
  return { pdfBase64: Buffer.from(file).toString('base64'), filename }
})
