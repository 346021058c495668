import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { answeredTicket } from './tickets/answeredTicket'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { writeAnswer } from './tickets/writeAnswer'

const file = v.object({
  filename: v.string(),
  size: v.number(),
  content_type: v.optional(v.string()),
  storage_key: v.string(),
  bucket: v.literal('hub_assets'),
})

const reply = v.object({
  ticketId: v.pipe(v.string(), v.uuid()),
  subject: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(1000)),
  bodyText: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(100_000)),
  bodyHtml: v.optional(v.string()),
  attachments: v.optional(v.pipe(v.array(file), v.maxLength(10)), []),
  /** Names the answer: sent again it is still the same one. */
  replyId: v.optional(v.pipe(v.string(), v.uuid())),
})

/** What the customer has written last. */
const lastMail = `
  select message_id_header as id from support_inbound_emails
  where linked_ticket_id = $1 and lower(from_address) = lower($2) and message_id_header like '<%>' order by received_at desc limit 1`

/** Answers a customer by mail. It goes to whoever asked, whatever address the request names. */
export default edgeFunction(async (call) => {
  const {
    ticketId,
    subject,
    bodyText,
    bodyHtml,
    attachments,
    replyId = randomUUID(),
  } = await readBody(call.request, reply)
  const { address, workspace_id } = await answeredTicket(call, ticketId)
  if (!address) throw new FunctionProblem(422, 'No customer email on file for this ticket')
  const [isSent] = await call.asCaller((sql) => sql.query('select from support_ticket_events where id = $1', [replyId]))
  if (isSent) return { id: replyId }
  // Mail takes its files from a bucket of its own.
  const sent = attachments.map(({ filename, content_type, storage_key }) => ({
    name: filename,
    type: content_type ?? null,
    path: `${call.userId}/replies/${randomUUID()}`,
    storage_key,
  }))
  const copies = sent.map(({ path, storage_key }) => ({
    source: { bucket: 'hub_assets', name: storage_key },
    target: { bucket: 'mail_assets', name: path },
  }))
  if (copies.length > 0) await copyFiles(copies, call.caller, call.backend)
  return call.asService(async (sql) => {
    const payload = { to: address, subject, body_text: bodyText, attachments }
    if (!(await writeAnswer(sql, { id: replyId, ticketId, userId: call.userId, payload }))) return { id: replyId }
    const [mail] = await sql.query<{ id: string }>(lastMail, [ticketId, address])
    await sendToCustomer(sql, workspace_id, address, {
      answers: mail?.id,
      subject: subject.replaceAll(/\s+/g, ' '),
      text: bodyText,
      html: bodyHtml,
      ...(sent.length > 0 && { attachments: sent.map(({ name, type, path }) => ({ name, type, path })) }),
    })
    return { id: replyId }
  })
})
