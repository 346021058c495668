import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { letterToAll } from '~/backend/server/mail/letterTo'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import { certificatePdf, type Certified } from './certificatePdf'
import { paperAside } from './paperAside'
import { grantingCompany } from './signingLook'
import { readSealed, storeSealed } from './storeSealed'

type Transaction = <T>(work: (sql: Sql) => Promise<T>) => Promise<T>
type Place = { backend: Backend; asService: Transaction }

type Envelope = Omit<Certified, 'events'> & {
  workspace_id: string
  status: string
  pdf_url: string | null
  fields: EnvelopeField[]
  sender: string | null
  signers: { id: string; email: string | null; status: string; answers: Record<string, string> | null }[]
}

const read = `
  select e.id, e.name, e.workspace_id, e.status, e.pdf_url, coalesce(e.fields, '[]') as fields, e.document_hash,
    coalesce(nullif(c.legal_name, ''), c.entity_name, nullif(w.settings ->> 'branding_company_name', ''), w.name) as workspace,
    internal.country_of(w.id) as country, e.created_by as sender,
    (select coalesce(jsonb_agg(jsonb_build_object('id', s.id, 'email', s.email, 'status', s.status, 'answers', s.answers)), '[]')
     from inkvalor_envelope_signers s where s.envelope_id = e.id) as signers
  from inkvalor_envelopes e join workspaces w on w.id = e.workspace_id
    left join equity_entities c on c.id = ${grantingCompany}
  where e.id = $1`

async function readEnvelope({ asService }: Place, id: string): Promise<Envelope & { pdf_url: string }> {
  const [envelope] = await asService((sql) => sql.query<Envelope>(read, [id]))
  if (!envelope?.pdf_url) throw new FunctionProblem(404, 'This envelope has no document')
  return { ...envelope, pdf_url: envelope.pdf_url }
}

const folderOf = ({ workspace_id, id }: Envelope) => `${workspace_id}/inkvalor_envelopes/${id}/sealed`

async function stamped(place: Place, envelope: Envelope & { pdf_url: string }, signers: Envelope['signers']) {
  const file = await readSealed(place.backend, place.asService, envelope.pdf_url)
  const answers = Object.assign({}, ...signers.map((signer) => signer.answers ?? {}))
  return { type: 'application/pdf', bytes: await paperAside({ file, fields: envelope.fields, answers }) }
}

/** Where the document lies that all have signed. It is made once. */
export async function signedPaper(place: Place, id: string): Promise<string> {
  const envelope = await readEnvelope(place, id)
  if (envelope.status !== 'completed') throw new FunctionProblem(409, 'Not all have signed yet')
  const path = `${folderOf(envelope)}/signed.pdf`
  await storeSealed(place.backend, place.asService, path, () => stamped(place, envelope, envelope.signers))
  await place.asService((sql) =>
    sql.query(
      'update inkvalor_envelopes set final_document_url = $2 where id = $1 and final_document_url is distinct from $2',
      [id, path],
    ),
  )
  return path
}

/** What a signer can keep: the document with the own entries, and with everybody's once all have signed. */
export async function copyForSigner(place: Place, id: string, signerId: string): Promise<string> {
  const envelope = await readEnvelope(place, id)
  if (envelope.status === 'completed') return signedPaper(place, id)
  const own = envelope.signers.filter((signer) => signer.id === signerId && signer.status === 'signed')
  if (own.length === 0) throw new FunctionProblem(409, 'You have not signed this document')
  const path = `${folderOf(envelope)}/copy-${signerId}.pdf`
  await storeSealed(place.backend, place.asService, path, () => stamped(place, envelope, own))
  return path
}

/** Where the certificate lies, with what was written down while people signed. */
export async function certificateOf(place: Place, id: string): Promise<string> {
  const envelope = await readEnvelope(place, id)
  if (envelope.status !== 'completed') throw new FunctionProblem(409, 'Not all have signed yet')
  const path = `${folderOf(envelope)}/certificate.pdf`
  await storeSealed(place.backend, place.asService, path, async () => {
    const events = await place.asService((sql) =>
      sql.query<Certified['events'][number]>(
        `select event_type, person_name, email, ip_address, details ->> 'by' as by, created_at as at
         from inkvalor_envelope_audit_events where envelope_id = $1 order by created_at, id`,
        [id],
      ),
    )
    const people = envelope.signers.flatMap(({ email }) => email ?? [])
    const letter = await place.asService((sql) => letterToAll(sql, envelope.workspace_id, people, envelope.sender))
    return { type: 'application/pdf', bytes: await certificatePdf({ ...envelope, events }, letter) }
  })
  await place.asService((sql) =>
    sql.query(
      'update inkvalor_envelopes set certificate_url = $2 where id = $1 and certificate_url is distinct from $2',
      [id, path],
    ),
  )
  return path
}
