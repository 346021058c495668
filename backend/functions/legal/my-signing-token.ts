import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { signingLink } from './signing/signingLink'

const body = v.object({ signerId: v.pipe(v.string(), v.uuid()) })

/** Gives signed-in people the link by which they sign, or find what they have signed, and nobody else's. */
export default edgeFunction(async (call) => {
  const { signerId } = await readBody(call.request, body)
  const [own] = await call.asCaller((sql) =>
    sql.query(
      'select from my_signings() where signer_id = $1 union all select from my_signed_papers() where signer_id = $1',
      [signerId],
    ),
  )
  if (!own) throw new FunctionProblem(403, 'This document does not wait for your signature')
  return call.asService(async (sql) => {
    const [signer] = await sql.query<{ id: string; proposal_id: string | null }>(
      `select s.id, e.metadata ->> 'proposal_id' as proposal_id from inkvalor_envelope_signers s
       join inkvalor_envelopes e on e.id = s.envelope_id where s.id = $1`,
      [signerId],
    )
    return { address: await signingLink(sql, call.backend, signer!) }
  })
})
