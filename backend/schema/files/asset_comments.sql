-- What people say about a file, in Markdown. Those who are mentioned stand in it as "@[Name](id)".
create table if not exists asset_comments (
  id uuid primary key default gen_random_uuid(),
  asset_id uuid not null,
  content text not null check (length(content) between 1 and 20000)
);
call part_table('asset_comments', 'asset_id', 'assets');
call authors_change('asset_comments');
call comments_on('asset_comments', '{file}');
create index if not exists asset_comments_time on asset_comments (asset_id, created_at);
