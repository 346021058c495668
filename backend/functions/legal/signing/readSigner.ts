import { readMark } from '~/backend/server/links/marks'
import type { Secrets } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { EnvelopeField, EnvelopePage } from '~/packages/core/signing/envelopeFields'
import type { SigningState } from '~/packages/core/signing/openedSigning'

export type Signer = {
  id: string
  envelope_id: string
  workspace_id: string
  name: string
  email: string
  phone: string | null
  status: string
  recipient_type: string | null
  answers: Record<string, string> | null
  document: string
  envelope_status: string
  fields: EnvelopeField[]
  pdf_url: string | null
  pdf_pages: EnvelopePage[]
  needs_code: boolean
  is_on_turn: boolean
}

const read = `
  select s.id, s.envelope_id, e.workspace_id, s.name, s.email, s.phone, s.status, s.recipient_type, s.answers, e.name as document,
    case when e.status = 'sent' and e.expires_at < now() then 'expired' else e.status end as envelope_status,
    coalesce(e.fields, '[]') as fields, e.pdf_url, coalesce(e.pdf_pages, '[]') as pdf_pages,
    coalesce(s.require_sms_verification and s.phone is not null, false) as needs_code,
    exists (select from internal.signers_on_turn(e.id) t where t.id = s.id) as is_on_turn
  from inkvalor_envelope_signers s join inkvalor_envelopes e on e.id = s.envelope_id where s.id = $1`

/** The person behind a link, with what they sign. `isHeld` keeps the envelope as it is until the transaction ends. */
export async function readSigner(sql: Sql, id: string, isHeld = false): Promise<Signer> {
  if (isHeld) {
    await sql.query(
      `select id from inkvalor_envelopes where id = (select envelope_id from inkvalor_envelope_signers where id = $1) for update`,
      [id],
    )
  }
  const [signer] = await sql.query<Signer>(read, [id])
  return signer!
}

/** Whether a person has shown lately who they are, by the mark that their page was given for it. */
export async function isProven(
  sql: Sql,
  secrets: Secrets,
  signer: Signer,
  proof: string | null | undefined,
): Promise<boolean> {
  const event = readMark(secrets, 'proposal proven', proof)
  if (!event) return false
  const [known] = await sql.query(
    `select from inkvalor_envelope_audit_events where id = $1 and signer_id = $2 and event_type = 'verified'
       and created_at > now() - interval '4 hours'`,
    [event, signer.id],
  )
  return known !== undefined
}

/** Whoever has only the link gets no file of a signer who shows by a code who they are. */
export async function demandProof(
  sql: Sql,
  secrets: Secrets,
  signer: Signer,
  proof: string | undefined,
): Promise<void> {
  if (signer.needs_code && !(await isProven(sql, secrets, signer, proof))) {
    throw new FunctionProblem(403, 'Enter the code from the SMS first')
  }
}

/** What the link leads to now. The code is asked for again before the signed copy. */
export function stateOf(signer: Signer, hasProof: boolean): SigningState {
  const { envelope_status: status } = signer
  const hasCopy = status === 'completed' || (status === 'sent' && signer.status === 'signed')
  if (hasCopy && signer.needs_code && !hasProof) return 'code'
  if (status !== 'sent') return status as SigningState
  if (signer.status === 'signed') return 'signed'
  if (!signer.is_on_turn) return 'waiting'
  return signer.needs_code && !hasProof ? 'code' : 'open'
}
