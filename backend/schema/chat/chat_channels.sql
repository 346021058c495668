-- Where colleagues write to each other: channels that all may join, private ones, and direct conversations.
create table if not exists chat_channels (
  id uuid primary key default gen_random_uuid(),
  name text,
  description text,
  topic text,
  type text not null,
  member_count int not null default 0,
  is_default boolean default false,
  is_archived boolean default false,
  last_message_at timestamptz,
  settings jsonb,
  permissions jsonb
);
call workspace_table('chat_channels', 'everyone');

/* Channels that the signed-in person is in. */
create or replace function my_conversations() returns setof uuid
language sql stable security definer set search_path = public rows 50 as $$
  select channel_id from chat_channel_members where user_id = auth.uid() and (select is_session_whole())
$$;

/* Channels that the signed-in person looks after: as their administrator, or as one of the workspace. */
create or replace function my_led_channels() returns setof uuid
language sql stable security definer set search_path = public rows 50 as $$
  select channel_id from chat_channel_members
  where user_id = auth.uid() and role = 'admin' and workspace_id in (select my_workspaces())
  union select id from chat_channels where workspace_id in (select my_workspaces('members', 'contribute'))
    and (type = 'public' or id in (select my_conversations()))
$$;

call allow_only('chat_channels', $$type = 'public' or id in (select my_conversations())$$);
call set_rule('chat_channels', 'update', $$id in (select my_led_channels()) or type = 'direct' and workspace_id in (select my_workspaces())$$);
call set_rule('chat_channels', 'delete', rows_of('members', 'contribute') || ' and is_default is not true');
call searchable('chat_channels', 'channel', 'name', 'topic', $$type <> 'direct' and is_archived is not true$$);

/* A name belongs to one channel. What was said in confidence never opens to all. */
create or replace function check_channel() returns trigger language plpgsql as $$
begin
  if tg_op = 'UPDATE' and is_from_page() then
    if old.type <> 'public' and new.type = 'public' then
      raise exception 'A private conversation stays private' using errcode = '42501';
    end if;
    if old.is_default and (new.name is distinct from old.name or new.type <> old.type) then
      raise exception 'The #general channel stays as it is';
    end if;
    if new.is_archived is distinct from old.is_archived and (case when old.is_default
      then get_workspace_role(new.workspace_id, auth.uid()) is distinct from 'owner'
      else new.workspace_id not in (select my_workspaces('members', 'contribute')) or old.type = 'direct' and old.member_count <= 2 end) then
      raise exception 'Only administrators can archive channels, and only the owner of the workspace can archive #general' using errcode = '42501';
    end if;
    new.is_default := old.is_default;
  elsif is_from_page() then new.is_default := false;
  end if;
  if new.type <> 'direct' and new.is_archived is not true and is_channel_name_taken(new) then
    raise exception 'A channel called "%" already exists in this workspace', trim(new.name);
  end if;
  return new;
end $$;

create or replace function is_channel_name_taken(channel chat_channels) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  if channel.name is null then return false; end if;
  perform pg_advisory_xact_lock(hashtext('channel ' || channel.workspace_id || lower(trim(channel.name))));
  return exists (select from chat_channels c where c.workspace_id = channel.workspace_id and c.type <> 'direct'
    and c.is_archived is not true and lower(trim(c.name)) = lower(trim(channel.name)) and c.id <> channel.id);
end $$;
revoke execute on function is_channel_name_taken(chat_channels) from anon;
create or replace trigger check_channel_insert before insert on chat_channels for each row execute function check_channel();
create or replace trigger check_channel_update before update of name, type, is_archived, is_default on chat_channels
  for each row execute function check_channel();

/* Who archived, restored or deleted a channel stands in the log of the workspace. Conversations are put away and come back by themselves,
   too: of them it tells only what an administrator did. */
create or replace function log_channel() returns trigger language plpgsql security definer set search_path = public as $$
declare channel chat_channels := case tg_op when 'DELETE' then old else new end;
begin
  if loads_samples() or not exists (select from workspaces where id = channel.workspace_id) then return null; end if;
  perform log_chat_audit_event(channel.workspace_id,
    'channel.' || case when tg_op = 'DELETE' then 'deleted' when channel.is_archived then 'archived' else 'unarchived' end,
    'channel', channel.id::text, jsonb_strip_nulls(jsonb_build_object('channel_type', channel.type,
      'entity_name', case when channel.type = 'direct' then channel.settings ->> 'custom_name' else channel.name end)));
  return null;
end $$;
create or replace trigger log_archived_channel after update of is_archived on chat_channels for each row
  when ((new.is_archived is true) <> (old.is_archived is true) and (new.type <> 'direct' or is_from_page())) execute function log_channel();
create or replace trigger log_deleted_channel after delete on chat_channels for each row
  when (old.type <> 'direct' or is_from_page()) execute function log_channel();

create table if not exists chat_channel_members (
  id uuid primary key default gen_random_uuid(),
  role text default 'member',
  notification_preference text,
  channel_id uuid not null,
  user_id uuid not null,
  is_muted boolean default false,
  is_starred boolean default false,
  hidden_at timestamptz
);
call part_table('chat_channel_members', 'channel_id', 'chat_channels');
call reference('chat_channel_members', 'user_id', 'profiles', 'cascade');
create unique index if not exists chat_channel_members_once on chat_channel_members (channel_id, user_id);
create index if not exists chat_channel_members_user on chat_channel_members (user_id, channel_id);

/* Channels that the signed-in person may read: asked once for any number of messages. */
create or replace function my_channels() returns setof uuid
language sql stable security definer set search_path = public rows 50 as $$
  select id from chat_channels
  where workspace_id in (select my_workspaces()) and (type = 'public' or id in (select my_conversations()))
$$;
/* Those of them in which one may still write. */
create or replace function my_open_channels() returns setof uuid
language sql stable security definer set search_path = public rows 50 as $$
  select id from chat_channels where id in (select my_channels()) and is_archived is not true
$$;
call set_rule('chat_channel_members', 'select', 'channel_id in (select my_channels())');
call set_rule('chat_channel_members', 'insert', 'channel_id in (select my_channels())');
call set_rule('chat_channel_members', 'update', is_mine() || ' or channel_id in (select my_led_channels())');
call set_rule('chat_channel_members', 'delete', is_mine() || ' or channel_id in (select my_led_channels())');

/* Everyone adds people, and administrators of the channel say who is one. */
create or replace function check_channel_member() returns trigger language plpgsql as $$
declare channel chat_channels;
begin
  if not is_from_page() then return coalesce(new, old); end if;
  select * into channel from chat_channels where id = coalesce(new.channel_id, old.channel_id);
  if tg_op = 'DELETE' then
    if channel.is_default then
      raise exception 'Cannot leave the #general channel. You will be removed automatically when you leave the workspace.';
    end if;
    return old;
  end if;
  if tg_op = 'UPDATE' then
    new.channel_id := old.channel_id;
    new.user_id := old.user_id;
  elsif channel.type = 'direct' then
    raise exception 'A conversation keeps its people' using errcode = '42501';
  elsif new.user_id not in (select my_colleagues())
    or not exists (select from memberships m where m.workspace_id = channel.workspace_id and m.user_id = new.user_id and is_live(m)) then
    raise exception 'Only members of the workspace can be added' using errcode = '23503';
  end if;
  if new.role is distinct from (case tg_op when 'UPDATE' then old.role else 'member' end)
    and new.channel_id not in (select my_led_channels()) then
    new.role := case tg_op when 'UPDATE' then old.role else 'member' end;
  end if;
  return new;
end $$;
create or replace trigger check_channel_member before insert or update or delete on chat_channel_members
  for each row execute function check_channel_member();

-- Who has left a channel. Of whoever came back since, only that they are in it counts.
create table if not exists chat_past_members (
  id uuid primary key default gen_random_uuid(),
  channel_id uuid not null,
  user_id uuid not null
);
call part_table('chat_past_members', 'channel_id', 'chat_channels');
call reference('chat_past_members', 'user_id', 'profiles', 'cascade');
create unique index if not exists chat_past_members_once on chat_past_members (channel_id, user_id);
call set_rule('chat_past_members', 'select', 'channel_id in (select my_channels())');
call read_only('chat_past_members');
create or replace function note_past_members() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into chat_past_members (channel_id, workspace_id, user_id)
  select g.channel_id, g.workspace_id, g.user_id from gone g join chat_channels c on c.id = g.channel_id and c.type <> 'direct'
    join workspaces w on w.id = g.workspace_id join profiles p on p.user_id = g.user_id
  on conflict do nothing;
  return null;
end $$;
create or replace trigger note_past_members after delete on chat_channel_members referencing old table as gone
  for each statement execute function note_past_members();
-- In a private one only its members have written.
call once_in_pieces('chat_past_members: who has written', 'chat_messages', $$
  insert into chat_past_members (channel_id, workspace_id, user_id)
  select distinct m.channel_id, m.workspace_id, m.user_id from chat_messages m join chat_channels c on c.id = m.channel_id and c.type = 'private'
  where m.id = any ($1) and m.user_id is not null
    and not exists (select from chat_channel_members o where o.channel_id = m.channel_id and o.user_id = m.user_id)
  on conflict do nothing
$$);

create table if not exists chat_messages (
  id uuid primary key default gen_random_uuid(),
  content text,
  content_type text default 'text',
  sender_timezone text,
  channel_id uuid not null,
  user_id uuid,
  parent_id uuid,
  pinned_by uuid,
  reply_count int not null default 0,
  is_edited boolean default false,
  is_deleted boolean default false,
  is_pinned boolean default false,
  edited_at timestamptz,
  deleted_at timestamptz,
  pinned_at timestamptz,
  event_timestamp timestamptz,
  broadcast_mention_types text[],
  mentions uuid[],
  mentioned_groups uuid[],
  attachments jsonb,
  reaction_counts jsonb,
  event_timestamps jsonb
);
alter table chat_messages add column if not exists is_auto_reply boolean not null default false;
alter table chat_messages add column if not exists comment_counts jsonb;
call part_table('chat_messages', 'channel_id', 'chat_channels');
call set_rule('chat_messages', 'select', 'channel_id in (select my_channels())');
call set_rule('chat_messages', 'insert', 'channel_id in (select my_open_channels()) and user_id = (select auth.uid())');
call set_rule('chat_messages', 'update', is_mine());
call set_rule('chat_messages', 'delete', is_mine());
call reference('chat_messages', 'user_id', 'profiles');
call reference('chat_messages', 'parent_id', 'chat_messages', 'cascade');
call reminds('chat_messages', 'remind-of-message');
/* Whoever puts off a message that has come back is done with its news until then. */
create or replace function end_reminder_news() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update notifications set is_read = true, read_at = now()
  where user_id = new.user_id and type = 'chat_reminder' and not is_read
    and details ? 'message_id' and details ->> 'message_id' = new.message_id::text;
  return null;
end $$;
create or replace trigger end_reminder_news after update of remind_at on chat_message_reminders
  for each row when (not new.is_triggered) execute function end_reminder_news();
drop function if exists plan_message_reminder cascade;
call channel('global-chat-notif', 'true', 'false');
call channel('chat-acks:<id>', 'channel_id() in (select id from chat_channels)');
call channel('ephemeral:<id>', 'channel_id() in (select id from chat_channels)');
create index if not exists chat_messages_time on chat_messages (channel_id, created_at desc);
drop index if exists chat_messages_top;
create index if not exists chat_messages_outside_threads on chat_messages (channel_id, created_at desc) where parent_id is null;
create index if not exists chat_messages_changed on chat_messages (channel_id, updated_at);
create index if not exists chat_messages_attached on chat_messages (workspace_id, created_at desc) where attachments <> '[]';
create index if not exists chat_messages_to_all on chat_messages (channel_id, created_at desc) where broadcast_mention_types <> '{}';
create index if not exists chat_messages_pinned on chat_messages (channel_id) where is_pinned;
create index if not exists chat_messages_files on chat_messages using gin (attachments jsonb_path_ops);
call shows_files('chat_messages', buckets => '{assets}',
  asked => $$attachments @> jsonb_build_array(jsonb_build_object('storage_key', $1))$$);
call counted('chat_channels', 'member_count', 'chat_channel_members', 'channel_id');

/* A text goes to people who may not know that a private channel exists: it keeps the id, and who is in the channel reads its name. */
create or replace function internal.without_private_names(content text) returns text
language plpgsql stable security definer set search_path = public as $$
declare named text;
begin
  for named in
    select distinct mark[1] from regexp_matches(content, '#\[[^\]]+\]\(([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})\)', 'g') mark
    where not exists (select from chat_channels where id = mark[1]::uuid and type = 'public')
  loop
    content := regexp_replace(content, '#\[[^\]]+\]\(' || named || '\)', '#[](' || named || ')', 'g');
  end loop;
  return content;
end $$;
create or replace function hide_private_names() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.content := internal.without_private_names(new.content);
  return new;
end $$;
create or replace trigger hide_private_names before insert or update of content on chat_messages
  for each row when (new.content like '%#[%') execute function hide_private_names();

/* A message says what its writer wrote; totals and pins are kept by the database. It names only files that the writer
   may read, or others would open them by it: files of one's own, also while they are still on their way. */
create or replace function check_message() returns trigger language plpgsql as $$
declare files text[];
begin
  if not is_from_page() then return new; end if;
  if tg_op = 'INSERT' then
    new.reply_count := 0;
    new.reaction_counts := '{}';
    new.comment_counts := null;
    new.is_pinned := false;
    new.is_deleted := false;
    new.is_edited := false;
    new.is_auto_reply := false;
    if new.parent_id is not null and not exists (
      select from chat_messages p where p.id = new.parent_id and p.channel_id = new.channel_id and p.parent_id is null) then
      raise exception 'This message no longer exists' using errcode = '23503';
    end if;
  else
    new := jsonb_populate_record(new, (select jsonb_object_agg(key, value) from jsonb_each(to_jsonb(old))
      where key in ('channel_id', 'user_id', 'parent_id', 'reply_count', 'reaction_counts', 'comment_counts', 'is_pinned', 'pinned_by',
        'pinned_at', 'is_auto_reply')));
    if old.is_deleted then new.is_deleted := true; end if;
    -- "@here" has called those who were there when it was written.
    if 'here' = any (new.broadcast_mention_types) then
      new.mentions := array(select distinct unnest(new.mentions || old.mentions));
    end if;
  end if;
  -- Whoever calls a group calls its people.
  if new.mentioned_groups <> '{}' then
    new.mentions := array(select distinct unnest(new.mentions || array(
      select user_id from user_group_members where group_id = any (new.mentioned_groups) and workspace_id = new.workspace_id)));
  end if;
  if new.is_deleted then
    new.content := '';
    new.attachments := '[]';
  end if;
  files := array(select file #>> '{}' from jsonb_path_query(coalesce(new.attachments, '[]'), '$[*].storage_key') file);
  -- Plain texts find a file by its index, before the row rules look at it.
  if exists (
    select from unnest(files) file where split_part(file, '/', 1) <> auth.uid()::text
      and not exists (select from storage.objects where bucket_id = 'assets' and name = file)) then
    raise exception 'You may not share this file' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger check_message before insert or update on chat_messages for each row execute function check_message();

/* What was sent with a message goes with it, unless others show it. */
create or replace function internal.remove_sent_files(attachments jsonb[]) returns void language plpgsql set search_path = public as $$
declare files text[] := array(select file #>> '{}' from unnest(attachments) sent, jsonb_path_query(sent, '$[*].storage_key') file
  where split_part(file #>> '{}', '/', 2) = 'chat');
begin
  if files <> '{}' then perform internal.run_later('remove-files', jsonb_build_object('bucket', 'assets', 'names', files)); end if;
end $$;
create or replace function remove_sent_files() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'UPDATE' then perform internal.remove_sent_files(array[old.attachments]);
  else perform internal.remove_sent_files(array(select attachments from gone where attachments <> '[]'));
  end if;
  return null;
end $$;
create or replace trigger remove_files_of_deleted after update of is_deleted on chat_messages for each row
  when (new.is_deleted and old.attachments <> '[]') execute function remove_sent_files();
create or replace trigger remove_files_of_gone after delete on chat_messages referencing old table as gone
  for each statement execute function remove_sent_files();

/* Whether the caller reads a message that names the file. The messages come first, by their index, and then the channels: row rules, or
   both at once, would read all messages. */
create or replace function is_in_read_message(storage_key text) returns boolean
language sql stable security definer set search_path = public as $$
  with found as materialized (
    select channel_id from chat_messages where attachments @> jsonb_build_array(jsonb_build_object('storage_key', storage_key)))
  select exists (select from found where channel_id in (select my_channels()))
$$;

/* Replies that were deleted no longer count. */
drop trigger if exists count_reply_count_insert on chat_messages;
drop trigger if exists count_reply_count_delete on chat_messages;
create or replace function count_replies() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update chat_messages p set reply_count = (select count(*) from chat_messages r where r.parent_id = p.id and r.is_deleted is not true)
  where id = coalesce(new.parent_id, old.parent_id);
  return null;
end $$;
create or replace trigger count_replies after insert on chat_messages for each row
  when (new.parent_id is not null) execute function count_replies();
create or replace trigger count_fewer_replies after delete on chat_messages for each row
  when (old.parent_id is not null) execute function count_replies();
create or replace trigger count_left_replies after update of is_deleted on chat_messages for each row
  when (new.parent_id is not null and old.is_deleted is distinct from new.is_deleted) execute function count_replies();

/* The text as people read it in a notice: names instead of marks, and none for bold, struck and code. */
create or replace function plain_message(content text) returns text language sql immutable as $$
  select left(regexp_replace(
    regexp_replace(regexp_replace(content, '#\[\]\([0-9a-f-]{36}\)', '🔒', 'g'), '([@#])\[([^\]]*)\]\((group:)?[0-9a-f-]{36}\)', '\1\2', 'g'),
    '```\w*\n?|\*\*|~~|`', '', 'g'), 300)
$$;

/* Whom a message concerns by itself: those it names, both sides of a conversation, who follows the thread, and who wants
   to hear everything. */
create or replace function note_message() returns trigger language plpgsql security definer set search_path = public as $$
declare
  channel chat_channels;
  writer text := (select display_name from profiles where user_id = new.user_id);
begin
  update chat_channels set last_message_at = greatest(last_message_at, new.created_at) where id = new.channel_id returning * into channel;
  if is_backend() or new.content_type = 'system' then return null; end if;
  insert into notifications (user_id, workspace_id, source_user_id, type, title, message, link, details)
  select told.user_id, new.workspace_id, new.user_id, told.type,
    case when channel.type = 'direct' then writer else writer || ' in #' || channel.name end, plain_message(new.content),
    '/chat/' || new.channel_id || '?messageId=' || coalesce(new.parent_id || '&threadReply=', '') || new.id,
    jsonb_strip_nulls(jsonb_build_object('channel_id', new.channel_id, 'message_id', new.id, 'thread_id', new.parent_id))
  from (
    select m.user_id, case
      when m.user_id = any (new.mentions) then 'chat_mention'
      when 'channel' = any (new.broadcast_mention_types) then 'broadcast_mention'
      when f.is_muted then null
      when channel.type = 'direct' and coalesce(c.notification_preference, 'all') = 'all' then 'dm_message'
      when f.thread_id is not null then 'thread_reply'
      when c.notification_preference = 'all' then 'chat_new' end as type
    from memberships m left join chat_channel_members c on c.channel_id = new.channel_id and c.user_id = m.user_id
    left join chat_thread_participants f on f.thread_id = new.parent_id and f.user_id = m.user_id
    where m.workspace_id = new.workspace_id and is_live(m) and m.user_id <> new.user_id
      and (c.user_id is not null or channel.type = 'public' and (m.user_id = any (new.mentions) or f.thread_id is not null))
      and coalesce(c.notification_preference, '') <> 'none' and c.is_muted is not true
  ) told where told.type is not null;
  return null;
end $$;
create or replace trigger note_message after insert on chat_messages for each row execute function note_message();

/* News of a message say what it says by now, and go with it. */
create or replace function mend_notices() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'DELETE' or new.is_deleted then
    delete from notifications where details ? 'message_id' and details ->> 'message_id' = old.id::text;
  else
    update notifications set message = plain_message(new.content) where details ? 'message_id' and details ->> 'message_id' = new.id::text;
  end if;
  return null;
end $$;
create or replace trigger mend_notices after update on chat_messages for each row
  when ((old.content, old.is_deleted) is distinct from (new.content, new.is_deleted)) execute function mend_notices();
create or replace trigger end_notices after delete on chat_messages for each row execute function mend_notices();
/* Nobody is called to a conversation that they can't open any more, nor reads there what is changed in it later. */
create or replace function end_channel_news() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from notifications where user_id = old.user_id and details ->> 'channel_id' = old.channel_id::text
    and not exists (select from chat_channels where id = old.channel_id and type = 'public');
  return null;
end $$;
create or replace trigger end_channel_news after delete on chat_channel_members for each row execute function end_channel_news();

/* A private channel or conversation without anybody is put away, and one that nobody leads any more is led by who has been there longest. */
create or replace function internal.keep_channel_led(channels uuid[]) returns void language sql security definer set search_path = public as $$
  update chat_channels c set is_archived = true where id = any (channels) and type <> 'public' and is_archived is not true
    and not exists (select from chat_channel_members m where m.channel_id = c.id);
  update chat_channel_members set role = 'admin' where id in (
    select distinct on (m.channel_id) m.id from chat_channel_members m join chat_channels c on c.id = m.channel_id and c.type = 'private'
    where m.channel_id = any (channels) and not exists (select from chat_channel_members l where l.channel_id = m.channel_id and l.role = 'admin')
    order by m.channel_id, m.created_at, m.id)
$$;
revoke execute on function internal.keep_channel_led from public;
create or replace function keep_channel_led() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.keep_channel_led(array(select distinct channel_id from gone));
  return null;
end $$;
create or replace trigger keep_channel_led after delete on chat_channel_members referencing old table as gone
  for each statement execute function keep_channel_led();
call once('chat_channels: those that nobody leads', $$select internal.keep_channel_led(array(select id from chat_channels where type = 'private'))$$);

create index if not exists notifications_of_messages on notifications ((details ->> 'message_id')) where details ? 'message_id';
call once_in_pieces('chat_channels: private names', 'chat_messages', $$
  update chat_messages set content = internal.without_private_names(content)
  where id = any ($1) and content ~ '#\[[^\]]+\]\(' and content <> internal.without_private_names(content)
$$);

/* Whether somebody may still read a channel, for what is sent after them. */
create or replace function internal.reads_channel(person uuid, channel uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (
    select from chat_channels c join memberships m on m.workspace_id = c.workspace_id and m.user_id = person and is_live(m)
    where c.id = channel and (c.type = 'public' or exists (select from chat_channel_members o where o.channel_id = c.id and o.user_id = person)))
$$;
grant execute on function internal.reads_channel to service_role;

create table if not exists chat_reactions (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null,
  user_id uuid not null default auth.uid(),
  emoji text not null check (length(emoji) between 1 and 60)
);
call part_table('chat_reactions', 'message_id', 'chat_messages');
call reference('chat_reactions', 'user_id', 'profiles', 'cascade');
create unique index if not exists chat_reactions_once on chat_reactions (message_id, user_id, emoji);
call set_rule('chat_reactions', 'insert', rule_of('chat_reactions', 'select') || ' and user_id = (select auth.uid())');
call set_rule('chat_reactions', 'update', 'false');
call set_rule('chat_reactions', 'delete', is_mine());

/* The message tells how often each sign stands under it, so whoever sees the message counts the same. */
create or replace function count_reactions() returns trigger language plpgsql security definer set search_path = public as $$
declare message uuid := coalesce(new.message_id, old.message_id);
begin
  perform from chat_messages where id = message for update;
  update chat_messages set reaction_counts = (
    select coalesce(jsonb_object_agg(emoji, number order by first), '{}')
    from (select emoji, count(*) as number, min(created_at) as first from chat_reactions where message_id = message group by emoji) r)
  where id = message;
  return null;
end $$;
create or replace trigger count_reactions after insert or delete on chat_reactions for each row execute function count_reactions();

/* How far somebody has read, in each channel. */
create table if not exists chat_read_status (
  id uuid primary key default gen_random_uuid(),
  channel_id uuid not null,
  last_read_at timestamptz,
  last_read_message_id uuid
);
call own_table('chat_read_status');
call reference('chat_read_status', 'channel_id', 'chat_channels', 'cascade');
call no_reference('chat_read_status', 'last_read_message_id');
create unique index if not exists chat_read_status_once on chat_read_status (user_id, channel_id);

/* Files that somebody has opened, the last time each. */
create table if not exists chat_file_views (
  id uuid primary key default gen_random_uuid(),
  file_id text not null,
  message_id uuid,
  viewed_at timestamptz not null default now()
);
call own_table('chat_file_views');
call reference('chat_file_views', 'message_id', 'chat_messages', 'cascade');
create unique index if not exists chat_file_views_once on chat_file_views (user_id, file_id);
