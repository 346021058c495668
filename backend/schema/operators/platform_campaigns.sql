-- Mail from the platform to the people of all workspaces. Only the function `velmora-mail` writes here, for operators who may.
create table if not exists platform_campaigns (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  subject text not null default '',
  html_content text not null default '',
  from_name text,
  reply_to text,
  status text not null default 'draft' check (status in ('draft', 'queued', 'scheduled', 'sending', 'sent', 'paused')),
  -- Who gets it: everybody with an account, or those who look after a workspace; in some workspaces or languages alone.
  audience text not null default 'everyone' check (audience in ('everyone', 'admins')),
  target_workspace_ids uuid[] not null default '{}',
  target_locales text[] not null default '{}',
  scheduled_at timestamptz,
  started_at timestamptz,
  started_by uuid,
  sent_at timestamptz,
  -- Nothing leaves before all of them are queued.
  recipient_count int not null default 0,
  queued_count int not null default 0,
  is_queued boolean not null default false,
  sent_count int not null default 0,
  open_count int not null default 0,
  click_count int not null default 0,
  bounce_count int not null default 0,
  unsubscribe_count int not null default 0,
  created_by uuid
);
call platform_table('platform_campaigns', area => 'platform_mail', log => 'campaign');
call set_rule('platform_campaigns', 'select', $$(select operator_may('platform_mail.view'))$$);
call read_only('platform_campaigns');
-- Its letters take no pictures that are stored here.
call shows_files('platform_campaigns');
call no_reference('platform_campaigns', 'started_by', 'created_by');

-- One for each campaign and address: queued twice, it is the same.
create table if not exists platform_campaign_recipients (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid not null,
  user_id uuid,
  email text not null,
  full_name text,
  status text not null default 'waiting' check (status in ('waiting', 'sent', 'left_out', 'bounced', 'failed')),
  failure text,
  sent_at timestamptz,
  opened_at timestamptz,
  clicked_at timestamptz,
  unsubscribed_at timestamptz,
  unsubscribe_reason text
);
call platform_table('platform_campaign_recipients', area => 'platform_mail', log => '');
call set_rule('platform_campaign_recipients', 'select', $$(select operator_may('platform_mail.view'))$$);
call read_only('platform_campaign_recipients');
call reference('platform_campaign_recipients', 'campaign_id', 'platform_campaigns', 'cascade');
call no_reference('platform_campaign_recipients', 'user_id');
create unique index if not exists platform_campaign_recipients_once on platform_campaign_recipients (campaign_id, email);
create index if not exists platform_campaign_recipients_waiting on platform_campaign_recipients (campaign_id, id) where status = 'waiting';
create index if not exists platform_campaign_recipients_gone on platform_campaign_recipients (email)
  where unsubscribed_at is not null or status = 'bounced';

/* Whether an address gets no mail to many from the platform any more. */
create or replace function internal.left_platform_mail(address text) returns boolean language sql stable as $$
  select exists (select from platform_campaign_recipients where email = address and (unsubscribed_at is not null or status = 'bounced'))
$$;

/* Who gets a campaign now: each confirmed address once. */
create or replace function internal.platform_people(c platform_campaigns) returns table (user_id uuid, email text, full_name text)
language sql stable as $$
  select u.id, mail_key(u.email), p.display_name
  from auth.users u join profiles p on p.user_id = u.id
  where u.email_confirmed_at is not null and internal.is_one_address(mail_key(u.email))
    and (c.target_locales = '{}' or split_part(lower(coalesce(p.locale, 'en')), '-', 1) = any (c.target_locales))
    and (c.audience = 'everyone' and c.target_workspace_ids = '{}' or exists (
      select from memberships m join workspaces w on w.id = m.workspace_id
      where m.user_id = u.id and is_live(m) and w.deleted_at is null and (c.audience = 'everyone' or m.role in ('owner', 'admin'))
        and (c.target_workspace_ids = '{}' or w.id = any (c.target_workspace_ids))))
    and not internal.left_platform_mail(mail_key(u.email))
$$;

/* Starts a campaign or goes on with one, and queues the next people. Whoever launches at the same time waits for the row and goes on
   where the other ended; what was queued before stays as it is. Somebody may pause it meanwhile: the next pass leaves that as it is. */
create or replace function internal.queue_platform_campaign(p_campaign_id uuid, p_most int, p_scheduled_at timestamptz, p_person uuid,
  p_is_next_pass boolean default false)
returns jsonb language plpgsql security definer set search_path = public as $$
declare
  c platform_campaigns;
  written int := 0;
begin
  select * into c from platform_campaigns where id = p_campaign_id for update;
  if not found then raise exception 'This campaign no longer exists'; end if;
  if c.status = 'paused' and p_is_next_pass then return jsonb_build_object('queued', 0, 'remaining', 0, 'status', c.status); end if;
  if c.status = 'draft' then
    if btrim(c.subject) = '' or btrim(c.html_content) = '' then raise exception 'Write a subject and a message first'; end if;
    if p_scheduled_at < now() then raise exception 'Choose a time in the future'; end if;
    c.scheduled_at := p_scheduled_at;
    c.started_at := now();
    c.started_by := p_person;
    select count(*) into c.recipient_count from internal.platform_people(c);
    if c.recipient_count = 0 then raise exception 'Nobody here can get this email'; end if;
  end if;
  if c.status in ('draft', 'paused') then c.status := case when c.scheduled_at > now() then 'scheduled' else 'queued' end; end if;
  if not c.is_queued then
    insert into platform_campaign_recipients (campaign_id, user_id, email, full_name)
    select c.id, p.user_id, p.email, p.full_name from internal.platform_people(c) p
    where not exists (select from platform_campaign_recipients r where r.campaign_id = c.id and r.email = p.email)
    order by p.email limit p_most on conflict do nothing;
    get diagnostics written = row_count;
    c.queued_count := c.queued_count + written;
    c.is_queued := written < p_most;
    -- People may have come or gone since it was launched.
    c.recipient_count := case when c.is_queued then c.queued_count else greatest(c.recipient_count, c.queued_count + 1) end;
  end if;
  update platform_campaigns set status = c.status, scheduled_at = c.scheduled_at, started_at = c.started_at, started_by = c.started_by,
    recipient_count = c.recipient_count, queued_count = c.queued_count, is_queued = c.is_queued
  where id = c.id;
  -- Who launched it queues pass by pass. Where no more come, as the page was closed, the server goes on by itself.
  if c.status in ('queued', 'scheduled', 'sending') then
    perform internal.run_later('send-platform-campaign', jsonb_build_object('campaign_id', c.id),
      case when c.is_queued then greatest(c.scheduled_at, now()) else now() + interval '10 seconds' end, c.id::text);
  end if;
  return jsonb_build_object('queued', written, 'remaining', c.recipient_count - c.queued_count, 'continueOffset', c.queued_count, 'status', c.status);
end $$;

/* Marks the next ones as sent, before their mails are handed over. Who has left meanwhile is left out. */
create or replace function internal.take_platform_recipients(p_campaign_id uuid, p_most int)
returns table (id uuid, email text, full_name text, is_left_out boolean) language sql security definer set search_path = public as $$
  update platform_campaign_recipients r set status = case when n.is_gone then 'left_out' else 'sent' end, sent_at = case when not n.is_gone then now() end
  from (
    select o.id, internal.left_platform_mail(o.email) as is_gone from platform_campaign_recipients o
    where campaign_id = p_campaign_id and status = 'waiting' order by o.id limit p_most
  ) n where r.id = n.id returning r.id, r.email, r.full_name, n.is_gone
$$;

/* Asked once more before a mail is handed to the mail server. Where the campaign was paused, the recipient waits again. */
create or replace function internal.may_platform_leave(p_recipient_id uuid) returns boolean
language plpgsql security definer set search_path = public as $$
declare
  r platform_campaign_recipients;
  c platform_campaigns;
  is_gone boolean;
begin
  select * into r from platform_campaign_recipients where id = p_recipient_id;
  select * into c from platform_campaigns where id = r.campaign_id for update;
  is_gone := internal.left_platform_mail(r.email);
  if c.status <> 'paused' and not is_gone then return true; end if;
  update platform_campaign_recipients set sent_at = null, status = case when is_gone then 'left_out' else 'waiting' end where id = r.id;
  update platform_campaigns set sent_count = sent_count - 1 where id = c.id;
  return false;
end $$;

/* What became of a mail after it was sent: it came back, was opened, or a link in it was. Each counts once for a person. */
create or replace function internal.note_platform_mail(p_recipient_id uuid, p_what text, p_failure text default null) returns void
language plpgsql security definer set search_path = public as $$
declare r platform_campaign_recipients;
begin
  select * into r from platform_campaign_recipients where id = p_recipient_id for update;
  if not found then return; end if;
  if p_what in ('bounced', 'failed') then
    if r.status <> 'sent' then return; end if;
    update platform_campaign_recipients set status = p_what, failure = p_failure where id = r.id;
    update platform_campaigns set bounce_count = bounce_count + (p_what = 'bounced')::int where id = r.campaign_id;
    return;
  end if;
  update platform_campaign_recipients set opened_at = coalesce(opened_at, now()),
    clicked_at = case when p_what = 'clicked' then coalesce(clicked_at, now()) else clicked_at end
  where id = r.id;
  update platform_campaigns set open_count = open_count + (r.opened_at is null)::int,
    click_count = click_count + (p_what = 'clicked' and r.clicked_at is null)::int
  where id = r.campaign_id;
end $$;

/* What somebody chose by the link in a mail. It holds for their address, whichever mail it was. */
create or replace function internal.keep_platform_wish(p_recipient_id uuid, p_leaves boolean, p_reason text) returns void
language plpgsql security definer set search_path = public as $$
declare r platform_campaign_recipients;
begin
  select * into r from platform_campaign_recipients where id = p_recipient_id for update;
  if not p_leaves then
    update platform_campaigns c set unsubscribe_count = unsubscribe_count - 1 from platform_campaign_recipients o
    where o.email = r.email and o.unsubscribed_at is not null and c.id = o.campaign_id;
    update platform_campaign_recipients set unsubscribed_at = null, unsubscribe_reason = null where email = r.email and unsubscribed_at is not null;
    return;
  end if;
  update platform_campaign_recipients set unsubscribed_at = coalesce(unsubscribed_at, now()), unsubscribe_reason = coalesce(p_reason, unsubscribe_reason)
  where id = r.id;
  update platform_campaigns set unsubscribe_count = unsubscribe_count + 1 where id = r.campaign_id and r.unsubscribed_at is null;
end $$;
revoke execute on function internal.queue_platform_campaign, internal.take_platform_recipients, internal.may_platform_leave,
  internal.note_platform_mail, internal.keep_platform_wish from public, anon, authenticated;
grant execute on function internal.queue_platform_campaign, internal.take_platform_recipients, internal.may_platform_leave,
  internal.note_platform_mail, internal.keep_platform_wish to service_role;
