-- The one way out for mail to many, and who gets it.

create or replace function internal.audience_of(c hub_email_campaigns) returns setof uuid language plpgsql stable rows 1000 as $$
begin
  if c.audience = 'everyone' then
    return query select id from hub_contacts where workspace_id = c.workspace_id;
  elsif c.audience = 'people' then
    return query select distinct unnest(c.contact_ids);
  elsif c.audience = 'list' and c.list_id is not null then
    return query select contacts_in_lists(c.workspace_id, array[c.list_id::text]);
  elsif c.audience = 'segment' then
    return query select f from hub_campaign_segments s cross join lateral internal.contacts_meeting(c.workspace_id, s.filter_rules) f
      where s.id = c.segment_id and s.workspace_id = c.workspace_id;
  end if;
end $$;

/* Whether a text is one address. "Per,per@kiln.example" would be two to a mail server, and the second somebody else. */
create or replace function internal.is_one_address(address text) returns boolean language sql immutable parallel safe as $$
  select address ~ '^[^[:space:]@<>()",:;\\]+@[^[:space:]@<>()",:;\\]+$'
$$;

/* Everybody in the audience. `left_out` says why somebody gets no mail; of several with one address the oldest gets it. */
create or replace function internal.people_of(c hub_email_campaigns)
returns table (contact_id uuid, address text, full_name text, company_id uuid, has_answered boolean, left_out text)
language sql stable as $$
  select id, address, full_name, company_id, bool_or(status is not null) over (partition by address),
    case when not internal.is_one_address(address) then 'no_address'
      when status in ('unsubscribed', 'bounced', 'complained') then status
      when wants_campaigns is false then 'no_news'
      when row_number() over (partition by address order by created_at, id) > 1 then 'twice' end
  from (
    select h.id, mail_key(h.email) as address, h.full_name, h.company_id, h.created_at, k.wants_campaigns,
      coalesce(k.status, nullif(h.email_marketing_status, '')) as status
    from hub_contacts h left join hub_marketing_consents k on k.workspace_id = h.workspace_id and k.email = mail_key(h.email)
    where h.workspace_id = c.workspace_id and h.deleted_at is null and h.id in (select internal.audience_of(c))
  ) people
$$;

/* The people of a draft, with the reason for those who get nothing. */
create or replace function campaign_people(p_campaign_id uuid)
returns table (contact_id uuid, email text, full_name text, company text, left_out text)
language sql stable security definer set search_path = public as $$
  select p.contact_id, p.address, p.full_name, o.name, p.left_out
  from hub_email_campaigns c cross join lateral internal.people_of(c) p left join hub_companies o on o.id = p.company_id
  where c.id = p_campaign_id and c.workspace_id in (select my_workspaces('marketing', 'view'))
$$;

/* How many get a draft, how many of them never answered, and who is left out for which reason. */
create or replace function campaign_reach(p_campaign_id uuid) returns jsonb
language sql stable security definer set search_path = public as $$
  with people as materialized (
    select p.* from hub_email_campaigns c cross join lateral internal.people_of(c) p
    where c.id = p_campaign_id and c.workspace_id in (select my_workspaces('marketing', 'view'))
  ), reasons as (
    select left_out as reason, count(*) as people,
      (array_agg(coalesce(nullif(full_name, ''), address) order by full_name, contact_id))[1:50] as names
    from people where left_out is not null group by left_out
  )
  select jsonb_build_object('total', count(*), 'people', count(*) filter (where left_out is null),
    'unanswered', count(*) filter (where left_out is null and not has_answered),
    'left_out', coalesce((select jsonb_agg(to_jsonb(r) order by array_position('{unsubscribed,no_news,bounced,complained,twice,no_address}', reason)) from reasons r), '[]'))
  from people
$$;

/* Takes a draft, once; the job writes down who gets it. Called again it goes on with a paused one, and else only answers how far it
   is and who began. Who still sees the draft does not mean to go on: a mail that a colleague has paused stays so. */
drop function if exists start_campaign(uuid, timestamptz);
create or replace function start_campaign(p_campaign_id uuid, p_scheduled_at timestamptz default null, p_goes_on boolean default true) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  c hub_email_campaigns;
  is_begun boolean;
begin
  update hub_email_campaigns set status = case when p_scheduled_at is null then 'queued' else 'scheduled' end,
    scheduled_at = p_scheduled_at, started_at = now(), started_by = auth.uid()
  where id = p_campaign_id and status = 'draft' and workspace_id in (select my_workspaces('marketing', 'contribute')) returning * into c;
  is_begun := found;
  if is_begun then
    if coalesce(btrim(c.subject), '') = '' or coalesce(btrim(c.html_content), '') = '' then
      raise exception 'Write a subject and a message first' using errcode = '23514';
    elsif c.html_content ~* '<a\s[^<>]*href="(#?"|https?://"|/[^/])' then
      raise exception 'A link in this email leads nowhere' using errcode = '23514';
    elsif c.audience is null then raise exception 'Choose who gets this email' using errcode = '23514';
    elsif p_scheduled_at < now() then raise exception 'Choose a time in the future' using errcode = '23514';
    elsif c.from_email is not null and mail_key(c.from_email) not in (select email from campaign_senders(c.workspace_id)) then
      raise exception 'You cannot send from this address' using errcode = '42501';
    end if;
    select count(*) into c.recipient_count from internal.people_of(c) where left_out is null;
    if c.recipient_count = 0 then raise exception 'Nobody here can get this email' using errcode = '23514'; end if;
    update hub_email_campaigns set recipient_count = c.recipient_count where id = c.id;
    insert into hub_campaign_send_progress (campaign_id, status, total) values (c.id, c.status, c.recipient_count)
    on conflict (campaign_id) do update set status = excluded.status, total = excluded.total, sent = 0, left_out = 0;
  else
    select * into c from hub_email_campaigns
    where id = p_campaign_id and workspace_id in (select my_workspaces('marketing', 'contribute')) for update;
    if not found then raise exception 'You may not send this campaign' using errcode = '42501'; end if;
    if c.status = 'paused' and p_goes_on then
      c.status := 'queued';
      update hub_email_campaigns set status = c.status where id = c.id;
      update hub_campaign_send_progress set status = c.status where campaign_id = c.id;
      is_begun := true;
    end if;
  end if;
  if is_begun then
    perform internal.run_later('send-campaign', jsonb_build_object('campaign_id', c.id), c.scheduled_at, c.id::text);
  end if;
  return jsonb_build_object('is_begun', is_begun, 'status', c.status, 'queued', c.recipient_count, 'started_at', c.started_at,
    'started_by', c.started_by);
end $$;

/* Stops what has not left yet. One that waits for its day becomes a draft again. */
create or replace function pause_campaign(p_campaign_id uuid) returns text
language plpgsql security definer set search_path = public as $$
declare c hub_email_campaigns;
begin
  select * into c from hub_email_campaigns
  where id = p_campaign_id and workspace_id in (select my_workspaces('marketing', 'contribute')) for update;
  if not found then raise exception 'You may not stop this campaign' using errcode = '42501'; end if;
  if c.status = 'scheduled' then
    delete from hub_campaign_send_progress where campaign_id = c.id;
    -- Its hour may have come while it was still being translated: a later start asks anew who gets it, and what it says.
    delete from hub_campaign_recipients where campaign_id = c.id;
    update hub_email_campaigns set status = 'draft', scheduled_at = null, started_at = null, started_by = null, recipient_count = 0,
      has_recipients = false, translations = null
    where id = c.id;
    return 'draft';
  elsif c.status in ('queued', 'sending') then
    update hub_email_campaigns set status = 'paused' where id = c.id;
    update hub_campaign_send_progress set status = 'paused' where campaign_id = c.id;
    return 'paused';
  end if;
  return c.status;
end $$;

/* Ends or stops what cannot go on, and tells who started it, or goes on with it. */
create or replace function internal.give_up_campaign(p_campaign_id uuid, p_status text, p_title text, p_reason text) returns void
language plpgsql security definer set search_path = public as $$
declare c hub_email_campaigns;
begin
  update hub_email_campaigns set status = p_status where id = p_campaign_id and status in ('scheduled', 'queued', 'sending') returning * into c;
  if not found then return; end if;
  update hub_campaign_send_progress set status = p_status where campaign_id = c.id;
  insert into notifications (workspace_id, user_id, type, priority, title, message, link)
  select c.workspace_id, person, 'campaign_stopped', 'high', p_title || c.name, p_reason, '/marketing/campaigns/' || c.id
  from internal.author_or_managers(c.workspace_id, c.started_by, 'marketing') person;
end $$;
call given_up('send-campaign', 'campaign_id', $$select internal.give_up_campaign($1, 'paused', 'Not sent: ', null)$$);

/* Writes down who gets a campaign, once, when its time has come. */
create or replace function internal.write_recipients(p_campaign_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  c hub_email_campaigns;
  can_send boolean;
  written int;
begin
  select * into c from hub_email_campaigns where id = p_campaign_id for update;
  if c.has_recipients or not (c.status = 'queued' or c.status = 'scheduled' and c.scheduled_at <= now() + interval '1 second') then
    return;
  end if;
  -- Its mailbox may have been closed since it was planned: nobody would read the answers.
  can_send := c.from_email is null or internal.is_sender(c.workspace_id, c.from_email);
  insert into hub_campaign_recipients (campaign_id, workspace_id, contact_id, email, full_name)
  select c.id, c.workspace_id, contact_id, address, full_name from internal.people_of(c) where left_out is null and can_send;
  get diagnostics written = row_count;
  update hub_email_campaigns set has_recipients = true, recipient_count = written where id = c.id;
  update hub_campaign_send_progress set total = written where campaign_id = c.id;
  -- Its list may have been deleted or emptied since it was planned.
  if written = 0 then
    perform internal.give_up_campaign(c.id, 'cancelled', 'Not sent: ',
      case when can_send then 'Nobody was left who could get it' else 'Its mailbox can no longer send' end);
  end if;
end $$;

/* Marks the next ones as sent, before their mails are handed over. Who has left or was deleted meanwhile is left out, and a new address
   gets the mail in place of the old one. */
create or replace function internal.take_recipients(p_campaign_id uuid, p_most int)
returns table (id uuid, email text, full_name text, contact_id uuid, consent_id uuid, is_left_out boolean)
language plpgsql security definer set search_path = public as $$
#variable_conflict use_column
declare next uuid[] := array(select r.id from hub_campaign_recipients r where campaign_id = p_campaign_id and status = 'waiting' order by id limit p_most);
begin
  update hub_campaign_recipients r set email = moved.email from (
    select distinct on (mail_key(h.email)) o.id, mail_key(h.email) as email
    from hub_campaign_recipients o join hub_contacts h on h.id = o.contact_id
    where o.id = any (next) and mail_key(h.email) <> o.email and internal.is_one_address(mail_key(h.email)) and not exists (
      select from hub_campaign_recipients known where known.campaign_id = p_campaign_id and known.email = mail_key(h.email))
  ) moved where r.id = moved.id;
  -- Everybody who gets mail can answer to it.
  insert into hub_marketing_consents (workspace_id, email)
  select r.workspace_id, r.email from hub_campaign_recipients r where r.id = any (next) on conflict do nothing;
  return query with asked as (
    select r.id, k.id as consent_id, coalesce(k.status in ('unsubscribed', 'bounced', 'complained'), false) or not k.wants_campaigns
      or not exists (select from hub_contacts h where h.id = r.contact_id and h.deleted_at is null and mail_key(h.email) = r.email) as is_left_out
    from hub_campaign_recipients r join hub_marketing_consents k on k.workspace_id = r.workspace_id and k.email = r.email
    where r.id = any (next)
  )
  update hub_campaign_recipients r set status = case when a.is_left_out then 'left_out' else 'sent' end,
    sent_at = case when not a.is_left_out then now() end
  from asked a where r.id = a.id and r.status = 'waiting'
  returning r.id, r.email, r.full_name, r.contact_id, a.consent_id, a.is_left_out;
end $$;

/* When to look again whether the mails that were written have left; null once they have. Single ones that are tried again hold nobody up, but a
   mail server that takes none at all does. */
create or replace function internal.leaving_until(p_campaign_id uuid) returns timestamptz
language sql stable security definer set search_path = public as $$
  with leaving as materialized (
    select j.run_at, m.sent_at, j.tries = 0 or j.lock is not null as is_next
    from hub_email_campaigns c
      join internal.jobs j on j.name = 'hand-over-campaign-mail' and j.whose = c.workspace_id and j.run_at < 'infinity'
      join outbox.messages m on m.id = (j.payload ->> 'id')::bigint
      join hub_campaign_recipients r on r.id = m.recipient_id and r.campaign_id = c.id
    where c.id = p_campaign_id
  )
  select case when bool_or(is_next) then greatest(min(run_at) filter (where is_next), now() + interval '1 second')
    when count(*) > 0 and not exists (select from outbox.messages m where m.sent_at >= (select max(l.sent_at) from leaving l)
      and m.handed_at is not null and m.message ->> 'kind' = 'mail') then now() + interval '1 minute' end
  from leaving
$$;
revoke execute on function internal.give_up_campaign, internal.write_recipients, internal.take_recipients, internal.leaving_until
  from public, anon, authenticated;
grant execute on function internal.give_up_campaign, internal.write_recipients, internal.take_recipients, internal.leaving_until to service_role;

/* Asked once more before a mail is handed to the mail server. Where the campaign was paused, the recipient waits again. */
create or replace function internal.may_leave(p_recipient_id uuid) returns boolean
language plpgsql security definer set search_path = public as $$
declare
  r hub_campaign_recipients;
  c hub_email_campaigns;
  wants_none boolean;
begin
  select * into r from hub_campaign_recipients where id = p_recipient_id;
  if not found then
    if exists (select from platform_campaign_recipients where id = p_recipient_id) then return internal.may_platform_leave(p_recipient_id); end if;
    return internal.may_series_leave(p_recipient_id);
  end if;
  select * into c from hub_email_campaigns where id = r.campaign_id for update;
  select status in ('unsubscribed', 'bounced', 'complained') or not wants_campaigns into wants_none
  from hub_marketing_consents where workspace_id = r.workspace_id and email = r.email;
  if c.status <> 'paused' and wants_none is not true then return true; end if;
  update hub_campaign_recipients set sent_at = null, status = case when wants_none then 'left_out' else 'waiting' end where id = r.id;
  update hub_email_campaigns set sent_count = sent_count - 1 where id = c.id;
  update hub_campaign_send_progress set sent = sent - 1, left_out = left_out + (wants_none is true)::int where campaign_id = c.id;
  delete from hub_crm_activities where contact_id = r.contact_id and activity_type = 'email_outbound_sent'
    and metadata ->> 'campaign_id' = c.id::text;
  return false;
end $$;

/* What the mail server refuses for good. An address that it does not know gets nothing more. */
create or replace function internal.note_undelivered(p_recipient_id uuid, p_failure text, p_has_bounced boolean) returns void
language plpgsql security definer set search_path = public as $$
declare r hub_campaign_recipients;
begin
  perform internal.note_platform_mail(p_recipient_id, case when p_has_bounced then 'bounced' else 'failed' end, p_failure);
  update hub_campaign_recipients set status = case when p_has_bounced then 'bounced' else 'failed' end, failure = p_failure
  where id = p_recipient_id and status = 'sent' returning * into r;
  if not p_has_bounced then return; end if;
  if not found then
    perform internal.note_series_bounce(p_recipient_id);
    return;
  end if;
  update hub_email_campaigns set bounce_count = bounce_count + 1 where id = r.campaign_id;
  update hub_marketing_consents set status = 'bounced', answered_at = now()
  where workspace_id = r.workspace_id and email = r.email and status is distinct from 'unsubscribed';
end $$;

/* A mail was opened, or one of its links: each counts once for a person. */
create or replace function internal.note_reading(p_recipient_id uuid, p_is_click boolean) returns void
language plpgsql security definer set search_path = public as $$
declare
  before hub_campaign_recipients;
  is_opened boolean;
  is_clicked boolean;
begin
  select * into before from hub_campaign_recipients where id = p_recipient_id for update;
  is_opened := before.opened_at is null;
  is_clicked := p_is_click and before.clicked_at is null;
  if not (is_opened or is_clicked) or before.id is null then return; end if;
  update hub_campaign_recipients set opened_at = coalesce(opened_at, now()), clicked_at = case when p_is_click then coalesce(clicked_at, now()) end
  where id = before.id;
  update hub_email_campaigns set open_count = open_count + is_opened::int, click_count = click_count + is_clicked::int where id = before.campaign_id;
  if before.contact_id is null then return; end if;
  insert into hub_crm_activities (workspace_id, activity_type, direction, subject, contact_id, activity_date, metadata)
  select c.workspace_id, kind, 'inbound', c.subject, before.contact_id, now(), jsonb_build_object('campaign_id', c.id)
  from hub_email_campaigns c cross join unnest(array[case when is_opened then 'email_opened' end, case when is_clicked then 'email_clicked' end]) kind
  where c.id = before.campaign_id and kind is not null;
end $$;

/* What somebody chose by the link in a mail. The last mail before it counts as the reason. */
create or replace function internal.keep_preferences(p_consent_id uuid, p_campaigns boolean, p_series boolean, p_leaves boolean, p_reason text)
returns void language plpgsql security definer set search_path = public as $$
declare
  before hub_marketing_consents;
  last hub_campaign_recipients;
begin
  select * into before from hub_marketing_consents where id = p_consent_id for update;
  -- Who wants neither has left.
  p_leaves := p_leaves or not (coalesce(p_campaigns, before.wants_campaigns) or coalesce(p_series, before.wants_series));
  update hub_marketing_consents set wants_campaigns = coalesce(p_campaigns, wants_campaigns), wants_series = coalesce(p_series, wants_series),
    status = case when p_leaves then 'unsubscribed' else 'subscribed' end, reason = case when p_leaves then coalesce(p_reason, reason) end,
    answered_at = now()
  where id = p_consent_id;
  if not p_leaves then return; end if;
  if before.status = 'unsubscribed' then
    -- Why they left, they are asked once they have.
    update hub_campaign_recipients set unsubscribe_reason = p_reason where p_reason is not null and id = (
      select id from hub_campaign_recipients where workspace_id = before.workspace_id and email = before.email and unsubscribed_at is not null
      order by unsubscribed_at desc limit 1);
    return;
  end if;
  select * into last from hub_campaign_recipients
  where workspace_id = before.workspace_id and email = before.email and sent_at is not null order by sent_at desc limit 1;
  if last.id is null or last.unsubscribed_at is not null then return; end if;
  update hub_campaign_recipients set unsubscribed_at = now(), unsubscribe_reason = p_reason where id = last.id;
  update hub_email_campaigns set unsubscribe_count = unsubscribe_count + 1 where id = last.campaign_id;
end $$;
revoke execute on function internal.may_leave, internal.note_undelivered, internal.note_reading, internal.keep_preferences
  from public, anon, authenticated;
grant execute on function internal.may_leave, internal.note_undelivered, internal.note_reading, internal.keep_preferences to service_role;
