import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { certificateOf } from './signing/finishedPapers'
import { readSealed } from './signing/storeSealed'

const body = v.object({ envelopeId: v.pipe(v.string(), v.uuid()) })

/** The certificate of an envelope that all have signed, for members who see it. */
export default edgeFunction(async (call) => {
  const { envelopeId } = await readBody(call.request, body)
  const [seen] = await call.asCaller((sql) =>
    sql.query('select id from inkvalor_envelopes where id = $1', [envelopeId]),
  )
  if (!seen) throw new FunctionProblem(404, 'This envelope no longer exists, or you do not have access')
  const file = await readSealed(call.backend, call.asService, await certificateOf(call, envelopeId))
  return { pdfBase64: Buffer.from(file).toString('base64') }
})
