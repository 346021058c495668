import { actFor } from '~/backend/server/automations/actFor'
import type { Backend } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'

const columns = `id, workspace_id, user_id, channel_id, parent_id, content, attachments, mentioned_groups,
  broadcast_mention_types, event_timestamps, event_timestamp, sender_timezone`

const raised = 'P0001'
const refusal = (words: string) => Object.assign(new Error(words), { code: raised })
/** The database says no; all else may go well in a moment. */
const isRefusal = (error: unknown): error is Error =>
  error instanceof Error && /^(P0001|42501|23\d{3})$/.test(String(Reflect.get(error, 'code')))

type Due = { user_id: string; workspace_id: string; is_for_present: boolean }

/** Whom "@here" calls: all who have the workspace open now. The message goes out, also where nobody can say that. */
async function presentPeople({ realtime }: Pick<Backend, 'realtime'>, due: Due): Promise<string[]> {
  if (!due.is_for_present) return []
  return realtime.present(`presence:${due.workspace_id}:people`).catch((error: unknown) => {
    console.error('[chat] Nobody knows who is there:', error)
    return []
  })
}

/**
 * Sends a message that was written for later, with the rights that its author has by now. One that can't be sent keeps the
 * reason. Whatever is not due, or has gone already, stays as it is.
 */
export async function sendScheduledMessage(
  backend: Pick<Backend, 'database' | 'realtime'>,
  messageId: string,
): Promise<void> {
  const { database } = backend
  const [due] = await database.transaction(service, (sql) =>
    sql.query<Due>(
      `select user_id, workspace_id, coalesce('here' = any (broadcast_mention_types), false) as is_for_present from chat_scheduled_messages
       where id = $1 and status = 'pending' and scheduled_at <= now() + interval '1 second'`,
      [messageId],
    ),
  )
  if (!due) return
  const present = await presentPeople(backend, due)
  try {
    await actFor(database, {
      personId: due.user_id,
      automations: [],
      async work(sql) {
        // The job and the page may both ask for it.
        const [message] = await sql.query<{ channel_id: string | null }>(
          `select channel_id from chat_scheduled_messages where id = $1 and status = 'pending' for update`,
          [messageId],
        )
        if (!message) return false
        const [channel] = await sql.query<{ is_archived: boolean }>(
          'select is_archived from chat_channels where id = $1 and id in (select my_channels())',
          [message.channel_id],
        )
        if (!message.channel_id) throw refusal('This conversation has been deleted')
        if (!channel) throw refusal('You can no longer write in this conversation')
        if (channel.is_archived) throw refusal('This conversation has been archived')
        await sql.query(
          `insert into chat_messages (${columns}, mentions)
           select ${columns}, array(select unnest(mentions) union select m.user_id from chat_channel_members m
             where m.channel_id = s.channel_id and m.user_id::text = any ($2) and m.user_id <> s.user_id)
           from chat_scheduled_messages s where id = $1`,
          [messageId, present],
        )
        await sql.query(
          `insert into chat_message_reminders (workspace_id, message_id, remind_at)
           select workspace_id, id, remind_at from chat_scheduled_messages where id = $1 and remind_at is not null`,
          [messageId],
        )
        return true
      },
      afterwards: async (sql, isSent) =>
        isSent &&
        // What was said stands in the conversation, where it can still be changed or deleted.
        sql.query(
          `update chat_scheduled_messages set status = 'sent', content = '', attachments = '[]' where id = $1`,
          [messageId],
        ),
    })
  } catch (error) {
    if (!isRefusal(error)) throw error
    const words = Reflect.get(error, 'code') === raised ? error.message : 'This message could not be sent'
    await database.transaction(service, (sql) =>
      sql.query(
        `with failed as (
           update chat_scheduled_messages set status = 'failed', failure = $2 where id = $1 and status = 'pending' returning *
         )
         insert into notifications (user_id, workspace_id, type, title, message, link, details)
         select user_id, workspace_id, 'chat_not_sent', 'Your message could not be sent', plain_message(content),
           '/chat?view=saved', jsonb_build_object('scheduled_id', id) from failed`,
        [messageId, words],
      ),
    )
  }
}
