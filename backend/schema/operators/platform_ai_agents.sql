-- How AI does the works that the platform offers: what it is told before each of them, and by which model.
create table if not exists platform_ai_agents (
  id uuid primary key default gen_random_uuid(),
  agent_key text not null,
  name text not null,
  description text,
  system_prompt text,
  model text,
  is_enabled boolean not null default true
);
-- As the AI provider knows it.
alter table platform_ai_agents add column if not exists agent_id text, add column if not exists metadata jsonb not null default '{}';
call platform_table('platform_ai_agents', area => 'functions', log => 'agent');
create unique index if not exists platform_ai_agents_once on platform_ai_agents (agent_key);
