create table if not exists ai_bot_knowledge_sources (
  id uuid primary key default gen_random_uuid(),
  source_type text not null,
  reference_id text,
  bot_id uuid
);
call workspace_table('ai_bot_knowledge_sources', 'support');
call reference('ai_bot_knowledge_sources', 'bot_id', 'ai_bots', 'cascade');
