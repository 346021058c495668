import * as v from 'valibot'
import { takeChallenge } from '~/backend/functions/auth/securityKeys/challenges'
import { checkAnswer, signedAnswer, type StoredKey } from '~/backend/functions/auth/securityKeys/keyAnswers'
import { markOf } from '~/backend/server/links/marks'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { openLink, perMinute, type OpenLink } from '~/backend/server/links/openLink'
import { askNextSigners } from './signing/askToSign'
import { attachmentFolder } from './signing/attachments'
import { checkAnswers, checkPictures } from './signing/checkAnswers'
import { keysOfSigner } from './signing/keysOfSigner'
import { isProven, readSigner, stateOf, type Signer } from './signing/readSigner'

const tries = perMinute(30)
const proof = v.optional(v.nullable(v.string()))

const body = v.variant('action', [
  v.object({
    action: v.literal('sign'),
    proof,
    answers: v.record(v.string(), v.pipe(v.string(), v.maxLength(1_000_000))),
  }),
  v.object({
    action: v.literal('decline'),
    proof,
    reason: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)),
  }),
  v.object({ action: v.literal('confirm'), answerId: v.pipe(v.string(), v.uuid()), credential: signedAnswer }),
])

const refusals: Partial<Record<ReturnType<typeof stateOf>, string>> = {
  waiting: 'It is not your turn to sign yet',
  code: 'Enter the code from the SMS first',
  voided: 'The sender has taken this document back',
  expired: 'The time to sign this document is over',
  declined: 'Somebody has declined this document. It is closed',
  completed: 'This document is closed',
}

const note = (sql: Sql, call: FunctionCall, signer: Signer, kind: string, details: object = {}) =>
  sql.query<{ id: string }>('select internal.note_envelope($1, $2, $3, $4, $5, $6) as id', [
    signer.envelope_id,
    kind,
    signer.id,
    call.from,
    call.request.headers.get('user-agent'),
    details,
  ])

const tell = (sql: Sql, signer: Signer, event: string, news: string, more: string | null = null) =>
  sql.query('select internal.tell_sender($1, $2, $3, $4)', [
    signer.envelope_id,
    event,
    `${news}: ${signer.document}`,
    more,
  ])

/** The signer while they answer. Who was recalled or overtaken meanwhile hears of it; who has answered may do so once more. */
async function hold(sql: Sql, call: FunctionCall, link: OpenLink, given: string | null | undefined): Promise<Signer> {
  const signer = await readSigner(sql, link.id, true)
  const state = stateOf(signer, await isProven(sql, call.backend.secrets, signer, given))
  const refusal = refusals[state]
  if (refusal && !['signed', 'declined'].includes(signer.status)) throw new FunctionProblem(409, refusal)
  return signer
}

async function sign(call: FunctionCall, link: OpenLink, sent: v.InferOutput<typeof body> & { action: 'sign' }) {
  await checkPictures(sent.answers)
  return call.asService(async (sql) => {
    const signer = await hold(sql, call, link, sent.proof)
    // The first press has done it, though its answer was lost.
    if (signer.status === 'signed') return { success: true }
    if (signer.status === 'declined') throw new FunctionProblem(409, refusals.declined!)
    const own = signer.fields.filter(({ signerId }) => signerId === signer.id)
    const answers = await checkAnswers(sql, { fields: own, attached: attachmentFolder(signer) }, sent.answers)
    await sql.query(
      `update inkvalor_envelope_signers set status = 'signed', signed_at = now(), answers = $2 where id = $1`,
      [signer.id, answers],
    )
    await sql.query(`update notifications set is_read = true, read_at = now() where dedupe_key = $1 and not is_read`, [
      `sign ${signer.id}`,
    ])
    const [signed] = await note(sql, call, signer, 'signed')
    if ((await askNextSigners(sql, call.backend, signer.envelope_id)) > 0) {
      await tell(sql, signer, signed!.id, `${signer.name} has signed`)
      return { success: true }
    }
    await sql.query(`update inkvalor_envelopes set status = 'completed', completed_at = now() where id = $1`, [
      signer.envelope_id,
    ])
    const [done] = await sql.query<{ id: string }>('select internal.note_envelope($1, $2, member => null) as id', [
      signer.envelope_id,
      'completed',
    ])
    await tell(sql, signer, done!.id, 'All have signed')
    const finished = { id: signer.envelope_id, workspace_id: signer.workspace_id }
    await runLater(sql, 'finish-envelope', finished, { key: signer.envelope_id })
    return { success: true }
  })
}

async function decline(call: FunctionCall, link: OpenLink, sent: v.InferOutput<typeof body> & { action: 'decline' }) {
  return call.asService(async (sql) => {
    const signer = await hold(sql, call, link, sent.proof)
    if (signer.status === 'signed') throw new FunctionProblem(409, 'You have signed already')
    if (signer.status === 'declined') return { success: true }
    const { reason } = sent
    await sql.query(`update inkvalor_envelope_signers set status = 'declined', decline_reason = $2 where id = $1`, [
      signer.id,
      reason,
    ])
    await sql.query(`update inkvalor_envelopes set status = 'declined' where id = $1`, [signer.envelope_id])
    const [event] = await note(sql, call, signer, 'declined', { reason })
    await tell(sql, signer, event!.id, `${signer.name} has declined`, reason)
    return { success: true }
  })
}

const wasRecognised = (authenticatorData: string) => ((Buffer.from(authenticatorData, 'base64url')[32] ?? 0) & 4) !== 0

/** Checks what the signer's device has signed, and writes down that they confirmed who they are. */
async function confirm(call: FunctionCall, link: OpenLink, sent: v.InferOutput<typeof body> & { action: 'confirm' }) {
  return call.asService(async (sql) => {
    const signer = await readSigner(sql, link.id)
    const { credential, answerId } = sent
    const own = (await keysOfSigner(sql, signer)).find(({ credential_id }) => credential_id === credential.id)
    if (!own) throw new FunctionProblem(403, 'This passkey does not belong to the address that was asked to sign')
    const challenge = await takeChallenge(sql, answerId, own.user_id, 'sign')
    const [key] = await sql.query<StoredKey & { id: string }>(
      `select id, public_key, counter::int8::float8 as counter from webauthn_credentials
       where user_id = $1 and credential_id = $2 for update`,
      [own.user_id, own.credential_id],
    )
    const counter = checkAnswer(credential, key!, challenge, call.backend.address)
    if (!wasRecognised(credential.response.authenticatorData)) {
      throw new FunctionProblem(400, 'The device has not recognized you')
    }
    await sql.query('update webauthn_credentials set counter = $2, last_used_at = now() where id = $1', [
      key!.id,
      counter,
    ])
    const [event] = await note(sql, call, signer, 'verified', { by: 'passkey' })
    return { success: true, proof: markOf(call.backend.secrets, 'proposal proven', event!.id) }
  })
}

/** Signs, declines, or confirms who signs. Signatures are pictures, so the link stands in the address. */
export default edgeFunction(async (call) => {
  const link = await openLink(
    call,
    'signing',
    { link: new URL(call.request.url).searchParams.get('link') ?? '' },
    tries,
  )
  const sent = await readBody(call.request, body)
  if (sent.action === 'sign') return sign(call, link, sent)
  return sent.action === 'decline' ? decline(call, link, sent) : confirm(call, link, sent)
})
