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
call kept('leave_requests', '{approved_by}', decided_by => 'hr', also_new => true);
call reference('leave_requests', 'user_id', 'profiles');

/* When people are away between two days, for colleagues who plan with them. Why, and what is only asked for, stays between
   each of them and HR. */
create or replace function absences_of(p_workspace_id uuid, p_user_ids uuid[], p_from date, p_to date)
returns table (user_id uuid, start_date date, end_date date, status text)
language sql stable security definer set search_path = public as $$
  select user_id, start_date, end_date, status from leave_requests
  where workspace_id = p_workspace_id and (is_backend() or workspace_id in (select my_workspaces())) and user_id = any (p_user_ids)
    and start_date <= p_to and end_date >= p_from and (status = 'approved'
      or status = 'pending' and (user_id = auth.uid() or workspace_id in (select my_workspaces('hr', 'view'))))
  order by start_date
$$;
