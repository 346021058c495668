-- Who comes in by the links of a design, and what they may do there; one row a design. Without one only invited people may
-- look, and nobody downloads. `who_can_access` is "invited" or "anyone"; `default_role` "viewer", who also comments, or "reader".
create table if not exists design_access_settings (
  id uuid primary key default gen_random_uuid(),
  who_can_access text,
  default_role text,
  design_id uuid not null,
  discoverable_via_search boolean default false,
  viewers_can_export boolean default false
);
call workspace_table('design_access_settings', 'create');
call part_of_project('design_access_settings');
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('design_access_settings', command,
      format('(%s) and design_id not in (select my_read_projects())', rule_of('design_access_settings', command)));
  end loop;
end $$;
drop index if exists design_access_settings_once;
create unique index if not exists design_access_settings_each on design_access_settings (workspace_id, design_id);

create or replace function upsert_design_access_settings(
  p_design_id uuid, p_who_can_access text, p_default_role text, p_discoverable_via_search boolean, p_viewers_can_export boolean
) returns void language sql as $$
  insert into design_access_settings
    (workspace_id, design_id, who_can_access, default_role, discoverable_via_search, viewers_can_export)
  values (project_workspace(p_design_id), p_design_id, p_who_can_access, p_default_role, p_discoverable_via_search, p_viewers_can_export)
  on conflict (workspace_id, design_id) do update set who_can_access = excluded.who_can_access, default_role = excluded.default_role,
    discoverable_via_search = excluded.discoverable_via_search, viewers_can_export = excluded.viewers_can_export
$$;

/* Whether the caller may take a design away as a file. Who works in its workspace may; all others as its owner decided,
   whose settings they do not see. */
create or replace function may_export_project(project uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select coalesce(project_workspace(project) in (select my_workspaces('create', 'view')), false)
    or exists (select from design_access_settings where design_id = project and viewers_can_export)
$$;
