import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { deliverMail } from '~/backend/server/mail/deliverMail'
import { companyLines } from './sending/companyLines'
import { customersOf, namesOf } from './sending/customers'
import { mailToSend } from './sending/mailToSend'
import { senderOf } from './sending/sender'
import { filesOf, storeMail } from './sending/storeMail'

/** Sends a mail from a mailbox that the caller may use, at once or at a later time. The same request sends it once. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const mail = await readBody(request, mailToSend)
  const { requestId: id, scheduledAt } = mail
  const composed = await asCaller(async (sql) => {
    const sender = await senderOf(sql, mail, userId)
    const [isOwnDraft] = await sql.query('select id from mail_messages where id = $1 and is_draft', [
      mail.draftId ?? null,
    ])
    return {
      mail,
      hasDraft: isOwnDraft !== undefined,
      sender,
      html: await companyLines(sql, mail, sender, userId, backend.address),
      customers: await customersOf(sql, mail),
      names: await namesOf(sql, mail),
      files: await filesOf(sql, mail),
    }
  })
  return asService(async (sql) => {
    const sent = { id, bodyHtml: composed.html }
    if (!(await storeMail(sql, composed, userId))) return sent
    if (scheduledAt) {
      await runLater(sql, 'send-scheduled-mail', { message_id: id }, { at: scheduledAt, key: id })
      return sent
    }
    const outside = await deliverMail(sql, id)
    return { ...sent, isWaiting: outside > 0 && !process.env.SMTP_URL }
  })
})
