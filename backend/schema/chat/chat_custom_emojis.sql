-- Signs that a workspace has made for itself, each by the name that is typed between colons, some of them in packs.
create table if not exists chat_emoji_packs (
  id uuid primary key default gen_random_uuid(),
  name text not null
);
call workspace_table('chat_emoji_packs', 'everyone');
call authors_change('chat_emoji_packs');

create table if not exists chat_custom_emojis (
  id uuid primary key default gen_random_uuid(),
  name text not null check (name ~ '^[a-z0-9_+-]{2,40}$'),
  -- In the bucket `home-assets`.
  storage_key text not null,
  pack_id uuid
);
call workspace_table('chat_custom_emojis', 'everyone');
call authors_change('chat_custom_emojis');
call reference('chat_custom_emojis', 'pack_id', 'chat_emoji_packs', 'cascade');
create unique index if not exists chat_custom_emojis_name on chat_custom_emojis (workspace_id, name);
