-- The words that a workspace files things by. Files name them in their own column, in whatever case.
create table if not exists workspace_tags (
  id uuid primary key default gen_random_uuid(),
  name text not null check (length(name) between 1 and 100)
);
call workspace_table('workspace_tags', 'assets');
create unique index if not exists workspace_tags_once on workspace_tags (workspace_id, lower(name));

/* Adds words to files and takes others away, each once and in whatever case it is written. Answers those that changed, as
   they are now. */
create or replace function change_asset_tags(p_workspace_id uuid, p_asset_ids uuid[], p_add text[], p_remove text[])
returns table (id uuid, tags text[]) language sql as $$
  with wanted as (
    select a.id, coalesce((select array_agg(tag order by place) from (
        select distinct on (lower(tag)) tag, place from unnest(coalesce(a.tags, '{}') || p_add) with ordinality as all_tags (tag, place)
        where lower(tag) <> all (array(select lower(gone) from unnest(p_remove) gone)) order by lower(tag), place
      ) kept), '{}') as tags
    -- Of two changes at once the later one reads what the first has written.
    from (select * from assets where workspace_id = p_workspace_id and id = any (p_asset_ids) order by id for update) a
  )
  update assets a set tags = w.tags from wanted w where a.id = w.id and coalesce(a.tags, '{}') <> w.tags returning a.id, a.tags
$$;
