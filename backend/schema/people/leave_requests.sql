create table if not exists leave_requests (
  id uuid primary key default gen_random_uuid(),
  leave_type text not null,
  half_day_period text,
  reason text,
  medical_cert_url text,
  status text not null default 'pending',
  user_id uuid,
  approved_by uuid,
  half_day boolean default false,
  medical_cert_required boolean default false,
  start_date date not null,
  end_date date not null,
  off_start_time time,
  off_end_time time,
  medical_cert_uploaded_at timestamptz
);
call workspace_table('leave_requests', 'hr');
call allow_also('leave_requests', 'select', is_mine());
call allow_also('leave_requests', 'insert', is_mine() || $$ and status = 'pending'$$);
call reference('leave_requests', 'user_id', 'profiles');
