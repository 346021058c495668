-- Who may open a page, a document or a folder that is not for everybody: people, groups ("role"), or all members.
create table if not exists acl (
  id uuid primary key default gen_random_uuid(),
  resource_type text not null check (resource_type in ('page', 'folder')),
  resource_id text not null,
  principal_type text not null check (principal_type in ('user', 'role', 'workspace')),
  principal_id uuid not null,
  permission_level text not null default 'view' check (permission_level in ('view', 'edit', 'manage')),
  granted_by uuid
);
call workspace_table('acl', 'knowledge');
call no_reference('acl', 'principal_id', 'granted_by');
create unique index if not exists acl_once on acl (resource_id, resource_type, principal_id);
create index if not exists acl_principal on acl (principal_id);
-- Only the procedures of documents change it.
call read_only('acl');

/* What was shared with the signed-in person at this level or a higher one: with themselves, a group of theirs, or all. */
create or replace function my_grants(kind text, level text default 'view') returns setof text
language sql stable security definer set search_path = public rows 20 as $$
  select resource_id from acl
  where principal_id = any (array(select auth.uid() union all select my_groups() union all select my_workspaces()))
    and resource_type = kind and workspace_id in (select my_workspaces('knowledge'))
    and array_position(array['view', 'edit', 'manage'], permission_level) >= array_position(array['view', 'edit', 'manage'], level)
$$;

/* Where that gives them more than their role does: only what names them or a group of theirs. What is open to all stays as
   the roles have it. */
create or replace function my_named_grants(kind text, level text) returns setof text
language sql stable security definer set search_path = public rows 20 as $$
  select g.id from my_grants(kind, level) g (id) where exists (
    select from acl where resource_type = kind and resource_id = g.id and principal_type <> 'workspace'
      and principal_id = any (array(select auth.uid() union all select my_groups()))
      and array_position(array['view', 'edit', 'manage'], permission_level) >= array_position(array['view', 'edit', 'manage'], level))
  -- What a folder of the wiki gives holds for the pages in it.
  union select p.id::text from pages p where kind = 'page' and p.folder_id in (
    select internal.folders_in(variadic array(select f::uuid from my_named_grants('folder', level) f)))
$$;
