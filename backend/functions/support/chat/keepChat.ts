/*
 * Keeps a web chat in hub_communication_logs and its visitor in ai_bot_visitors. A Chat comes from
 * beginChat or openChat; keepLine then adds to its transcript, and noteLead ties it to a contact
 * once an address is given. Every function works on the Sql it is handed, so the lock that
 * openChat takes protects later steps only if they run in the same transaction.
 */
import { contactOf } from '~/backend/functions/growth/customers/contactOf'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { Place } from '~/backend/server/backend'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import { validateEmailAddress } from '~/packages/core/forms/typedAddresses'

export type Visitor = { visitorId?: string; pageUrl?: string; utmSource?: string }

export type Chat = {
  id: string
  status: string | null
  metadata: Record<string, unknown> | null
  /**
   * Null until an address was given; noteLead takes a value here as a sign that the lead is
   * already counted.
   */
  contact_id: string | null
}

/** A conversation that a visitor goes on with, held until the end of the transaction. */
export async function openChat(sql: Sql, workspaceId: string, id: string): Promise<Chat> {
  const [chat] = await sql.query<Chat>(
    `select id, status, metadata, contact_id from hub_communication_logs where id = $1 and workspace_id = $2 and type = 'webchat' for update`,
    [id, workspaceId],
  )
  // A chat of another workspace or an entry of another type ends here too, just like an unknown
  // id.
  if (!chat) throw new FunctionProblem(404, 'This conversation no longer exists')
  return chat
}

export async function beginChat(sql: Sql, workspaceId: string, metadata: object): Promise<Chat> {
  const [chat] = await sql.query<Chat>(
    `insert into hub_communication_logs (workspace_id, type, direction, status, ai_handled, metadata)
     values ($1, 'webchat', 'inbound', 'in-progress', true, $2) returning id, status, metadata, contact_id`,
    [workspaceId, metadata],
  )
  return chat!
}

/** Adds a line to what was said. */
export async function keepLine(sql: Sql, chatId: string, speaker: 'Visitor' | 'AI', said: string): Promise<void> {
  // concat_ws skips a null transcript, so the first line gets no line break before it. Setting the
  // status means that a conversation that had ended is open again once something is said.
  await sql.query(
    `update hub_communication_logs set status = 'in-progress',
       transcript = concat_ws(e'\\n', transcript, internal.spoken_line(workspace_id, $2, $3)) where id = $1`,
    [chatId, speaker, said],
  )
}

/**
 * A returning visitor's views are added up: 3 stored and 1 new make 4, and 0 leaves the count as
 * it is. The first utm_source stays for good, while page, country and city take the newest value
 * that is not null.
 */
const keepVisitor = `
  insert into ai_bot_visitors (bot_id, visitor_id, page_views, last_page_url, utm_source, country, city)
  values ($1, $2, $3, $4, $5, $6, $7)
  on conflict (bot_id, visitor_id) do update set page_views = ai_bot_visitors.page_views + excluded.page_views, last_seen_at = now(),
    last_page_url = coalesce(excluded.last_page_url, ai_bot_visitors.last_page_url),
    utm_source = coalesce(ai_bot_visitors.utm_source, excluded.utm_source), country = coalesce(excluded.country, ai_bot_visitors.country),
    city = coalesce(excluded.city, ai_bot_visitors.city)`

/** Remembers who was here, and on which page. */
export async function noteVisitor(
  sql: Sql,
  botId: string,
  { visitorId, pageUrl, utmSource }: Visitor,
  views: number,
  place?: Place,
): Promise<void> {
  if (!visitorId) return
  await sql.query(keepVisitor, [
    botId,
    visitorId,
    views,
    // What stands behind the question mark may be a secret of the visitor.
    safeWebAddress(pageUrl)?.replace(/[?#].*$/s, '') ?? null,
    utmSource || null,
    place?.country ?? null,
    place?.city ?? null,
  ])
}

/** The address that a visitor gave in this conversation. */
export async function addressIn(sql: Sql, chatId: string): Promise<string | null> {
  // Asking for an @ passes over anything in from_number that is not a mail address.
  const found = `select from_number as address from hub_communication_logs where id = $1 and from_number like '%@%'`
  return (await sql.query<{ address: string }>(found, [chatId]))[0]?.address ?? null
}

/** Whoever leaves an address is a lead, once a conversation, and becomes a contact. */
export async function noteLead(
  sql: Sql,
  {
    workspaceId,
    botId,
    chat,
    visitorId,
    said,
  }: { workspaceId: string; botId: string; chat: Chat; visitorId?: string; said: string },
): Promise<boolean> {
  const [address] = /[^\s@<>(),;:"]{1,64}@[^\s@<>(),;:"]{1,180}\.\p{L}{2,20}/u.exec(said.slice(0, 4000)) ?? []
  // The check of contact_id is what makes it once a conversation, so the chat passed in has to be
  // freshly read.
  if (!address || chat.contact_id || !validateEmailAddress(address).isValid) return false
  const email = address.toLowerCase()
  const contactId = await contactOf(sql, { workspaceId, email, source: 'Web chat' })
  await sql.query('update hub_communication_logs set contact_id = $2, from_number = $3 where id = $1', [
    chat.id,
    contactId,
    email,
  ])
  // Changes a visitor who is already stored and adds none, so noteVisitor has to come first.
  if (visitorId) {
    await sql.query(
      `update ai_bot_visitors v set contact_id = c.id, contact_email = $4, contact_name = c.full_name
       from hub_contacts c where c.id = $3 and bot_id = $1 and visitor_id = $2`,
      [botId, visitorId, contactId, email],
    )
  }
  await sql.query('select internal.count_for_bot($1, leads => 1)', [botId])
  return true
}
