-- What was done to accounts and workspaces.
create table if not exists acc_activity_log (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  resource text,
  user_agent text,
  actor_user_id uuid,
  target_user_id uuid,
  target_tenant uuid,
  details jsonb
);
call log_table('acc_activity_log', 'actor_user_id', 'operators');
call no_reference('acc_activity_log', 'target_user_id');
