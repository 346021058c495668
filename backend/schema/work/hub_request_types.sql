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

-- What a type wants to know of each request.
create table if not exists hub_request_type_fields (
  id uuid primary key default gen_random_uuid(),
  request_type_id uuid not null,
  field_name text not null,
  field_label text not null,
  field_type text not null default 'text',
  options_json jsonb,
  is_required boolean not null default false,
  display_order int not null default 0
);
call part_table('hub_request_type_fields', 'request_type_id', 'hub_request_types');

/* Writes a type with all of its fields, in their order. */
create or replace function save_request_type(p_type jsonb, p_fields jsonb) returns void language plpgsql as $$
declare t hub_request_types := jsonb_populate_record(null::hub_request_types, p_type);
begin
  insert into hub_request_types (id, workspace_id, name, description, default_priority, sla_response_hours, sla_resolution_hours,
    requires_approval, business_hours_only, is_active)
  values (t.id, t.workspace_id, t.name, t.description, t.default_priority, t.sla_response_hours, t.sla_resolution_hours,
    t.requires_approval, t.business_hours_only, t.is_active)
  on conflict (id) do update set name = excluded.name, description = excluded.description, default_priority = excluded.default_priority,
    sla_response_hours = excluded.sla_response_hours, sla_resolution_hours = excluded.sla_resolution_hours,
    requires_approval = excluded.requires_approval, business_hours_only = excluded.business_hours_only, is_active = excluded.is_active;
  delete from hub_request_type_fields where request_type_id = t.id;
  insert into hub_request_type_fields (request_type_id, workspace_id, field_name, field_label, field_type, options_json, is_required, display_order)
  select t.id, t.workspace_id, f.field_name, f.field_label, f.field_type, f.options_json, coalesce(f.is_required, false), place - 1
  from rows from (jsonb_to_recordset(p_fields) as (field_name text, field_label text, field_type text, options_json jsonb, is_required boolean))
    with ordinality as f (field_name, field_label, field_type, options_json, is_required, place);
end $$;
