create table if not exists workspace_invitations (
  id uuid primary key default gen_random_uuid(),
  email text not null,
  role text not null default 'viewer',
  message text,
  token_hash text,
  status text not null default 'pending',
  custom_role_id uuid,
  accepted_by uuid,
  expires_at timestamptz,
  accepted_at timestamptz,
  group_ids uuid[],
  module_permissions jsonb
);
call workspace_table('workspace_invitations', 'members');
call reference('workspace_invitations', 'custom_role_id', 'custom_roles');

call setup_step('team', $$(select count(*) from memberships m where m.workspace_id = $1 and is_live(m)) > 1
  or exists (select from workspace_invitations where workspace_id = $1)$$);
