create table if not exists workspace_voice_agents (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  elevenlabs_agent_id text,
  config jsonb
);
call workspace_table('workspace_voice_agents', 'members');
-- The voice service knows them, too: both are changed together, by a function.
call set_rule('workspace_voice_agents', 'insert', 'false');
call set_rule('workspace_voice_agents', 'update', 'false');
call set_rule('workspace_voice_agents', 'delete', 'false');
call once('voice agents: names once', $$
  update workspace_voice_agents a set name = name || ' ' || left(id::text, 4) where exists (
    select from workspace_voice_agents o
    where o.workspace_id = a.workspace_id and lower(o.name) = lower(a.name) and (o.created_at, o.id) < (a.created_at, a.id))
$$);
create unique index if not exists workspace_voice_agents_names on workspace_voice_agents (workspace_id, lower(name));
