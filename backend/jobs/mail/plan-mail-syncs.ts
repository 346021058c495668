import { repeatedJob } from '~/backend/server/jobs/job'

/** Has the outside mail accounts read every five minutes. One whose access has ended waits for its owner. */
export default repeatedJob(5, ({ finish }) =>
  finish((sql) =>
    sql.query(`
      select internal.run_later('sync-mail-account', jsonb_build_object('account_id', id), now(), id::text)
      from mail_email_accounts where provider = 'microsoft' and sync_status <> 'expired' and internal.allows_mail_accounts(workspace_id)`),
  ),
)
