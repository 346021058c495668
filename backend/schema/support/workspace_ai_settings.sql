create table if not exists workspace_ai_settings (
  id uuid primary key default gen_random_uuid(),
  default_voice_agent_id uuid,
  work_notification_settings jsonb
);
call workspace_table('workspace_ai_settings', 'members');
call reference('workspace_ai_settings', 'default_voice_agent_id', 'workspace_voice_agents');
create unique index if not exists workspace_ai_settings_once on workspace_ai_settings (workspace_id);
call second_name('hub_workspace_ai_settings', 'workspace_ai_settings');

/* Changes some of the choices about news of requests, and leaves the others. */
create or replace function save_work_notices(p_workspace_id uuid, p_values jsonb) returns void language sql as $$
  insert into workspace_ai_settings (workspace_id, work_notification_settings) values (p_workspace_id, p_values)
  on conflict (workspace_id) do update
  set work_notification_settings = coalesce(workspace_ai_settings.work_notification_settings, '{}') || excluded.work_notification_settings
$$;
