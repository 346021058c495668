create table if not exists folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  user_id uuid,
  parent_id uuid,
  is_restricted boolean default false,
  is_personal boolean default false,
  deleted_at timestamptz,
  restrictions jsonb
);
call workspace_table('folders', 'assets');
call reference('folders', 'user_id', 'profiles');
call reference('folders', 'parent_id', 'folders', 'cascade');
call recorded('folders', 'folder', log => '');
call tells('folders', 'folder', 'deleted', '{name,parent_id,color}', workflow => 'folder_deleted');
call tells('folders', 'folder', 'created', '{parent_id}', 'new.is_personal is not true', log => 'assets');
call tells('folders', 'folder', 'renamed', '{parent_id}', 'new.name <> old.name and new.is_personal is not true', log => 'assets');
call tells('folders', 'folder', 'moved', '{parent_id}', 'new.parent_id is distinct from old.parent_id and new.is_personal is not true', log => 'assets');
call tells('folders', 'folder', 'limited', '{parent_id}', 'new.restrictions is distinct from old.restrictions and new.is_personal is not true',
  log => 'assets');
call tells('folders', 'folder', 'trashed', '{parent_id}', 'new.deleted_at is not null and old.deleted_at is null and new.is_personal is not true',
  log => 'assets');
call tells('folders', 'folder', 'restored', '{parent_id}', 'new.deleted_at is null and old.deleted_at is not null and new.is_personal is not true',
  log => 'assets');
call tells('folders', 'folder', 'deleted', '{parent_id}', 'old.is_personal is not true', log => 'assets');
call binned('folders', 'folder', facts => $$jsonb_build_object('color', folders.color)$$, restore => 'restore_folder');
call second_name('hub_folders', 'folders');
call channel('accessible-folders-realtime-<id>', 'channel_id() in (select my_workspaces())', 'false');
create unique index if not exists folders_personal on folders (workspace_id, user_id)
  where is_personal and parent_id is null and deleted_at is null;

create index if not exists folders_own on folders (workspace_id) where is_personal and parent_id is null;
create index if not exists folders_limited on folders (workspace_id) where restrictions -> 'visible_to_groups' <> '[]';

/* Colleagues' own folders, and those for groups in which the person is not, with all that lies below them. Whoever made a
   folder for a group sees it too, and so do administrators, who also open what somebody had to themselves who has left. */
create or replace function my_hidden_folders() returns setof uuid
language sql stable security definer set search_path = public rows 100 as $$
  with recursive hidden as (
    select id from folders
    where is_personal and parent_id is null and user_id is distinct from auth.uid() and workspace_id in (select my_workspaces())
      and (workspace_id not in (select my_workspaces('members', 'contribute')) or (workspace_id, user_id) in (select * from my_present_members()))
    union select id from folders
    where restrictions -> 'visible_to_groups' <> '[]' and user_id is distinct from auth.uid()
      and not restrictions -> 'visible_to_groups' ?| array(select id::text from my_groups() id)
      and workspace_id in (select my_workspaces()) and workspace_id not in (select my_workspaces('members', 'contribute'))
    union select f.id from folders f join hidden h on f.parent_id = h.id
  )
  select id from hidden
$$;
call allow_only('folders', 'id not in (select my_hidden_folders())');

/* Folders that are limited to groups, with all that lies below them, and what the caller may do there. What they made themselves is theirs,
   and administrators do everything. */
create or replace function my_limited_folders() returns table (id uuid, level int)
language sql stable security definer set search_path = public rows 50 as $$
  with recursive limited as (
    select f.id, case when f.user_id = auth.uid() or f.workspace_id in (select my_workspaces('members', 'contribute')) then 3
      else internal.level_in_groups(f.restrictions -> 'visible_to_groups') end as level
    from folders f where f.restrictions -> 'visible_to_groups' <> '[]' and f.workspace_id in (select my_workspaces('assets'))
    union select f.id, case when f.user_id = auth.uid() then 3 else l.level end from folders f join limited l on f.parent_id = l.id
  )
  select id, min(level) from limited group by id
$$;
/* Those where they may do less than this, and those where they may do this much. */
create or replace function my_folders_below(wanted int) returns setof uuid language sql stable rows 20 as $$
  select id from my_limited_folders() where level < wanted
$$;
create or replace function my_folders_from(wanted int) returns setof uuid language sql stable rows 20 as $$
  select id from my_limited_folders() where level >= wanted
$$;
-- A role in a group gives this also to those who only look at all else.
call allow_also('folders', 'insert', 'parent_id in (select my_folders_from(2))');
call allow_also('folders', 'update', 'id in (select my_folders_from(2))');
call allow_also('folders', 'delete', 'id in (select my_folders_from(3))');
call limited_by_groups('folders', 'parent_id is null or parent_id not in (select my_folders_below(2))', 'id not in (select my_folders_below(2))',
  'id not in (select my_folders_below(3))');

-- Files come with pictures, which lie below the workspace.
drop policy if exists store_group_pictures on storage.objects;
create policy store_group_pictures on storage.objects for insert to authenticated with check (bucket_id = 'assets'
  and split_part(name, '/', 2) = 'assets' and split_part(name, '/', 1) in (select workspace_id::text from folders where id in (select my_folders_from(2))));

/* What moves a folder, puts it away or says for whom it is, is for admins of its groups. */
create or replace function keep_to_group_admins() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if old.id in (select my_folders_below(3)) or new.parent_id is distinct from old.parent_id and new.parent_id in (select my_folders_below(2)) then
    raise exception 'Only admins of its groups can do this' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger keep_to_group_admins before update of parent_id, deleted_at, restrictions on folders for each row
  when (is_from_page() and (old.parent_id, old.deleted_at, old.restrictions) is distinct from (new.parent_id, new.deleted_at, new.restrictions))
  execute function keep_to_group_admins();

/* Whoever has something open that lies in a folder leaves it with the right to that folder. */
create or replace function tell_of_closed_folder() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform pg_notify('changed_rights', p.id::text) from studio_projects p where p.folder_id in (select folders_below(new.id));
  return null;
end $$;
create or replace trigger tell_of_changed_right after update of restrictions, parent_id on folders for each row
  when ((new.restrictions, new.parent_id) is distinct from (old.restrictions, old.parent_id)) execute function tell_of_closed_folder();

/* Whether what lies there is more than one person's own. A folder that is gone says nothing any more. */
create or replace function internal.is_open_place(folder uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select folder is null or exists (select from folders where id = folder and is_personal is not true)
$$;
grant execute on function internal.is_open_place to authenticated;

/* Whether a folder is among somebody's own. */
create or replace function internal.is_personal_place(folder uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from folders where id = folder and is_personal)
$$;

/* Whether the groups that a folder or file is for let somebody in; all do without any, and administrators always come in. */
create or replace function internal.is_for(person uuid, workspace uuid, restrictions jsonb) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce(restrictions -> 'visible_to_groups', '[]') = '[]'
    or restrictions -> 'visible_to_groups' ?| array(select group_id::text from user_group_members where user_id = person)
    or exists (select from memberships where workspace_id = workspace and user_id = person and role in ('owner', 'admin'))
$$;

/* The same question about somebody else, for what the backend tells them. */
create or replace function internal.opens_folder(person uuid, folder uuid) returns boolean
language sql stable security definer set search_path = public as $$
  with recursive above as (
    select * from folders where id = folder union select f.* from folders f join above a on a.parent_id = f.id
  )
  select not exists (
    select from above f where f.user_id is distinct from person and (f.is_personal and f.parent_id is null
        and not internal.takes_over(person, f.workspace_id, f.user_id)
      or not internal.is_for(person, f.workspace_id, f.restrictions)))
$$;

/* The folders of a workspace that the person may open, with what they may do there. Who asks is known from the session. */
create or replace function get_accessible_folders(p_workspace_id uuid, p_user_id uuid default null)
returns table (folder_id uuid, folder_name text, parent_id uuid, is_restricted boolean, permission_level text)
language sql stable as $$
  select f.id, f.name, f.parent_id, coalesce(f.restrictions -> 'visible_to_groups' <> '[]', false), mine.level
  from folders f cross join (
    select coalesce((select level from unnest(array['admin', 'manage', 'contribute', 'view']) with ordinality l (level, place)
      where p_workspace_id in (select my_workspaces('assets', l.level)) order by place limit 1), 'none') as level
  ) mine
  where f.workspace_id = p_workspace_id and f.deleted_at is null order by f.name collate natural_order, f.id
$$;

/* Takes a folder out of the bin, with those above it. */
create or replace function restore_folder(p_id uuid) returns void language plpgsql as $$
begin
  with recursive above as (
    select id, parent_id from folders where id = p_id union select f.id, f.parent_id from folders f join above a on f.id = a.parent_id
  )
  update folders set deleted_at = null where id in (select id from above) and deleted_at is not null;
  if exists (select from folders where id = p_id and deleted_at is not null) then
    raise exception 'You may not change this' using errcode = '42501';
  end if;
end $$;

/* A folder with all that lies below it. */
create or replace function folders_below(top uuid) returns setof uuid language sql stable rows 20 as $$
  with recursive below as (
    select top as id union select f.id from folders f join below b on f.parent_id = b.id where f.deleted_at is null
  )
  select id from below
$$;

/* Folders in the bin, with all that lies below them. */
create or replace function binned_folders(workspace uuid) returns setof uuid language sql stable rows 20 as $$
  with recursive gone as (
    select id from folders where workspace_id = workspace and deleted_at is not null
    union select f.id from folders f join gone g on f.parent_id = g.id
  )
  select id from gone
$$;

/* Those of all workspaces of the caller. */
create or replace function my_binned_folders() returns setof uuid language sql stable rows 20 as $$
  select f from my_workspaces() place cross join lateral binned_folders(place) f
$$;

/* A folder is personal where the one above it is, and begins with the groups of that one. */
create or replace function follow_upper_folder() returns trigger language plpgsql security definer set search_path = public as $$
declare upper_one folders := (select f from folders f where id = new.parent_id);
begin
  if tg_op = 'UPDATE' then
    if old.parent_id is null and old.is_personal and new.parent_id is not null then
      raise exception 'A personal folder stays at the top' using errcode = '23514';
    end if;
    if new.parent_id in (select folders_below(new.id)) then
      raise exception 'A folder cannot be inside itself' using errcode = '23514';
    end if;
    if upper_one.is_personal and not old.is_personal and not is_backend()
      and exists (select from assets where folder_id in (select folders_below(new.id)) and user_id <> auth.uid()) then
      raise exception 'Only your own files can become personal: others would no longer see theirs' using errcode = '42501';
    end if;
    if not is_backend() then new.user_id := old.user_id; end if;
    new.is_personal := old.is_personal and old.parent_id is null;
  elsif upper_one.id is null then
    -- Nobody makes a folder that only somebody else would see.
    if new.is_personal and not is_backend() then new.user_id := auth.uid(); end if;
    return new;
  elsif new.restrictions is null and jsonb_array_length(coalesce(upper_one.restrictions -> 'visible_to_groups', '[]')) > 0 then
    new.restrictions := upper_one.restrictions;
    new.is_restricted := true;
  end if;
  if upper_one.id is not null then new.is_personal := upper_one.is_personal; end if;
  return new;
end $$;
create or replace trigger follow_upper_folder before insert or update of parent_id, is_personal, user_id on folders
  for each row execute function follow_upper_folder();

create or replace function lead_lower_folders() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update folders set is_personal = new.is_personal where parent_id = new.id;
  return null;
end $$;
create or replace trigger lead_lower_folders after update on folders for each row
  when (old.is_personal is distinct from new.is_personal) execute function lead_lower_folders();

/* The folder of the signed-in person's own files, made when it is missing. Null for somebody else's. */
create or replace function ensure_personal_folder(p_workspace_id uuid, p_user_id uuid) returns uuid
language plpgsql security definer set search_path = public as $$
begin
  if not is_backend() and
    (p_user_id is distinct from auth.uid() or p_workspace_id not in (select my_workspaces('assets', 'contribute'))) then
    return null;
  end if;
  return internal.personal_folder(p_workspace_id, p_user_id);
end $$;

create or replace function internal.personal_folder(workspace uuid, person uuid) returns uuid
language plpgsql security definer set search_path = public as $$
declare folder uuid;
begin
  if person is null then return null; end if;
  insert into folders (workspace_id, user_id, created_by, name, is_personal)
  values (workspace, person, person, 'Personal', true) on conflict do nothing;
  select id into folder from folders
  where workspace_id = workspace and user_id = person and is_personal and parent_id is null and deleted_at is null;
  return folder;
end $$;
revoke execute on function internal.personal_folder from public, anon, authenticated;
