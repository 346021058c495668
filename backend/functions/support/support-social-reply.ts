import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { readKey } from '~/backend/server/connections/keptKeys'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { keyOfChannel, platforms, type PlatformName } from './social/platforms'
import { answeredTicket } from './tickets/answeredTicket'
import { checkAnswers } from './tickets/checkAnswers'
import { writeAnswer } from './tickets/writeAnswer'

const reply = v.object({
  ticketId: v.pipe(v.string(), v.uuid()),
  message: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(1000)),
  replyId: v.optional(v.pipe(v.string(), v.uuid())),
  seen: v.optional(v.number()),
})

type Channel = { id: string; account_id: string; customer: string | null }

/** The account to which the customer wrote, else the newest one there. */
const find = `
  select id, account_id, (select customer_name from hub_support_tickets where id = $3) as customer from support_channels
  where workspace_id = $1 and platform = $2
  order by id::text = (select custom_fields ->> 'social_channel_id' from hub_support_tickets where id = $3) desc nulls last,
    created_at desc limit 1`

const keep = `
  insert into hub_social_messages (workspace_id, platform, external_id, direction, sender_id, recipient_id, message_text, status,
    author_kind, author_user_id, sent_at)
  values ($1, $2, $3, 'outbound', $4, $5, $6, 'sent', 'user', $7, now()) on conflict do nothing`

const isPlatform = (channel: string | null): channel is PlatformName => channel !== null && channel in platforms

/** Answers a customer on the service by which they wrote, from the account that the workspace has connected there. */
export default edgeFunction(async (call) => {
  const { ticketId, message, replyId = randomUUID(), seen } = await readBody(call.request, reply)
  const { channel: platform, workspace_id, social_sender_id } = await answeredTicket(call, ticketId)
  if (!isPlatform(platform)) throw new FunctionProblem(422, 'This ticket did not come by a service that takes messages')
  const { title, answer } = platforms[platform]
  const [isSent] = await call.asCaller((sql) => sql.query('select from support_ticket_events where id = $1', [replyId]))
  if (isSent) return { id: replyId }
  const [channel] = await call.asService((sql) => sql.query<Channel>(find, [workspace_id, platform, ticketId]))
  if (!channel) throw new ConnectionProblem('missing', title)
  const key = await call.asService((sql) => readKey(sql, call.backend, workspace_id, keyOfChannel(channel.id)))
  if (!key?.access_token) throw new ConnectionProblem('expired', title)
  if (!social_sender_id) throw new FunctionProblem(422, 'Nobody knows the customer’s account there')
  await call.asService((sql) => checkAnswers(sql, ticketId, replyId, seen))
  const { url, body } = answer(channel.account_id, social_sender_id, message)
  const sent = await sendOutside(
    { title },
    {
      url,
      method: 'POST',
      headers: { authorization: `Bearer ${key.access_token}`, 'content-type': 'application/json' },
      body: JSON.stringify(body),
    },
  )
  const said: { error?: { message?: string; code?: number }; message_id?: string; messages?: { id?: string }[] } =
    await readFields(sent)
  // A token that is over stops the whole channel, all else only this message.
  const isOver = sent.status === 401 || said.error?.code === 190
  await call.asService((sql) =>
    sql.query('update support_channels set problem = $2 where id = $1 and problem is distinct from $2', [
      channel.id,
      isOver ? (said.error?.message ?? 'The access token is no longer good') : null,
    ]),
  )
  if (isOver) throw new ConnectionProblem('expired', title)
  if (!sent.ok) throw new FunctionProblem(502, `${title} refused the message: ${said.error?.message ?? sent.status}`)
  const payload = { to: channel.customer, channel: platform, body_text: message }
  await call.asService(async (sql) => {
    const name = said.message_id ?? said.messages?.[0]?.id ?? replyId
    const row = [workspace_id, platform, name, channel.account_id, social_sender_id, message, call.userId]
    await sql.query(keep, row)
    await writeAnswer(sql, { id: replyId, ticketId, userId: call.userId, payload })
  })
  return { id: replyId }
})
