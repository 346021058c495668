-- Workspaces that came over and are kept in step with the old platform for a while: what, how often, and who wins a conflict.
create table if not exists migration_sync_schedules (
  id uuid primary key default gen_random_uuid(),
  region text not null,
  workspace_name text,
  legacy_workspace_id text,
  enabled boolean not null default false,
  interval_hours int not null default 24 check (interval_hours between 1 and 720),
  phases text[] not null default '{}',
  conflict_policy text not null default 'here_wins' check (conflict_policy in ('here_wins', 'source_wins', 'newest_wins')),
  updated_by uuid,
  next_run_at timestamptz,
  last_run_at timestamptz,
  last_error text
);
call operators_table('migration_sync_schedules', 'workspaces');
call reference('migration_sync_schedules', 'updated_by', 'profiles');
create unique index if not exists migration_sync_schedules_once on migration_sync_schedules (workspace_id);
create index if not exists migration_sync_schedules_due on migration_sync_schedules (next_run_at) where enabled;

/* The workspaces that came over, for which there may be a schedule, and whose they were: many have the same name. Those that came last, or
   that fit the search, eight at a time. */
drop function if exists migrated_workspaces();
create or replace function migrated_workspaces(p_search text default '')
returns table (workspace_id uuid, name text, legacy_workspace_id text, legacy_email text)
language plpgsql stable security definer set search_path = public as $$
declare words text := '%' || literal_pattern(btrim(p_search)) || '%';
begin
  perform require_operator('workspaces.view');
  return query select w.id, w.name, r.legacy_workspace_id, r.legacy_email
  from workspace_migration_requests r join workspaces w on w.id = r.workspace_id
  where r.status = 'completed' and r.legacy_workspace_id is not null and w.deleted_at is null
    and (words = '%%' or w.name ilike words or r.legacy_email ilike words)
  order by r.completed_at desc nulls last limit 8;
end $$;
