create table if not exists workspace_ai_settings (
  id uuid primary key default gen_random_uuid(),
  default_voice_agent_id uuid,
  work_notification_settings jsonb
);
call workspace_table('workspace_ai_settings', 'members');
call reference('workspace_ai_settings', 'default_voice_agent_id', 'workspace_voice_agents');
create unique index if not exists workspace_ai_settings_once on workspace_ai_settings (workspace_id);
call second_name('hub_workspace_ai_settings', 'workspace_ai_settings');
