import type { Sql } from '~/backend/server/database/database'

/** A mail counts as delivered once a server has taken it for all its recipients, and as failed with the first refusal. */
export async function tellMail(sql: Sql, id: string, failure?: string): Promise<void> {
  if (failure) {
    await sql.query(
      `update mail_messages set folder = 'failed', custom_folder_id = null, delivery_status = 'failed', failure_reason = $2 where id = $1`,
      [id, failure],
    )
    await sql.query('select internal.tell_of_answer($1, $2)', [id, failure])
    await sql.query('select internal.note_answered_mail(m, false) from mail_messages m where id = $1', [id])
    return
  }
  await sql.query(
    `update mail_messages set delivery_status = 'delivered', delivered_at = now() where id = $1 and delivery_status = 'sending'
       and not exists (select from outbox.messages where mail_id = $1 and handed_at is null)`,
    [id],
  )
  await sql.query('select internal.tell_of_answer($1, null)', [id])
}
