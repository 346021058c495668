-- Files of any folders, put together for somebody: "private" for oneself, "shared" for groups or, without any, for everyone.
-- "workspace" and "public" mean everyone, too.
create table if not exists collections (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text,
  description text,
  visibility text not null default 'private' check (visibility in ('private', 'shared', 'workspace', 'public')),
  is_featured boolean not null default false,
  is_public boolean not null default false
);
call workspace_table('collections', 'assets');
call fills_page('collections', '/brand/dam/files/collections');

/* Collections that are for others. What somebody had to themselves who has left, administrators look after. */
create or replace function my_hidden_collections() returns setof uuid
language sql stable security definer set search_path = public rows 20 as $$
  select id from collections c
  where workspace_id in (select my_workspaces()) and created_by is distinct from auth.uid() and (visibility = 'private'
      and (workspace_id not in (select my_workspaces('members', 'contribute')) or (workspace_id, created_by) in (select * from my_present_members()))
    or workspace_id not in (select my_workspaces('members', 'contribute'))
      and exists (select from collection_visibility_groups g where g.collection_id = c.id)
      and not exists (select from collection_visibility_groups g where g.collection_id = c.id and g.group_id in (select my_groups())))
$$;
call allow_only('collections', 'id not in (select my_hidden_collections())');
call authors_change('collections');
call tells('collections', 'collection', 'created', condition => $$new.visibility <> 'private'$$, log => 'assets');
call tells('collections', 'collection', 'updated', condition => $$new.visibility <> 'private'
  and (new.name, new.description, new.visibility) is distinct from (old.name, old.description, old.visibility)$$, log => 'assets');
call tells('collections', 'collection', 'deleted', condition => $$old.visibility <> 'private'$$, log => 'assets');

create table if not exists collection_visibility_groups (
  id uuid primary key default gen_random_uuid(),
  collection_id uuid not null,
  group_id uuid not null
);
call part_table('collection_visibility_groups', 'collection_id', 'collections');
-- A group that is deleted stays named, as in folders: without any, the collection would be open to all.
call no_reference('collection_visibility_groups', 'group_id');
create unique index if not exists collection_visibility_groups_once on collection_visibility_groups (collection_id, group_id);

create table if not exists collection_items (
  id uuid primary key default gen_random_uuid(),
  collection_id uuid not null,
  asset_id uuid not null
);
call part_table('collection_items', 'collection_id', 'collections');
call reference('collection_items', 'asset_id', 'assets', 'cascade');
create unique index if not exists collection_items_once on collection_items (collection_id, asset_id);
-- Whoever counts them counts what they find there: nothing that is closed to them, nor what lies in the trash until it is back.
call set_rule('collection_items', 'select', rule_of('collection_items', 'select') || $$ and exists (select from assets a
  where a.id = asset_id and a.state <> 'deleted' and (a.folder_id in (select my_binned_folders())) is not true)$$);

/* Whoever made a collection says who it is for, and administrators; anybody else could open it to all. */
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('collection_visibility_groups', command, format('collection_id in (select id from collections where created_by = (select auth.uid()) or %s)',
      rows_of('members', 'contribute')));
  end loop;
end $$;

create or replace function keep_personal_files_out() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from assets a join folders f on f.id = a.folder_id where a.id = new.asset_id and f.is_personal) then
    raise exception 'Personal files cannot be added to workspace collections' using errcode = '23514';
  end if;
  return new;
end $$;
create or replace trigger keep_personal_files_out before insert on collection_items for each row execute function keep_personal_files_out();

/* The files of a collection that the caller may see, the last ones added first. */
create or replace function get_collection_assets(p_collection_id uuid, p_limit int default 100, p_offset int default 0)
returns setof assets language sql stable as $$
  select a.* from collection_items i join assets a on a.id = i.asset_id
  where i.collection_id = p_collection_id and a.state <> 'deleted'
    and (a.folder_id is null or a.folder_id not in (select binned_folders(a.workspace_id)))
  order by i.created_at desc, a.id limit p_limit offset p_offset
$$;
