-- The directory by which people of a workspace are to sign in, as its administrator gave it to the platform.
create table if not exists workspace_sso_configs (
  id uuid primary key default gen_random_uuid(),
  entity_id text not null default '',
  sign_in_address text not null default '',
  certificate text not null default '',
  domains text[] not null default '{}'
);
call operators_table('workspace_sso_configs', 'workspaces', log => 'single_sign_on');
call read_only('workspace_sso_configs');
create unique index if not exists workspace_sso_configs_once on workspace_sso_configs (workspace_id);

/* How much a workspace holds at this moment. Apps count by their family: what stands before the hyphen of a known one. */
create or replace function workspace_footprint(p_workspace uuid)
returns table (members bigint, variables bigint, folders bigint, apps bigint, integrations bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('workspaces.view');
  return query select
    (select count(*) from memberships m where m.workspace_id = p_workspace and is_live(m)),
    0::bigint,
    (select count(*) from knowledge_folders f where f.workspace_id = p_workspace and f.deleted_at is null),
    (select count(distinct coalesce(substring(a.app_id from '^(ai|dam|design|grow|knowledge|know|ops|store|hub)-'), a.app_id))
      from workspace_apps a where a.workspace_id = p_workspace and a.enabled),
    (select count(*) from workspace_integrations i where i.workspace_id = p_workspace and i.is_active);
end $$;
