import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { companyLines } from './sending/companyLines'
import { customersOf, writeActivities } from './sending/customers'
import { mailToSend } from './sending/mailToSend'
import { senderOf } from './sending/sender'

/** Sends a mail from a mailbox that the caller may use, and writes it down with the customers it goes to. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const mail = await readBody(request, mailToSend)
  const { sender, html, customers } = await asCaller(async (sql) => {
    const sender = await senderOf(sql, mail, userId)
    return {
      sender,
      html: await companyLines(sql, mail, sender, userId, backend.address),
      customers: await customersOf(sql, mail),
    }
  })
  const { to, cc, bcc, subject, bodyText: text, requestId: id } = mail
  const headers = {
    from: sender.from,
    ...(sender.replyTo && { 'reply-to': sender.replyTo }),
    to: to.join(', '),
    ...(cc.length > 0 && { cc: cc.join(', ') }),
  }
  return asService(async (sql) => {
    const [isNew] = await sql.query(
      `insert into mail_audit_log (id, workspace_id, actor_id, mailbox_id, action) values ($1, $2, $3, $4, 'message_sent')
       on conflict (id) do nothing returning id`,
      [id, mail.workspaceId, userId, mail.mailboxId],
    )
    if (!isNew) return { id }
    await writeActivities(sql, mail, customers, userId)
    const recipients = new Map([...to, ...cc, ...bcc].map((address) => [address.toLowerCase(), address]))
    await Promise.all(
      [...recipients.values()].map((address) =>
        sendMessage(sql, { kind: 'mail', to: address, subject, text, html, headers }),
      ),
    )
    return { id }
  })
})
