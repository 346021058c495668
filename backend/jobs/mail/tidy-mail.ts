import { runLater } from '~/backend/server/jobs/runLater'
import { repeatedJob } from '~/backend/server/jobs/job'

/** Deletes spam that has lain as long as its workspace wants, and sends what has waited for a mail server to be connected. */
export default repeatedJob(60, async ({ asService }) => {
  await asService(async (sql) => {
    await sql.query(
      `delete from mail_messages m using mail_spam_settings s where s.workspace_id = m.workspace_id and s.auto_delete_spam
         -- An old mail that was marked as spam just now has not lain there yet.
         and m.folder = 'spam' and greatest(m.received_at, m.updated_at) < now() - s.quarantine_days * interval '1 day'`,
    )
    if (!process.env.SMTP_URL) return
    const waiting = await sql.query<{ id: number }>(
      `select id from outbox.messages o where mail_id is not null and handed_at is null and failure is null
         and not internal.is_to_come('hand-over-mail', jsonb_build_object('id', o.id::text))`,
    )
    for (const { id } of waiting) await runLater(sql, 'hand-over-mail', { id: String(id) })
  })
})
