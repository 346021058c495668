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
-- Administrators read what concerns their own workspace. Nobody else writes that there.
call allow_also('acc_activity_log', 'select', $$target_tenant in (select my_workspaces('admin', 'view'))$$);
call set_rule('acc_activity_log', 'insert', $$(workspace_id is null or workspace_id in (select my_workspaces()))
  and (target_tenant is null or target_tenant in (select my_workspaces()) or (select is_operator()))$$);
create index if not exists acc_activity_log_tenant on acc_activity_log (target_tenant, created_at desc);
