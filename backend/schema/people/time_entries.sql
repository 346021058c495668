create table if not exists time_entries (
  id uuid primary key default gen_random_uuid(),
  description text,
  source text,
  admin_review_status text,
  admin_review_note text,
  user_id uuid,
  project_id uuid,
  task_id uuid,
  meeting_id uuid,
  hourly_rate numeric(18,4),
  ai_review_score numeric,
  duration_seconds int,
  is_billable boolean default false,
  ai_review_sufficient boolean default false,
  start_time timestamptz not null,
  end_time timestamptz,
  tags text[],
  activity_log jsonb,
  internal_flags jsonb
);
call workspace_table('time_entries', 'hr');
call allow_also('time_entries', 'select', is_mine());
call allow_also('time_entries', 'insert', is_mine());
call allow_also('time_entries', 'update', is_mine());
call allow_also('time_entries', 'delete', is_mine());
call kept('time_entries', '{admin_review_status,admin_review_note,ai_review_score,ai_review_sufficient}', decided_by => 'hr', also_new => true);
call reference('time_entries', 'user_id', 'profiles');
call reference('time_entries', 'project_id', 'projects');
call reference('time_entries', 'task_id', 'hub_tasks');
call reference('time_entries', 'meeting_id', 'meetings');
