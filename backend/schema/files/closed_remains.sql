-- Files, folders and collections that are gone, of which only some groups knew: the log still names them, and tells nobody else.
create table if not exists internal.closed_remains (
  id uuid primary key,
  workspace_id uuid not null references workspaces on delete cascade,
  /* Who brought it. */
  person uuid,
  /* A list of groups for it and for each folder around it that was kept to some. One has to belong to each of them. */
  levels jsonb not null
);
create index if not exists closed_remains_workspace on internal.closed_remains (workspace_id);

create or replace function internal.keep_closed(gone uuid, workspace uuid, person uuid, levels jsonb) returns void
language sql security definer set search_path = public as $$
  -- Where the whole workspace goes, nothing is left to be told.
  insert into internal.closed_remains select gone, w.id, person, levels from workspaces w where w.id = workspace and levels <> '[]'
  on conflict (id) do update set levels = excluded.levels
$$;
revoke execute on function internal.keep_closed from public, anon, authenticated;

-- Whatever else somebody has written there keeps nothing from being deleted.
create or replace function internal.groups_in(restrictions jsonb) returns jsonb language sql immutable as $$
  select case when jsonb_typeof(restrictions -> 'visible_to_groups') = 'array' and restrictions -> 'visible_to_groups' <> '[]'
    then jsonb_build_array(restrictions -> 'visible_to_groups') else '[]' end
$$;

create or replace function internal.remember_closed_file() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.keep_closed(old.id, old.workspace_id, old.user_id, internal.groups_in(old.restrictions));
  return old;
end $$;
create or replace trigger remember_closed before delete on assets for each row
  when (old.restrictions -> 'visible_to_groups' <> '[]') execute function internal.remember_closed_file();

create or replace function internal.remember_closed_folder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  -- The folders around it may have gone a moment before.
  perform internal.keep_closed(old.id, old.workspace_id, old.user_id, (
    with recursive around (id, parent_id, levels) as (
      select old.id, old.parent_id, internal.groups_in(old.restrictions)
      union select f.id, f.parent_id, internal.groups_in(f.restrictions) from folders f join around a on f.id = a.parent_id
    )
    select coalesce(jsonb_agg(level), '[]') from (
      select levels from around union all select r.levels from internal.closed_remains r where r.id in (select parent_id from around)
    ) found cross join jsonb_array_elements(found.levels) level));
  return old;
end $$;
create or replace trigger remember_closed before delete on folders for each row execute function internal.remember_closed_folder();

create or replace function internal.remember_closed_collection() returns trigger
language plpgsql security definer set search_path = public as $$
begin
  perform internal.keep_closed(old.id, old.workspace_id, old.created_by, (
    select case when count(*) > 0 then jsonb_build_array(jsonb_agg(group_id)) else '[]' end
    from collection_visibility_groups where collection_id = old.id));
  return old;
end $$;
create or replace trigger remember_closed before delete on collections for each row
  execute function internal.remember_closed_collection();

/* What was closed to the caller while it was there. */
create or replace function my_closed_remains() returns setof text language sql stable security definer set search_path = public as $$
  select r.id::text from internal.closed_remains r
  where r.workspace_id in (select my_workspaces()) and r.workspace_id not in (select my_workspaces('members', 'contribute'))
    and r.person is distinct from auth.uid()
    and exists (select from jsonb_array_elements(r.levels) l where not l ?| array(select id::text from my_groups() id))
$$;
