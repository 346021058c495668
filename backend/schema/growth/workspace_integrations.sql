-- Services that the workspace has connected by a key. Functions write here; the keys lie sealed in workspace_integration_keys.
create table if not exists workspace_integrations (
  id uuid primary key default gen_random_uuid(),
  integration_type text not null,
  account_name text,
  last_four text,
  is_active boolean not null default true,
  connected_by uuid
);
alter table workspace_integrations add column if not exists masked_key text;
call workspace_table('workspace_integrations', 'members');
call read_only('workspace_integrations');
call reference('workspace_integrations', 'connected_by', 'profiles');
create unique index if not exists workspace_integrations_once on workspace_integrations (workspace_id, integration_type);

create table if not exists workspace_integration_keys (
  integration_id uuid primary key,
  sealed text not null,
  key_mark text not null
);
call closed_table('workspace_integration_keys');
call reference('workspace_integration_keys', 'integration_id', 'workspace_integrations', 'cascade');
