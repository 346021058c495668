/* The latest mails that leave the platform, with sender and workspace: which wait, went out or failed, and why. A mail that waits tells
   what its last try ran into. Their subjects are for those who get them, but for what the platform itself writes; of all others this says
   what kind of mail it is. */
drop function if exists email_queue(timestamptz, text);
create or replace function email_queue(p_since timestamptz, p_status text default 'all')
returns table (id bigint, status text, kind text, subject text, from_email text, recipient_email text, workspace_id uuid, workspace_name text,
  created_at timestamptz, processed_at timestamptz, last_error text) language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('workspaces.mail');
  return query
  with mails as (
    select m.*, state.now as state from outbox.messages m cross join lateral (
      select case when m.failure is not null then 'failed' when m.handed_at is not null then 'sent' else 'queued' end as now) state
    where m.message ->> 'kind' = 'mail' and m.sent_at >= p_since and (p_status = 'all' or state.now = p_status)
    order by m.id desc limit 500
  )
  select m.id, m.state, case when m.message -> 'isOfPlatform' = 'true' then 'platform' when m.mail_id is not null then 'mailbox'
      when m.message -> 'headers' ? 'list-unsubscribe' then 'campaign' when m.message -> 'headers' ? 'from' then 'company' else 'notice' end,
    case when m.message -> 'isOfPlatform' = 'true' then m.message ->> 'subject' end, m.message -> 'headers' ->> 'from', m.recipient, w.id, w.name,
    m.sent_at, m.handed_at, coalesce(m.failure, j.last_error,
      case when m.state = 'queued' and j.id is null then 'No mail server is connected' end)
  from mails m
  left join internal.jobs j on m.state = 'queued' and j.name in ('hand-over-mail', 'hand-over-account-mail') and j.payload ->> 'id' = m.id::text
  left join mail_messages l on l.id = m.mail_id
  left join workspaces w on w.id = coalesce((m.message ->> 'workspace_id')::uuid, l.workspace_id)
  order by m.id desc;
end $$;

/* Mail that the server could not hand over for ten minutes is told once, by text as no mail leaves, until none waits any more. */
create or replace function internal.watch_mail() returns void language plpgsql security definer set search_path = public as $$
declare waiting int := (select count(*) from internal.jobs where name in ('hand-over-mail', 'hand-over-account-mail')
  and tries > 0 and run_at < 'infinity' and created_at < now() - interval '10 minutes');
begin
  if waiting = 0 then
    delete from platform_settings where setting_key = 'mail_waits';
    return;
  end if;
  insert into platform_settings (setting_key, setting_value, description) values ('mail_waits', to_jsonb(now()), 'Since when mail could not leave')
  on conflict (setting_key) do nothing;
  if found then
    perform internal.tell_operators('system_alerts', format('Mail has not left for ten minutes. Waiting: %s', waiting),
      p_link => '/super-admin/mail-queue', p_by_text => true);
  end if;
end $$;
revoke execute on function internal.watch_mail from public, anon, authenticated;
grant execute on function internal.watch_mail to service_role;
