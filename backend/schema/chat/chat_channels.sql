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
  select channel_id from chat_channel_members where user_id = auth.uid()
$$;

call allow_only('chat_channels', $$type = 'public' or created_by = (select auth.uid()) or id in (select my_conversations())$$);
call searchable('chat_channels', 'channel', 'name', 'topic', $$type <> 'direct' and is_archived is not true$$);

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
call part_table('chat_messages', 'channel_id', 'chat_channels');

/* Channels that the signed-in person may read: asked once for any number of messages. */
create or replace function my_channels() returns setof uuid
language sql stable security definer set search_path = public rows 50 as $$
  select id from chat_channels
  where workspace_id in (select my_workspaces())
    and (type = 'public' or created_by = auth.uid() or id in (select my_conversations()))
$$;

call set_rule('chat_messages', 'select', 'channel_id in (select my_channels())');
call set_rule('chat_messages', 'insert', 'channel_id in (select my_channels()) and user_id = (select auth.uid())');
call set_rule('chat_messages', 'update', is_mine());
call set_rule('chat_messages', 'delete', is_mine());
call reference('chat_messages', 'user_id', 'profiles');
call reference('chat_messages', 'parent_id', 'chat_messages', 'cascade');
call channel('global-chat-notif', 'true', 'false');
call channel('chat-acks:<id>', 'channel_id() in (select id from chat_channels)');
call channel('ephemeral:<id>', 'channel_id() in (select id from chat_channels)');
create index if not exists chat_messages_time on chat_messages (channel_id, created_at desc);
call counted('chat_channels', 'member_count', 'chat_channel_members', 'channel_id');
call counted('chat_messages', 'reply_count', 'chat_messages', 'parent_id');

create or replace function note_message() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update chat_channels set last_message_at = greatest(last_message_at, new.created_at) where id = new.channel_id;
  return null;
end $$;
create or replace trigger note_message after insert on chat_messages for each row execute function note_message();
