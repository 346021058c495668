-- Long work that goes on while the person does something else, such as an export. Whatever does it keeps the row current.
create table if not exists background_jobs (
  id uuid primary key default gen_random_uuid(),
  kind text not null,
  title text not null,
  subtitle text,
  status text not null default 'running',
  progress numeric,
  href text,
  file_url text
);
call own_table('background_jobs');
create index if not exists background_jobs_time on background_jobs (user_id, created_at desc);
alter table background_jobs add column if not exists result jsonb;

/* Work that the server gave up after its last try has failed for the person, too. */
create or replace function tell_of_failed_job() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update background_jobs set status = 'failed', progress = null where id = internal.id_in(new.payload ->> 'id') and status = 'running';
  return null;
end $$;
create or replace trigger tell_of_failed_job after update of run_at on internal.jobs for each row
  when (new.run_at = 'infinity' and new.payload ? 'id') execute function tell_of_failed_job();
