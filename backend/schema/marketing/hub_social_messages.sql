create table if not exists hub_social_messages (
  id uuid primary key default gen_random_uuid(),
  platform text,
  direction text,
  sender_id text,
  recipient_id text,
  message_text text,
  status text,
  author_kind text,
  author_user_id uuid,
  kb_source_id uuid,
  ai_handled boolean default false,
  sent_at timestamptz,
  media_urls text[]
);
call workspace_table('hub_social_messages', 'support');
call no_reference('hub_social_messages', 'author_user_id', 'kb_source_id');
-- The name that the service gave to a message: sent again, it is still the same one.
alter table hub_social_messages add column if not exists external_id text;
call no_reference('hub_social_messages', 'external_id');
create unique index if not exists hub_social_messages_once on hub_social_messages (workspace_id, platform, external_id);
