-- Every "may I?" of every module.
create table if not exists workflow_approvals (
  id uuid primary key default gen_random_uuid(),
  entity_type text not null,
  entity_id text,
  approval_type text not null,
  source_app text,
  bundle text,
  requested_by text,
  assign_to_type text,
  status text not null default 'pending',
  message text,
  rejection_reason text,
  approved_by uuid,
  rejected_by uuid,
  timeout_hours numeric,
  expires_at timestamptz,
  approved_at timestamptz,
  rejected_at timestamptz,
  assign_to_user_ids uuid[],
  approver_ids uuid[],
  trigger_context jsonb,
  metadata jsonb
);
call workspace_table('workflow_approvals', 'everyone');
call set_rule('workflow_approvals', 'insert', $$status = 'pending' and workspace_id in (select my_workspaces())$$);
call set_rule('workflow_approvals', 'update', rows_of('members', 'contribute'));
call set_rule('workflow_approvals', 'delete', rows_of('members', 'contribute'));
create index if not exists workflow_approvals_record on workflow_approvals (entity_type, entity_id);

create table if not exists workflow_approval_comments (
  id uuid primary key default gen_random_uuid(),
  content text not null,
  comment_type text,
  approval_id uuid not null
);
call part_table('workflow_approval_comments', 'approval_id', 'workflow_approvals');
call channel('approval-detail:<id>', 'channel_id() in (select id from workflow_approvals)', 'false');
