create table if not exists hub_request_types (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  default_priority text,
  sla_response_hours numeric,
  sla_resolution_hours numeric,
  requires_approval boolean default false,
  business_hours_only boolean default false,
  is_active boolean default true
);
call workspace_table('hub_request_types', 'members');
