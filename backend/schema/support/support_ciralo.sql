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
-- What customers read once their error is fixed, in the words of the company; without it the usual text in their language.
alter table support_ciralo_settings add column if not exists notice text check (length(notice) <= 5000);

create or replace function set_fix_notice(p_workspace_id uuid, p_notice text) returns void
language plpgsql security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces('support', 'manage')) then
    raise exception 'You may not do this here' using errcode = '42501';
  end if;
  insert into support_ciralo_settings (workspace_id, created_by, notice) values (p_workspace_id, auth.uid(), nullif(btrim(p_notice), ''))
  on conflict (workspace_id) do update set notice = excluded.notice;
end $$;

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
