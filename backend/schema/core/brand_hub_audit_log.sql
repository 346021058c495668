-- Who changed brand content or sharing.
create table if not exists brand_hub_audit_log (
  id uuid primary key default gen_random_uuid(),
  entity_type text,
  entity_id text,
  action text not null,
  actor_id uuid,
  details jsonb
);
call log_table('brand_hub_audit_log', 'actor_id');
