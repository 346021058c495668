-- The quarters to which goals belong.
create table if not exists hub_okr_cycles (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  starts_on date not null
);
call workspace_table('hub_okr_cycles', 'projects');
-- They make themselves.
revoke insert, update, delete on hub_okr_cycles from authenticated;
create unique index if not exists hub_okr_cycles_once on hub_okr_cycles (workspace_id, starts_on);

/* The quarters of a workspace, the latest first, with this one and the next. */
create or replace function get_okr_cycles(p_workspace_id uuid) returns table (id uuid, name text, is_current boolean)
language plpgsql security definer set search_path = public as $$
#variable_conflict use_column
declare this_one date := date_trunc('quarter', my_today());
begin
  if p_workspace_id not in (select my_workspaces('projects', 'view')) then return; end if;
  insert into hub_okr_cycles (workspace_id, name, starts_on)
  select p_workspace_id, to_char(day, '"Q"Q YYYY'), day from unnest(array[this_one, (this_one + interval '3 months')::date]) day
  on conflict do nothing;
  return query select c.id, c.name, c.starts_on = this_one from hub_okr_cycles c
  where c.workspace_id = p_workspace_id order by c.starts_on desc;
end $$;

-- What a workspace wants to reach. `health` is on_track, at_risk or off_track; `status` is active, completed or cancelled.
create table if not exists hub_objectives (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  health text not null default 'on_track',
  status text not null default 'active',
  cycle_id uuid not null
);
call workspace_table('hub_objectives', 'projects');
call reference('hub_objectives', 'cycle_id', 'hub_okr_cycles', 'cascade');
call fills_page('hub_objectives', '/essentials/flow/okrs');

-- How one knows that it is reached.
create table if not exists hub_key_results (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  health text default 'on_track',
  objective_id uuid not null
);
call part_table('hub_key_results', 'objective_id', 'hub_objectives');

-- Which projects serve it. Of a private project only its people know, and one in the trash serves nothing until it is back.
create table if not exists hub_okr_project_links (
  id uuid primary key default gen_random_uuid(),
  key_result_id uuid not null,
  project_id uuid not null
);
call part_table('hub_okr_project_links', 'key_result_id', 'hub_key_results');
call reference('hub_okr_project_links', 'project_id', 'projects', 'cascade');
call allow_only('hub_okr_project_links', 'project_id in (select id from projects where deleted_at is null)');
create unique index if not exists hub_okr_project_links_once on hub_okr_project_links (key_result_id, project_id);

/* Writes a goal down with how one will know, all or nothing. Asked twice, it is there once. */
create or replace function create_objective(p_id uuid, p_workspace_id uuid, p_cycle_id uuid, p_title text, p_key_results text[]) returns void
language plpgsql as $$
begin
  insert into hub_objectives (id, workspace_id, cycle_id, title) values (p_id, p_workspace_id, p_cycle_id, p_title) on conflict (id) do nothing;
  if not found then return; end if;
  insert into hub_key_results (objective_id, workspace_id, title, created_at)
  select p_id, p_workspace_id, title, now() + place * interval '1 millisecond'
  from unnest(p_key_results) with ordinality results (title, place) where btrim(title) <> '';
end $$;
