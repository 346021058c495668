import type { Sql } from '~/backend/server/database/database'
import { type Chat, openChat } from './keepChat'

export type Reply = { content: string; timestamp: string; delivered_at?: string; is_mailed?: boolean }

/** What colleagues have written and the visitor may not have read yet. */
export const repliesOf = ({ metadata }: Pick<Chat, 'metadata'>): Reply[] =>
  Array.isArray(metadata?.pending_human_replies) ? (metadata.pending_human_replies as Reply[]) : []

/** An answer may be lost on its way: what was delivered is told again for a while, and the chat shows it once. */
const again = 60_000

/** Who holds the conversation, as visitors see them. */
const holder = `
  select p.display_name as name, p.avatar_url as picture from hub_communication_logs l
  join profiles p on p.user_id::text = l.metadata #>> '{human_takeover,taken_over_by}' where l.id = $1 and p.display_name <> ''`

/** What colleagues have written for a visitor, and whether one of them holds the conversation. */
export async function readWaiting(sql: Sql, workspaceId: string, chatId: string) {
  const chat = await openChat(sql, workspaceId, chatId)
  const { status, metadata } = chat
  const waiting = repliesOf(chat)
  const now = Date.now()
  const isOpen = ({ delivered_at }: Reply) => !delivered_at || Date.parse(delivered_at) > now - again
  const replies = waiting.filter(isOpen)
  const isBack = Boolean(metadata?.resumed_at)
  if (isBack || waiting.length > replies.length || replies.some(({ delivered_at }) => !delivered_at)) {
    const pending_human_replies = replies.map((reply) => ({ delivered_at: new Date(now).toISOString(), ...reply }))
    await sql.query(
      `update hub_communication_logs set metadata = metadata - 'resumed_at' || jsonb_build_object('pending_human_replies', $2::jsonb) where id = $1`,
      [chatId, JSON.stringify(pending_human_replies)],
    )
  }
  const [agent] = await sql.query<{ name: string; picture: string | null }>(holder, [chatId])
  return {
    replies: replies.map(({ content, timestamp }) => ({ content, timestamp, agent })),
    // Absent as long as nobody has ever taken over.
    ...(metadata?.human_takeover ? { humanTakeover: true } : isBack && { humanTakeover: false }),
    ...(status === 'completed' && { status, farewellMessage: 'This conversation has ended. Thank you.' }),
  }
}
