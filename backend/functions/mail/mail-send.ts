import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { deliverMail } from '~/backend/server/mail/deliverMail'
import { whereMailGoes } from '~/backend/server/mail/whereMailGoes'
import { addRecipients } from './sending/addRecipients'
import { composeMail } from './sending/composeMail'
import { mailToSend } from './sending/mailToSend'
import { storeMail } from './sending/storeMail'

/** Sends a mail from a mailbox that the caller may use, at once or at a later time. The same request sends it once. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const mail = await readBody(request, mailToSend)
  const { requestId: id, scheduledAt } = mail
  const composed = await asCaller((sql) => composeMail(sql, mail, userId, backend.address))
  return asService(async (sql) => {
    const going = { from: composed.sender, subject: mail.subject, headers: {} }
    const { closed } = await whereMailGoes(sql, [...mail.to, ...mail.cc, ...mail.bcc], going)
    if (closed[0]) throw new FunctionProblem(403, `${closed[0]} does not take mail from this address`)
    const sent = { id, bodyHtml: composed.html }
    if (!(await storeMail(sql, composed, userId))) return sent
    await addRecipients(sql, composed, userId)
    if (scheduledAt) {
      await runLater(sql, 'send-scheduled-mail', { message_id: id }, { at: scheduledAt, key: id })
      return sent
    }
    const outside = await deliverMail(sql, id)
    return { ...sent, isWaiting: outside > 0 && !process.env.SMTP_URL }
  })
})
