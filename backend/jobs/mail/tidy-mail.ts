import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/** An old mail that was marked as spam just now has not lain there yet. */
const tidy = `
  delete from mail_messages m using mail_spam_settings s where s.workspace_id = $1 and m.workspace_id = $1 and s.auto_delete_spam
    and m.folder = 'spam' and greatest(m.received_at, m.updated_at) < now() - s.quarantine_days * interval '1 day'`

/** Deletes spam that has lain as long as its workspace wants, and sends what has waited for a mail server to be connected. */
export default repeatedJob(60, async (call) => {
  if (process.env.SMTP_URL) await call.asService((sql) => sql.query('select internal.send_waiting_mail()'))
  const companies = 'select distinct workspace_id as id from mail_spam_settings where auto_delete_spam'
  await forEachCompany(call, companies, (sql, id) => sql.query(tidy, [id]))
})
