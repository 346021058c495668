create table if not exists hub_work_requests (
  id uuid primary key default gen_random_uuid(),
  request_number text,
  title text not null,
  description text,
  status text,
  approval_status text,
  priority text,
  impact text,
  request_source text,
  request_type_id uuid,
  requested_by uuid,
  assigned_to uuid,
  assigned_reviewer_id uuid,
  manager_id uuid,
  project_id uuid,
  contact_id uuid,
  requires_asset_review boolean default false,
  ai_generated boolean default false,
  requested_at timestamptz,
  due_at timestamptz,
  accepted_at timestamptz,
  sla_response_due_at timestamptz,
  sla_deadline timestamptz,
  ai_metadata jsonb
);
call workspace_table('hub_work_requests', 'everyone');
call authors_change('hub_work_requests', 'projects', host => 'assigned_to');
call reference('hub_work_requests', 'request_type_id', 'hub_request_types');
call reference('hub_work_requests', 'project_id', 'projects');
call reference('hub_work_requests', 'contact_id', 'hub_contacts');
call no_reference('hub_work_requests', 'assigned_reviewer_id', 'manager_id');
