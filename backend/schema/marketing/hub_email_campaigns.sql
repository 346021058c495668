-- One mail to many customers. Pages write the draft; from the start on the server alone says how far it has come.
create table if not exists hub_email_campaigns (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  subject text,
  html_content text,
  from_name text,
  from_email text,
  reply_to text,
  status text not null default 'draft' check (status in ('draft', 'scheduled', 'queued', 'sending', 'sent', 'paused', 'cancelled')),
  -- As it was typed. Designed mails have none.
  message text,
  -- Who gets it: a list of contacts, a segment of marketing, people chosen one by one, or everyone.
  audience text check (audience in ('list', 'segment', 'people', 'everyone')),
  list_id uuid,
  segment_id uuid,
  contact_ids uuid[] not null default '{}',
  personalization_enabled boolean not null default true,
  batch_size int not null default 100 check (batch_size between 1 and 1000),
  send_rate_per_sec int not null default 50 check (send_rate_per_sec between 1 and 500),
  scheduled_at timestamptz,
  started_at timestamptz,
  started_by uuid,
  sent_at timestamptz,
  recipient_count int not null default 0,
  sent_count int not null default 0,
  open_count int not null default 0,
  click_count int not null default 0,
  bounce_count int not null default 0,
  unsubscribe_count int not null default 0,
  mailchimp_campaign_id text,
  mailchimp_synced_at timestamptz
);
alter table hub_email_campaigns add column if not exists has_recipients boolean not null default false;
-- Readers get it in their own language. `translations` holds each of them, once they are made.
alter table hub_email_campaigns add column if not exists ai_translate boolean not null default false;
alter table hub_email_campaigns add column if not exists translations jsonb;
-- For programs that show no HTML, where somebody wrote it. Without it they get the words of the mail.
alter table hub_email_campaigns add column if not exists plain_text text;
alter table hub_email_campaigns add column if not exists answer_count int not null default 0;
-- Of a text that was written here. What a newsletter was made into names its design, and is changed there.
alter table hub_email_campaigns add column if not exists json_content jsonb, add column if not exists design_id uuid;
call workspace_table('hub_email_campaigns', 'marketing');
call shows_files('hub_email_campaigns', '{html_content,translations}');
call reference('hub_email_campaigns', 'list_id', 'contact_segments');
call reference('hub_email_campaigns', 'segment_id', 'hub_campaign_segments');
call reference('hub_email_campaigns', 'design_id', 'studio_projects');
call once('hub_email_campaigns: written here', $$
  update hub_email_campaigns set json_content = '{}' where message is null and status = 'draft' and html_content !~* '<(table|style|!doctype)'
$$);
call no_reference('hub_email_campaigns', 'mailchimp_campaign_id');
call searchable('hub_email_campaigns', 'campaign', 'name', 'subject');
call filtered('hub_email_campaigns', '{name, subject}', '{status, created_by}');
call fills_page('hub_email_campaigns', '/marketing');
-- Mails that went out lead on through their campaign.
call set_rule('hub_email_campaigns', 'delete', $$status = 'draft' and $$ || rows_of('marketing', 'contribute'));
call when_forgotten('hub_email_campaigns', 'kept');

/* "nb-NO" and "Norsk" are not the same to a translator: only codes count, and the product has one Norwegian. */
create or replace function language_key(language text) returns text language sql immutable parallel safe as $$
  select case when code in ('nb', 'nn') then 'no' else code end
  from (select lower(substring(btrim(language) from '^([A-Za-z]{2,3})(?:[-_].*)?$')) as code) named
$$;

create or replace function guard_campaign() returns trigger language plpgsql as $$
declare kept text[] := '{status,scheduled_at,started_at,started_by,sent_at,recipient_count,sent_count,open_count,click_count,bounce_count,
  unsubscribe_count,answer_count,has_recipients,translations,mailchimp_campaign_id,mailchimp_synced_at}';
begin
  if not is_from_page() then return new; end if;
  if tg_op = 'INSERT' then
    return jsonb_populate_record(new, '{"status": "draft", "scheduled_at": null, "started_at": null, "started_by": null, "sent_at": null,
      "recipient_count": 0, "sent_count": 0, "open_count": 0, "click_count": 0, "bounce_count": 0, "unsubscribe_count": 0,
      "answer_count": 0, "has_recipients": false, "translations": null}');
  end if;
  new.from_email := nullif(new.from_email, '');
  new := jsonb_populate_record(new, (select jsonb_object_agg(col, to_jsonb(old) -> col) from unnest(kept) col));
  -- Another mail says something else than the text that was written for this one.
  if new.html_content is distinct from old.html_content and new.plain_text is not distinct from old.plain_text then
    new.plain_text := null;
  end if;
  -- A list that is deleted takes its name out of the campaign.
  if old.status <> 'draft' and to_jsonb(new) - '{name,updated_at,list_id,segment_id}'::text[]
    is distinct from to_jsonb(old) - '{name,updated_at,list_id,segment_id}'::text[] then
    raise exception 'This campaign has started. Nobody can change it any more' using errcode = '23514';
  end if;
  return new;
end $$;
/* A new draft leaves from the usual mailbox, whatever it began with, so that answers arrive. An empty sender is the platform. */
create or replace function choose_sender() returns trigger language plpgsql as $$
declare usual record;
begin
  if new.from_email is null then
    select * into usual from campaign_senders(new.workspace_id) limit 1;
    if found then
      new.from_email := usual.email;
      new.from_name := coalesce(nullif(new.from_name, ''), usual.name);
      new.reply_to := coalesce(nullif(new.reply_to, ''), usual.reply_to);
    end if;
  end if;
  new.from_email := nullif(new.from_email, '');
  return new;
end $$;
create or replace trigger choose_sender before insert on hub_email_campaigns for each row execute function choose_sender();
create or replace trigger guard_campaign before insert or update on hub_email_campaigns for each row execute function guard_campaign();

-- One for each campaign and address, written when it starts.
create table if not exists hub_campaign_recipients (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid not null,
  contact_id uuid,
  email text not null,
  full_name text,
  status text not null default 'waiting' check (status in ('waiting', 'sent', 'left_out', 'bounced', 'failed')),
  failure text,
  sent_at timestamptz,
  opened_at timestamptz,
  clicked_at timestamptz,
  unsubscribed_at timestamptz
);
-- The mail with which they answered, in the mailbox that got it.
alter table hub_campaign_recipients add column if not exists answered_at timestamptz, add column if not exists answer_id uuid,
  add column if not exists unsubscribe_reason text;
call part_table('hub_campaign_recipients', 'campaign_id', 'hub_email_campaigns');
call read_only('hub_campaign_recipients');
call reference('hub_campaign_recipients', 'contact_id', 'hub_contacts');
call reference('hub_campaign_recipients', 'answer_id', 'mail_messages');
call when_forgotten('hub_campaign_recipients', 'gone', address => 'email', name => 'full_name');
create unique index if not exists hub_campaign_recipients_once on hub_campaign_recipients (campaign_id, email);
create index if not exists hub_campaign_recipients_waiting on hub_campaign_recipients (campaign_id, id) where status = 'waiting';
create index if not exists hub_campaign_recipients_email on hub_campaign_recipients (workspace_id, email, sent_at desc);

-- How far the sending has come.
create table if not exists hub_campaign_send_progress (
  campaign_id uuid primary key,
  status text not null,
  total int not null default 0,
  sent int not null default 0,
  left_out int not null default 0
);
-- Until when it rests, as the mails of today are used up.
alter table hub_campaign_send_progress add column if not exists rests_until timestamptz;
call part_table('hub_campaign_send_progress', 'campaign_id', 'hub_email_campaigns');
call read_only('hub_campaign_send_progress');
call channel('progress:<id>:<x>', 'channel_id() in (select id from hub_email_campaigns)', 'false');
