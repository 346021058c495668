import { randomUUID } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'
import { runLater } from '~/backend/server/jobs/runLater'
import { hearCustomer } from '~/backend/functions/support/tickets/hearCustomer'
import { platforms } from './platforms'
import type { SocialMessage } from './readMessages'

type Channel = { id: string; workspace_id: string }

const keep = `
  insert into hub_social_messages (id, workspace_id, platform, external_id, direction, sender_id, recipient_id, message_text, status,
    author_kind, sent_at, media_urls)
  values ($1, $2, $3, $4, 'inbound', $5, $6, $7, 'received', 'customer', $8, $9)
  on conflict (workspace_id, platform, external_id) do nothing returning id`

const find = `
  select id from hub_support_tickets
  where workspace_id = $1 and custom_fields ->> 'social_sender_id' = $2 and channel = $3 and status <> 'closed'
  order by created_at desc limit 1`

const make = `
  insert into hub_support_tickets (id, workspace_id, created_at, subject, description, status, category, channel, source, customer_name,
    custom_fields)
  values ($1, $2, $3, $4, $5, 'new', 'general', $6, 'social', $7, $8)`

/** Puts a message into the ticket that its sender has open, or begins one. However often it is sent, it counts once. */
export async function takeMessage(sql: Sql, channel: Channel, message: SocialMessage): Promise<void> {
  const { platform, accountId, senderId, senderName, text, files, at } = message
  const [workspace, id] = [channel.workspace_id, randomUUID()]
  // Two at once from somebody new would begin two tickets.
  await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`${workspace} ${platform} ${senderId}`])
  const urls = files.flatMap(({ url }) => url ?? [])
  const [kept] = await sql.query(keep, [id, workspace, platform, message.id, senderId, accountId, text, at, urls])
  if (!kept) return
  const [open] = await sql.query<{ id: string }>(find, [workspace, senderId, platform])
  const ticketId = open?.id ?? id
  if (open) {
    await hearCustomer(sql, { id, ticketId, payload: { channel: platform, body_text: text }, at: at.toISOString() })
  } else {
    const [line = ''] = text.trim().split('\n')
    const subject = line.slice(0, 80) || `${platforms[platform].title}: ${senderName ?? senderId}`
    const fields = { social_sender_id: senderId, social_channel_id: channel.id }
    await sql.query(make, [ticketId, workspace, at, subject, text, platform, senderName ?? null, fields])
  }
  if (files.length > 0 || !senderName) {
    await runLater(sql, 'complete-social-message', {
      channel_id: channel.id,
      ticket_id: ticketId,
      message_id: id,
      files,
    })
  }
}
