import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { answeredTicket } from './tickets/answeredTicket'
import { writeAnswer } from './tickets/writeAnswer'

const reply = v.object({
  ticketId: v.pipe(v.string(), v.uuid()),
  subject: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(1000)),
  bodyText: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(100_000)),
  bodyHtml: v.optional(v.string()),
  /** Names the answer: sent again it is still the same one. */
  replyId: v.optional(v.pipe(v.string(), v.uuid())),
})

/** Answers a customer by mail. It goes to whoever asked, whatever address the request names. */
export default edgeFunction(async (call) => {
  const { ticketId, subject, bodyText, bodyHtml, replyId = randomUUID() } = await readBody(call.request, reply)
  const { address, workspace_id } = await answeredTicket(call, ticketId)
  if (!address) throw new FunctionProblem(422, 'No customer email on file for this ticket')
  return call.asService(async (sql) => {
    const payload = { to: address, subject, body_text: bodyText }
    if (!(await writeAnswer(sql, { id: replyId, ticketId, userId: call.userId, payload }))) return { id: replyId }
    const [workspace] = await sql.query<{ name: string }>('select name from workspaces where id = $1', [workspace_id])
    await sendMessage(sql, {
      kind: 'mail',
      to: address,
      subject: subject.replaceAll(/\s+/g, ' '),
      text: bodyText,
      html: bodyHtml,
      headers: { from: workspace?.name ?? 'Support', to: address },
    })
    return { id: replyId }
  })
})
