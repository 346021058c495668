-- Workspaces that are to move to another region. They wait for the next maintenance window.
create table if not exists migration_jobs (
  id uuid primary key default gen_random_uuid(),
  target_region text not null,
  status text not null default 'pending',
  requested_by uuid
);
call operators_table('migration_jobs', 'workspaces', log => 'move');
call reference('migration_jobs', 'requested_by', 'profiles', 'set null');
create unique index if not exists migration_jobs_waiting on migration_jobs (workspace_id) where status = 'pending';
create or replace trigger stamp_actor before insert on migration_jobs for each row execute function stamp_actor('requested_by');
