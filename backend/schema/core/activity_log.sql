-- What happened in a workspace: the one log for every module.
create table if not exists activity_log (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  user_id uuid,
  asset_id uuid,
  details jsonb
);
call log_table('activity_log', 'user_id');
call no_reference('activity_log', 'asset_id');
-- It tells amounts and names: those of customers, tickets, money, people, projects, files, documents and invitations only to whoever may see
-- them there, and what happened in a channel to its members.
call allow_only('activity_log', $$user_id = (select auth.uid())
  or (coalesce(details ->> 'category', '') not in ('crm', 'chat', 'sales', 'support', 'finance', 'fixed_assets', 'hr', 'recruitment', 'time',
      'knowledge', 'assets', 'projects', 'advertising', 'equity', 'compliance', 'create')
    and (action <> 'invitation_sent' or workspace_id in (select my_workspaces('members', 'contribute')))
    and (action not like '[support]%' or workspace_id in (select my_workspaces('support'))))
  -- Who was refused to clock in, or has declined to sign.
  or (details ->> 'category' = 'compliance' and workspace_id in (select my_workspaces('members', 'contribute')))
  or (details ->> 'category' = 'create' and workspace_id in (select my_workspaces('create'))
    and coalesce(details ->> 'design_id', '') not in (select id::text from closed_documents() id))
  or (details ->> 'category' = 'sales' and workspace_id in (select my_workspaces('sales')))
  or (details ->> 'category' = 'support' and workspace_id in (select my_workspaces('support')))
  or (details ->> 'category' = 'crm' and workspace_id in (select my_workspaces('crm')))
  or (details ->> 'category' = 'chat' and (workspace_id in (select my_workspaces('members', 'contribute'))
    or details ->> 'entity_id' in (select id::text from my_channels() id)))
  or (details ->> 'category' in ('finance', 'fixed_assets', 'equity') and workspace_id in (select my_workspaces('finance')))
  or (details ->> 'category' = 'advertising' and workspace_id in (select my_workspaces('marketing')))
  or (details ->> 'category' in ('hr', 'recruitment', 'time') and workspace_id in (select my_workspaces('hr', 'manage')))
  or (details ->> 'category' = 'assets' and workspace_id in (select my_workspaces('assets'))
    and coalesce(details ->> 'folder_id', '') not in (select id::text from my_hidden_folders() id)
    and coalesce(details ->> 'entity_id', '') not in (select id::text from closed_documents() id)
    -- Links to a file name it so.
    and coalesce(details ->> 'file_id', details ->> 'asset_id', '') not in (select id::text from my_hidden_files() id)
    and coalesce(details ->> 'collection_id', '') not in (select id::text from my_hidden_collections() id)
    and coalesce(details ->> 'entity_id', '') not in (select my_closed_remains())
    and coalesce(details ->> 'file_id', details ->> 'asset_id', '') not in (select my_closed_remains())
    and coalesce(details ->> 'folder_id', '') not in (select my_closed_remains()))
  or (details ->> 'category' = 'projects' and workspace_id in (select my_workspaces('projects'))
    and coalesce(details ->> 'project_id', '') not in (select id::text from closed_projects() id))
  or (details ->> 'category' = 'knowledge' and workspace_id in (select my_workspaces('knowledge'))
    and coalesce(details ->> 'entity_id', '') not in (select my_closed_knowledge())
    and coalesce(details ->> 'folder_id', '') not in (select my_closed_knowledge()))$$);
call reference('activity_log', 'user_id', 'profiles');
call second_name('hub_activity_log', 'activity_log');
