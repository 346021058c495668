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
