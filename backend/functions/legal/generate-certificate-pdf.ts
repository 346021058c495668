import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { certificateOf } from './signing/finishedPapers'
import { readSealed } from './signing/storeSealed'
import { handOutPaper } from './signLinks/handOutPaper'

const id = v.pipe(v.string(), v.uuid())
const body = v.union([v.object({ envelopeId: id }), v.object({ submissionId: id })])

/** The certificate of what was signed, for members who see the envelope or the entry of a link. */
export default edgeFunction(async (call): Promise<{ pdfBase64: string }> => {
  const asked = await readBody(call.request, body)
  if ('submissionId' in asked) return handOutPaper(call, asked.submissionId, 'certificate')
  const [seen] = await call.asCaller((sql) =>
    sql.query('select id from inkvalor_envelopes where id = $1', [asked.envelopeId]),
  )
  if (!seen) throw new FunctionProblem(404, 'This envelope no longer exists, or you do not have access')
  const file = await readSealed(call.backend, call.asService, await certificateOf(call, asked.envelopeId))
  return { pdfBase64: Buffer.from(file).toString('base64') }
})
