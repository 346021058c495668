import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { askToSign } from './signing/askToSign'
import { mustSendEnvelopes } from './signing/mustSendEnvelopes'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({ envelopeId: id, signerId: id })

/** Reminds a signer whose turn it is. All that the mail says stands in the database. */
export default edgeFunction(async (call) => {
  const { envelopeId, signerId } = await readBody(call.request, body)
  await mustSendEnvelopes(call, envelopeId)
  return call.asService(async (sql) => {
    // One click waits for the other.
    await sql.query('select id from inkvalor_envelope_signers where id = $1 for update', [signerId])
    const [waiting] = await sql.query<{ is_recent: boolean }>(
      `select coalesce(s.reminded_at > now() - interval '1 minute', false) as is_recent
       from internal.signers_on_turn($1) s join inkvalor_envelopes e on e.id = s.envelope_id
       where s.id = $2 and e.status = 'sent' and coalesce(e.expires_at > now(), true)`,
      [envelopeId, signerId],
    )
    if (!waiting) throw new FunctionProblem(409, 'Nobody waits for this signature now')
    // Two clicks are one reminder.
    if (!waiting.is_recent) await askToSign(sql, call.backend, signerId, true, call.userId)
    return { success: true }
  })
})
