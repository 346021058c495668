import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { answeredTicket } from './tickets/answeredTicket'
import { writeAnswer } from './tickets/writeAnswer'

const reply = v.object({
  ticketId: v.pipe(v.string(), v.uuid()),
  message: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(1000)),
  replyId: v.optional(v.pipe(v.string(), v.uuid())),
})

/** Where each service takes messages. */
const places: Record<string, string | undefined> = { instagram: 'https://graph.instagram.com/me/messages' }

/** Answers a customer on the service by which they wrote, from the account that the workspace has connected there. */
export default edgeFunction(async (call) => {
  const { ticketId, message, replyId = randomUUID() } = await readBody(call.request, reply)
  const { channel, workspace_id, social_sender_id } = await answeredTicket(call, ticketId)
  const place = places[channel ?? '']
  if (!channel || !place) throw new FunctionProblem(422, 'This ticket did not come by a service that takes messages')
  const account = await connectionTo(call.backend, channel, { workspaceId: workspace_id })
  if (!social_sender_id) throw new FunctionProblem(422, 'Nobody knows the customer’s account there')
  const sent = await account.fetch(place, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ recipient: { id: social_sender_id }, message: { text: message } }),
  })
  if (!sent.ok) throw new FunctionProblem(502, `The message was refused there (${sent.status})`)
  const payload = { to: account.accountName, channel, body_text: message }
  await call.asService((sql) => writeAnswer(sql, { id: replyId, ticketId, userId: call.userId, payload }))
  return { id: replyId }
})
