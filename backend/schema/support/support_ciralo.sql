-- The outside service that fixes errors which tickets report. Its key and the secret of its calls lie with the keys of the
-- workspace's connections.
create table if not exists support_ciralo_settings (
  id uuid primary key default gen_random_uuid(),
  enabled boolean not null default false,
  service_address text,
  ciralo_project_id text,
  ciralo_project_tag text
);
call workspace_table('support_ciralo_settings', 'support');
call read_only('support_ciralo_settings');
create unique index if not exists support_ciralo_settings_once on support_ciralo_settings (workspace_id);

-- How far the service is with a ticket. "released" means that its error is fixed.
create table if not exists support_ciralo_jobs (
  id uuid primary key default gen_random_uuid(),
  ticket_id uuid not null,
  ciralo_status text not null default 'created'
);
alter table support_ciralo_jobs add column if not exists ciralo_status text not null default 'created',
  add column if not exists ciralo_job_id text, add column if not exists message text;
do $$ begin
  if exists (select from pg_attribute where attrelid = 'support_ciralo_jobs'::regclass and attname = 'state' and not attisdropped) then
    update support_ciralo_jobs set ciralo_status = case state when 'queued' then 'created' else state end;
    alter table support_ciralo_jobs drop column state;
  end if;
end $$;
call part_table('support_ciralo_jobs', 'ticket_id', 'hub_support_tickets');
call no_reference('support_ciralo_jobs', 'ciralo_job_id');
call read_only('support_ciralo_jobs');
create unique index if not exists support_ciralo_jobs_once on support_ciralo_jobs (ticket_id);

-- Each step of an automatic fix, also where its ticket is gone.
create table if not exists support_ciralo_audit_log (
  id uuid primary key default gen_random_uuid(),
  ticket_id uuid,
  ticket_number text,
  ticket_subject text,
  ciralo_status text not null,
  message text
);
call workspace_table('support_ciralo_audit_log', 'support');
call reference('support_ciralo_audit_log', 'ticket_id', 'hub_support_tickets');
call read_only('support_ciralo_audit_log');
