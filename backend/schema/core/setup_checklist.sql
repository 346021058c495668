/* The steps of setting up that a workspace has behind it, as far as the caller sees it. */
create or replace function get_setup_progress(p_workspace_id uuid) returns text[] language sql stable as $$
  select array_remove(array[
    case when exists (select from profiles where user_id = auth.uid() and avatar_url <> '') then 'photo' end,
    case when exists (select from workspaces w where w.id = p_workspace_id
      and coalesce(settings -> 'branding' ->> 'logo_url', brand_logo_url, logo_url, '') <> '') then 'logo' end,
    case when (select count(*) from memberships m where m.workspace_id = p_workspace_id and is_live(m)) > 1
      or exists (select from workspace_invitations where workspace_id = p_workspace_id) then 'team' end,
    case when exists (select from workspace_nav_items where workspace_id = p_workspace_id) then 'navigation' end,
    case when exists (select from hub_contacts where workspace_id = p_workspace_id) then 'contact' end,
    case when exists (select from hub_deals where workspace_id = p_workspace_id) then 'deal' end,
    case when exists (select from studio_projects where workspace_id = p_workspace_id) then 'design' end,
    case when exists (select from hub_tasks where workspace_id = p_workspace_id) then 'task' end
  ], null)
$$;
