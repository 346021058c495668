-- Which apps and which entries of the navigation a workspace has, decided by the people who run the platform.

/* Switches an app for everybody in a workspace. Says no in its answer where a core app would go without being meant. */
create or replace function toggle_workspace_app(p_workspace_id uuid, p_app_id text, p_enabled boolean, p_allow_core_disable boolean default false)
returns jsonb language plpgsql security definer set search_path = public as $$
declare is_core boolean := coalesce((select is_core_app from workspace_apps where workspace_id = p_workspace_id and app_id = p_app_id),
  (select app.is_core_app from preset_apps(null) app where app.app_id = p_app_id));
begin
  perform require_operator('workspaces.apps');
  if is_core is null then
    return jsonb_build_object('allowed', false, 'reason', 'unknown_app', 'detail', 'There is no such app');
  end if;
  if is_core and not p_enabled and not coalesce(p_allow_core_disable, false) then
    return jsonb_build_object('allowed', false, 'reason', 'core_app', 'detail', 'Use the Core Platform panel to disable core features.');
  end if;
  perform from workspaces where id = p_workspace_id for update;
  -- Without any row all apps are on; the first one to go must not take the others along.
  if not exists (select from workspace_apps where workspace_id = p_workspace_id) then
    insert into workspace_apps (workspace_id, app_id, enabled, is_core_app) select p_workspace_id, app.* from preset_apps(null) app;
  end if;
  insert into workspace_apps (workspace_id, app_id, enabled, is_core_app) values (p_workspace_id, p_app_id, p_enabled, is_core)
  on conflict (workspace_id, app_id) do update set enabled = excluded.enabled;
  return jsonb_build_object('allowed', true);
end $$;

/* Shows and hides entries of the navigation: [{"nav_item_id": "/files", "enabled": false}]. */
create or replace function set_workspace_nav_items(p_workspace_id uuid, p_changes jsonb) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform require_operator('workspaces.apps');
  insert into workspace_nav_items (workspace_id, nav_item_id, enabled)
  select p_workspace_id, change.nav_item_id, change.enabled
  from jsonb_to_recordset(p_changes) change(nav_item_id text, enabled boolean)
  on conflict (workspace_id, nav_item_id) do update set enabled = excluded.enabled;
  insert into super_admin_log (super_admin_id, action, target_type, target_id, target_name, details)
  select auth.uid(), 'workspace_menu_changed', 'workspace_menu', id, name, jsonb_build_object('changes', p_changes)
  from workspaces where id = p_workspace_id;
end $$;

/* Gives a preset to many workspaces, and says for each whether it got it. Core apps stay on; those of enterprises are arranged
   with them. */
create or replace function apply_preset_to_workspaces(p_workspace_ids uuid[], p_preset_key text)
returns table (workspace_id uuid, status text) language plpgsql security definer set search_path = public as $$
#variable_conflict use_column
declare
  wanted uuid;
  preset app_presets;
  place workspaces;
begin
  perform require_operator('workspaces.apps');
  select * into preset from app_presets where preset_key = p_preset_key and is_active;
  foreach wanted in array p_workspace_ids loop
    select * into place from workspaces w where w.id = wanted and w.deleted_at is null for update;
    workspace_id := wanted;
    status := case
      when place.id is null then 'workspace_not_found'
      when preset.id is null then 'preset_not_found'
      when place.is_enterprise then 'skipped_enterprise'
      when preset.include_all_apps is not true and cardinality(coalesce(preset.app_ids, '{}') || preset.extra_app_ids) = 0 then 'preset_empty'
      else 'applied' end;
    if status = 'applied' then
      begin
        insert into workspace_apps as a (workspace_id, app_id, enabled, is_core_app) select wanted, app.* from preset_apps(p_preset_key) app
        on conflict (workspace_id, app_id) do update set enabled = excluded.enabled or a.is_core_app;
        update workspaces w set applied_preset_key = p_preset_key where w.id = wanted;
        -- The log hears of a preset that is new there by this change. One that was changed since may be given again.
        if place.applied_preset_key = p_preset_key then
          insert into super_admin_log (super_admin_id, action, target_type, target_id, target_name, details)
          values (auth.uid(), 'workspace_changed', 'workspace', wanted, place.name, '{"columns": ["applied_preset_key"]}');
        end if;
      exception when others then status := 'error';
      end;
    end if;
    return next;
  end loop;
end $$;

/* Settings that the frame reads as it opens, such as where people land. */
create or replace function patch_workspace_omnar_settings(p_workspace_id uuid, p_patch jsonb) returns jsonb
language sql as $$ select patch_workspace_settings(p_workspace_id, p_patch) $$;
