import { repeatedJob } from '~/backend/server/jobs/job'

/** Mail that the server could not hand over for ten minutes is told once, until none waits any more. */
const look = `
  with waiting as (
    select count(*)::int as count from internal.jobs where name in ('hand-over-mail', 'hand-over-account-mail')
      and tries > 0 and run_at < 'infinity' and created_at < now() - interval '10 minutes'
  ), ended as (
    delete from platform_settings where setting_key = 'mail_waits' and (select count from waiting) = 0
  ), begun as (
    insert into platform_settings (setting_key, setting_value, description)
    select 'mail_waits', to_jsonb(now()), 'Since when mail could not leave' from waiting where count > 0
    on conflict (setting_key) do nothing returning 1
  )
  select internal.tell_operators('system_alerts', format('%s mails have waited for ten minutes or more', count), p_link => '/super-admin/mail-queue',
    p_by_text => true) from waiting, begun`

export default repeatedJob(5, ({ finish }) => finish((sql) => sql.query(look)))
