create table if not exists workspace_voice_agents (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  elevenlabs_agent_id text,
  config jsonb
);
call workspace_table('workspace_voice_agents', 'members');
