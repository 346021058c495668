-- Messages that somebody has written for later. The job `send-scheduled-message` sends each at its time, under the id that it has here.
create table if not exists chat_scheduled_messages (
  id uuid primary key default gen_random_uuid(),
  channel_id uuid,
  parent_id uuid,
  content text not null default '',
  attachments jsonb not null default '[]',
  mentions uuid[],
  mentioned_groups uuid[],
  broadcast_mention_types text[],
  event_timestamps jsonb,
  event_timestamp timestamptz,
  sender_timezone text,
  scheduled_at timestamptz not null,
  status text not null default 'pending' check (status in ('pending', 'sent', 'failed')),
  failure text
);
alter table chat_scheduled_messages add column if not exists remind_at timestamptz;
call own_table('chat_scheduled_messages');
-- Whoever wrote into a conversation that is gone by then learns of it.
call reference('chat_scheduled_messages', 'channel_id', 'chat_channels');
call reference('chat_scheduled_messages', 'parent_id', 'chat_messages', 'cascade');
call set_rule('chat_scheduled_messages', 'insert', rule_of('chat_scheduled_messages', 'insert')
  || ' and channel_id in (select my_open_channels())');
create index if not exists chat_scheduled_messages_files on chat_scheduled_messages using gin (attachments jsonb_path_ops);
call shows_files('chat_scheduled_messages', buckets => '{assets}',
  asked => $$attachments @> jsonb_build_array(jsonb_build_object('storage_key', $1))$$);

/* Whoever changes a message that was not sent has it tried again. */
create or replace function change_scheduled_message() returns trigger language plpgsql as $$
begin
  if not is_from_page() then return new; end if;
  if tg_op = 'UPDATE' and old.status = 'sent' then raise exception 'This message has been sent already'; end if;
  new.status := 'pending';
  new.failure := null;
  return new;
end $$;
create or replace trigger change_scheduled_message before insert or update on chat_scheduled_messages
  for each row execute function change_scheduled_message();

create or replace function plan_scheduled_message() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('send-scheduled-message', jsonb_build_object('message_id', new.id), new.scheduled_at, new.id::text);
  return null;
end $$;
-- The status changes on the way, so these triggers name no columns.
create or replace trigger plan_scheduled_message after insert or update on chat_scheduled_messages
  for each row when (new.status = 'pending') execute function plan_scheduled_message();

/* The news of a message that was not sent end with the next try. Files of one that is called off go, unless others show them. */
create or replace function end_scheduled_message() returns trigger language plpgsql security definer set search_path = public as $$
declare files text[];
begin
  if old.status = 'failed' then
    delete from notifications where user_id = old.user_id and type = 'chat_not_sent' and details ->> 'scheduled_id' = old.id::text;
  end if;
  if tg_op = 'DELETE' then
    files := array(select file #>> '{}' from jsonb_path_query(old.attachments, '$[*].storage_key') file
      where starts_with(file #>> '{}', old.user_id || '/chat/'));
    if files <> '{}' then perform internal.run_later('remove-files', jsonb_build_object('bucket', 'assets', 'names', files)); end if;
  end if;
  return null;
end $$;
create or replace trigger end_scheduled_message after delete or update on chat_scheduled_messages
  for each row execute function end_scheduled_message();
