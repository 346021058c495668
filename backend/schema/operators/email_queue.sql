/* The latest mails that leave the platform, with sender and workspace: which wait, went out or failed, and why. A mail that waits tells
   what its last try ran into. Their subjects are for those who get them, but for what the platform itself writes; of all others this says
   what kind of mail it is. */
drop function if exists email_queue(timestamptz, text);
create or replace function email_queue(p_since timestamptz, p_status text default 'all')
returns table (id bigint, status text, kind text, subject text, from_email text, recipient_email text, workspace_id uuid, workspace_name text,
  created_at timestamptz, processed_at timestamptz, last_error text) language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('workspaces.view');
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
      case when m.state = 'queued' and j.id is null then 'No mail server was connected then' end)
  from mails m
  left join internal.jobs j on m.state = 'queued' and j.name in ('hand-over-mail', 'hand-over-account-mail', 'hand-over-campaign-mail')
    and j.payload ->> 'id' = m.id::text
  left join mail_messages l on l.id = m.mail_id
  left join workspaces w on w.id = coalesce((m.message ->> 'workspace_id')::uuid, l.workspace_id)
  order by m.id desc;
end $$;

/* Mail that the server could not hand over for ten minutes is told once, by text as no mail leaves, until none waits any more. */
create or replace function internal.watch_mail() returns void language plpgsql security definer set search_path = public as $$
declare waiting int := (select count(*) from internal.jobs where name in ('hand-over-mail', 'hand-over-account-mail', 'hand-over-campaign-mail')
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

/* Sends what was written while no mail server was connected: all of mailboxes, and of what the platform writes the last eight hours.
   Links and codes from before have run out. */
create or replace function internal.send_waiting_mail() returns void language sql security definer set search_path = public as $$
  select internal.run_later(job, jsonb_build_object('id', id::text, 'workspace_id', message ->> 'workspace_id'))
  from outbox.messages m cross join lateral (
    select case when m.message -> 'isOfPlatform' = 'true' then 'hand-over-account-mail' else 'hand-over-mail' end as job) named
  where message ->> 'kind' = 'mail' and handed_at is null and failure is null and recipient_id is null
    and (mail_id is not null or sent_at > now() - interval '8 hours')
    and not internal.is_to_come(job, jsonb_build_object('id', m.id::text))
$$;
revoke execute on function internal.send_waiting_mail from public, anon, authenticated;
grant execute on function internal.send_waiting_mail to service_role;

/* Hands a mail over once more: one that failed or still waits, and of what the platform writes also one that never came. */
create or replace function send_email_again(p_id bigint) returns void language plpgsql security definer set search_path = public as $$
declare
  mail outbox.messages;
  job text;
begin
  perform require_operator('workspaces.mail');
  update outbox.messages m set failure = null, handed_at = null
  where id = p_id and message ->> 'kind' = 'mail' and recipient_id is null
    and (handed_at is null or message -> 'isOfPlatform' = 'true') returning * into mail;
  if mail.id is null then raise exception 'This email cannot be sent again'; end if;
  job := case when mail.message -> 'isOfPlatform' = 'true' then 'hand-over-account-mail' else 'hand-over-mail' end;
  -- One that waits for its next try is tried now, and not twice.
  update internal.jobs j set run_at = now() where j.name = job and payload ->> 'id' = mail.id::text and lock is null;
  if not internal.is_to_come(job, jsonb_build_object('id', mail.id::text)) then
    perform internal.run_later(job, jsonb_build_object('id', mail.id::text, 'workspace_id', mail.message ->> 'workspace_id'));
  end if;
  perform pg_notify('jobs', '');
  insert into super_admin_log (super_admin_id, action, target_type, target_name) values (auth.uid(), 'email_sent_again', 'email', mail.recipient);
end $$;
