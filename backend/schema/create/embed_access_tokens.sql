-- What lets somebody without an account open one project, within another site. Only the hash of a token is kept.
create table if not exists embed_access_tokens (
  id uuid primary key default gen_random_uuid(),
  token_hash text not null unique,
  project_id uuid not null,
  external_user_id text not null,
  app_type text,
  role text,
  permissions jsonb,
  module_permissions jsonb,
  allowed_origins text[],
  expires_at timestamptz
);
-- Without an end it counts until somebody ends it.
alter table embed_access_tokens alter column expires_at drop not null;
call workspace_table('embed_access_tokens', 'create');
call reference('embed_access_tokens', 'project_id', 'studio_projects');
-- It opens a project to others, as a link does.
call allow_only('embed_access_tokens', 'project_id not in (select closed_documents())');
call set_rule('embed_access_tokens', 'insert', rule_of('embed_access_tokens', 'insert') || ' and may_share_project(project_id)');
call kept('embed_access_tokens', '{project_id,token_hash}');
