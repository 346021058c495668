/*
 * Mails a signing link for a stored document, or a reminder of it, and returns the row as it
 * stands afterwards. The right to send is checked with the caller's own database rights; the rest
 * runs as the service. There the row is locked first, then judged, then mailed, and the event and
 * the new state are written through the same `sql`. A repeated click gets the stored row back
 * without a second mail.
 */
import * as v from 'valibot'
import { mailColumns, signingLetter, type AskedByMail } from '~/backend/functions/legal/signing/signingLetter'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { openFields, readSignable, type SignableField } from '~/packages/core/knowledge/signableDocument'
import { isEmailAddress } from '~/packages/core/signing/isEmailAddress'

const body = v.object({ request_id: v.pipe(v.string(), v.uuid()), is_reminder: v.optional(v.boolean(), false) })

type Asked = AskedByMail & {
  workspace_id: string
  status: string
  email: string
  message: string | null
  html_content: string
  placeholders: SignableField[]
  is_over: boolean
  is_recent: boolean
}

/**
 * A sender without a profile still gets a row, thanks to the left join. The `coalesce` turns the
 * null of a document that was never reminded into false.
 */
const read = `
  select r.workspace_id, r.status, r.recipient_name as name, r.recipient_email as email, r.document_name as document, r.message,
    r.html_content, r.placeholders, r.valid_until::text as last_day, internal.is_signable_over(r) as is_over,
    coalesce(r.last_reminder_at > now() - interval '1 minute', false) as is_recent, ${mailColumns}
  from signable_requests r join workspaces w on w.id = r.workspace_id left join profiles p on p.user_id = $2
  where r.id = $1`

type Sent = {
  id: string
  status: string
  sent_at: string | null
  reminder_count: number
  last_reminder_at: string | null
}
const sent = 'id, status, sent_at, reminder_count, last_reminder_at'

/** Why a document can't be mailed now. */
function problemOf(asked: Asked, isReminder: boolean): string | undefined {
  // Only a document that is out and unanswered can be reminded, so a draft or a signed one stops
  // here.
  if (isReminder && !['sent', 'viewed'].includes(asked.status)) return 'Nobody waits for this signature now'
  if (asked.is_over) return 'The last day to sign has passed. Send it again'
  if (!isEmailAddress(asked.email)) return 'Enter an email address'
  // Fields of other types are not enough: at least one open field must be a signature, or the
  // recipient would get a document that can't be signed.
  const open = openFields(readSignable(asked.html_content), asked.placeholders)
  return open.some(({ type }) => type === 'signature') ? undefined : 'There is no place to sign in this document'
}

/**
 * Mails the recipient of a document the link to it, or reminds them. The mail and what is written down about it stand together, or
 * not at all: after a failure a draft is still one. Two clicks send one mail.
 */
export default edgeFunction(async (call): Promise<Sent> => {
  const { request_id: id, is_reminder: isReminder } = await readBody(call.request, body)
  // The select list is empty on purpose, as only the existence of a row matters. Such a row has no
  // columns but still counts as found.
  const [may] = await call.asCaller((sql) =>
    sql.query(
      `select from signable_requests where id = $1 and workspace_id in (select my_workspaces('knowledge', 'contribute'))`,
      [id],
    ),
  )
  if (!may) throw new FunctionProblem(403, 'You may not send this document')
  return call.asService(async (sql) => {
    // A second click waits at this lock until the first has finished. The read has to come after
    // it, so that it sees the status or reminder time which the first click wrote.
    await sql.query('select id from signable_requests where id = $1 for update', [id])
    const [asked] = await sql.query<Asked>(read, [id, call.userId])
    if (!asked) throw new FunctionProblem(404, 'This document no longer exists, or you do not have access')
    // For a first mail, done means sent or viewed; for a reminder, it means reminded within the
    // last minute. A reminder repeated after 40 seconds returns the row as it is, one after 70
    // seconds mails again. This comes before the other checks, so a repeat is not answered with an
    // error about the document.
    const isDone = isReminder ? asked.is_recent : ['sent', 'viewed'].includes(asked.status)
    if (isDone) return (await sql.query<Sent>(`select ${sent} from signable_requests where id = $1`, [id]))[0]!
    if (!isReminder && asked.status !== 'draft') throw new FunctionProblem(409, 'This document is closed')
    const problem = problemOf(asked, isReminder)
    if (problem) throw new FunctionProblem(422, problem)
    const secret = await linkSecret(sql, call.backend.secrets, { kind: 'signable', id })
    const { letter, replyTo, link } = signingLetter(asked, {
      letter: await letterTo(sql, asked.workspace_id, asked.email, { sender: call.userId }),
      backend: call.backend,
      href: `${call.backend.address}/p/signable/${secret}`,
      isReminder,
      more: isReminder ? null : asked.message,
    })
    // `signable` is added for the first mail only; for a reminder the spread of false adds
    // nothing.
    await sendToCustomer(
      sql,
      asked.workspace_id,
      asked.email,
      { ...letter, replyTo, writer: call.userId, link, ...(!isReminder && { signable: id }) },
      ['sales', 'support'],
    )
    await sql.query(
      'insert into signable_request_events (request_id, workspace_id, kind, created_by) values ($1, $2, $3, $4)',
      [id, asked.workspace_id, isReminder ? 'reminded' : 'sent', call.userId],
    )
    // A reminder leaves the status alone, so a document that was viewed does not fall back to
    // sent.
    const [stored] = await sql.query<Sent>(
      isReminder
        ? `update signable_requests set reminder_count = reminder_count + 1, last_reminder_at = now() where id = $1 returning ${sent}`
        : `update signable_requests set status = 'sent', sent_at = now() where id = $1 returning ${sent}`,
      [id],
    )
    return stored!
  })
})
