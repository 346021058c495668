-- Use, for figures only.
create table if not exists analytics_events (
  id uuid primary key default gen_random_uuid(),
  actor_role text,
  module text,
  entity_type text,
  entity_id text,
  action text not null,
  source text,
  actor_user_id uuid,
  omnar_tenant_id uuid,
  metadata jsonb
);
call log_table('analytics_events', 'actor_user_id');
call no_reference('analytics_events', 'omnar_tenant_id');
