-- Who is asked first when a bill needs a yes, and who steps in where none of them is named: one row of a workspace. Everyone may know.
create table if not exists finance_approval_config (
  id uuid primary key default gen_random_uuid(),
  approver_chain uuid[] not null default '{}',
  fallback_approver_id uuid
);
call managed_table('finance_approval_config', 'finance', 'members');
call recorded('finance_approval_config', 'approval_rules');
call no_reference('finance_approval_config', 'fallback_approver_id');
create unique index if not exists finance_approval_config_once on finance_approval_config (workspace_id);
