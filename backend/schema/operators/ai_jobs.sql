-- What the AI gateway was asked for, with its state. Contents stand only with what waits in a batch, for whoever sent that.
create table if not exists ai_batches (
  id uuid primary key default gen_random_uuid(),
  user_id uuid,
  service_app_name text,
  model text not null,
  status text not null default 'validating',
  max_tokens int not null,
  request_count int not null,
  completed_count int not null default 0,
  failed_count int not null default 0,
  expires_at timestamptz not null,
  finished_at timestamptz
);
call closed_table('ai_batches', required => false);
call no_reference('ai_batches', 'user_id');
create index if not exists ai_batches_time on ai_batches (created_at desc);

create table if not exists ai_jobs (
  id uuid primary key default gen_random_uuid(),
  user_id uuid,
  service_app_name text,
  job_type text not null,
  model text,
  status text not null default 'processing',
  error_message text,
  finished_at timestamptz,
  batch_id uuid,
  -- Its place in the batch, and how the sender calls it.
  position int,
  custom_id text,
  request jsonb,
  result jsonb
);
call closed_table('ai_jobs', required => false);
call no_reference('ai_jobs', 'user_id');
call reference('ai_jobs', 'batch_id', 'ai_batches', 'cascade');
create index if not exists ai_jobs_time on ai_jobs (created_at desc);
create unique index if not exists ai_jobs_place on ai_jobs (batch_id, position) where batch_id is not null;
