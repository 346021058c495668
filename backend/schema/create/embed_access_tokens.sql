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
call set_rule('embed_access_tokens', 'update', rule_of('embed_access_tokens', 'update') || ' and project_id not in (select my_read_projects())');
call set_rule('embed_access_tokens', 'delete', rule_of('embed_access_tokens', 'delete') || ' and project_id not in (select my_read_projects())');
-- What it opens stays as it was given: whoever wants something else makes another one.
call kept('embed_access_tokens', '{project_id,token_hash,role,permissions,module_permissions,allowed_origins}');
/* Nobody makes an access last longer, or opens it again: its end only comes nearer. */
create or replace function shorten_access() returns trigger language plpgsql as $$
begin
  new.expires_at := least(old.expires_at, new.expires_at);
  return new;
end $$;
create or replace trigger shorten_access before update of expires_at on embed_access_tokens
  for each row when (is_from_page()) execute function shorten_access();
