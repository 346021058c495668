-- Blocks of a design that somebody saved to use them again.
create table if not exists saved_banners (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  content_json jsonb not null,
  width numeric not null,
  height numeric not null,
  tags text[] not null default '{}',
  thumbnail_url text
);
call workspace_table('saved_banners', 'create');
call shows_files('saved_banners', '{content_json}');
