-- Tags that all posts of a workspace carry, and those that none may. A network may have both lists for itself.
create table if not exists brand_hashtag_sets (
  workspace_id uuid primary key,
  always_tags text[] not null default '{}',
  banned_tags text[] not null default '{}',
  -- By network: {"instagram": {"always_tags": [], "banned_tags": []}}
  platform_rules jsonb not null default '{}'
);
alter table brand_hashtag_sets add column if not exists updated_by uuid;
call workspace_table('brand_hashtag_sets', 'members');
