import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import type { EnvelopePage } from '~/packages/core/signing/envelopeFields'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'
import { askNextSigners } from './askToSign'
import { sealDocument } from './sealDocument'

export type Recipient = { id: string; name: string; email: string; contact_id?: string; error?: string }
/** `copies` says how many people get one. */
export type Sent = { wasSent: boolean; copies: number }

type Found = {
  id: string
  workspace_id: string
  status: string
  is_bulk_send: boolean | null
  bulk_recipients: Recipient[] | null
  pdf_url: string
  pdf_pages: EnvelopePage[]
  problem: string | null
}

type Transaction = <T>(work: (sql: Sql) => Promise<T>) => Promise<T>

const find = `
  select id, workspace_id, status, is_bulk_send, bulk_recipients, pdf_url, pdf_pages, internal.envelope_problem(e) as problem
  from inkvalor_envelopes e where id = $1 for update`

/** Moves the envelope to "sent", once. Undefined where it is out already. */
async function release(
  sql: Sql,
  backend: Backend,
  id: string,
  by: string | null,
  copied: string[],
): Promise<Found | undefined> {
  const [found] = await sql.query<Found>(find, [id])
  if (!found) throw new FunctionProblem(404, 'This envelope no longer exists')
  if (!['draft', 'scheduled'].includes(found.status)) {
    if (found.status === 'sent') return undefined
    throw new FunctionProblem(409, 'This envelope is closed. Make a copy to send it again')
  }
  if (found.problem) throw new FunctionProblem(422, found.problem)
  const folder = `${found.workspace_id}/inkvalor_envelopes/${id}/`
  const { pdf_url, pdf_pages, document_hash } = await sealDocument(sql, backend, { ...found, folder }, copied)
  // The mail names the last day, and all of it is left to sign.
  await sql.query(
    `update inkvalor_envelopes e set status = 'sent', sent_at = now(), pdf_url = $2, pdf_pages = $3, document_hash = $4,
       expires_at = (least((now() at time zone zone)::date + expires_after_days, last_day) + time '23:59:59') at time zone zone
     from internal.zone_of((select workspace_id from inkvalor_envelopes where id = $1)) zone where e.id = $1`,
    [id, pdf_url, JSON.stringify(pdf_pages), document_hash],
  )
  await sql.query(
    `select internal.note_envelope(id, 'sent', member => coalesce($2, created_by)) from inkvalor_envelopes where id = $1`,
    [id, by],
  )
  return found
}

/**
 * Sends an envelope: closes its document, and mails the signers of the first step. Of a bulk envelope each of its recipients gets
 * a copy, which the job `send-copies` makes. Who got none stays in its list with the reason, and is tried again the next time.
 */
export async function sendEnvelope(
  backend: Backend,
  asService: Transaction,
  id: string,
  by: string | null = null,
): Promise<Sent> {
  const copied: string[] = []
  try {
    return await asService(async (sql) => {
      const found = await release(sql, backend, id, by, copied)
      const [envelope] = found ? [found] : await sql.query<Found>(find, [id])
      const { is_bulk_send, bulk_recipients, workspace_id } = envelope!
      if (is_bulk_send && bulk_recipients) {
        // Who got none is tried again.
        const people = bulk_recipients.map((one) => ({ ...one, error: undefined }))
        await keepRest(sql, id, people)
        await runLater(sql, 'send-copies', { id, workspace_id }, { key: id })
      } else if (found) await askNextSigners(sql, backend, id)
      return { wasSent: found === undefined, copies: is_bulk_send ? (bulk_recipients?.length ?? 0) : 1 }
    })
  } catch (error) {
    await backend.files.discard(copied)
    throw error
  }
}

/** Makes the copies of a bulk envelope, and answers who got none this time. */
export async function sendCopies(backend: Backend, asService: Transaction, id: string): Promise<Recipient[]> {
  const waiting = async () => {
    const [envelope] = await asService((sql) => sql.query<Found>(find, [id]))
    return (envelope?.status === 'sent' && envelope.bulk_recipients) || []
  }
  const tried = (await waiting()).filter(({ error }) => !error)
  // oxlint-disable-next-line no-await-in-loop -- each stands for itself, and the disk is one
  for (const recipient of tried) await sendCopy(backend, asService, id, recipient.id)
  if (tried.length === 0) return []
  return (await waiting()).filter(({ id: one, error }) => error && tried.some((person) => person.id === one))
}

/** One recipient's own envelope. Who has one is taken out of the list in the same step, so that nobody gets two. */
async function sendCopy(backend: Backend, asService: Transaction, id: string, recipientId: string): Promise<void> {
  try {
    await asService(async (sql) => {
      const [envelope] = await sql.query<Found>(find, [id])
      const recipient = envelope?.bulk_recipients?.find((one) => one.id === recipientId)
      // Somebody may have left them out meanwhile, or taken back all of it.
      if (!recipient || envelope?.status !== 'sent') return
      if (!isEmailAddress(recipient.email)) throw new FunctionProblem(422, 'This email address cannot be reached')
      const [copy] = await sql.query<{ id: string }>('select internal.copy_envelope($1, $2, $3, $4) as id', [
        id,
        recipient.name,
        recipient.email,
        recipient.contact_id ?? null,
      ])
      await askNextSigners(sql, backend, copy!.id)
      const rest = envelope.bulk_recipients!.filter((one) => one.id !== recipientId)
      await keepRest(sql, id, rest)
    })
  } catch (error) {
    const reason = error instanceof FunctionProblem ? error.message : 'This one could not be sent'
    if (!(error instanceof FunctionProblem)) console.error('An envelope could not be sent:', error)
    await asService(async (sql) => {
      const [envelope] = await sql.query<Found>(find, [id])
      const rest = envelope?.bulk_recipients?.map((one) => (one.id === recipientId ? { ...one, error: reason } : one))
      await keepRest(sql, id, rest ?? [])
    })
  }
}

const keepRest = (sql: Sql, id: string, rest: Recipient[]) =>
  sql.query('update inkvalor_envelopes set bulk_recipients = $2 where id = $1', [
    id,
    rest.length > 0 ? JSON.stringify(rest) : null,
  ])
