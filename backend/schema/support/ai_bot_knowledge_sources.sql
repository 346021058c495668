create table if not exists ai_bot_knowledge_sources (
  id uuid primary key default gen_random_uuid(),
  source_type text not null,
  reference_id text,
  bot_id uuid
);
call workspace_table('ai_bot_knowledge_sources', 'support');
call reference('ai_bot_knowledge_sources', 'bot_id', 'ai_bots', 'cascade');

/* Has a bot answer from these folders of the knowledge base, and no others. */
create or replace function set_bot_folders(p_bot_id uuid, p_folder_ids text[]) returns void language plpgsql as $$
begin
  delete from ai_bot_knowledge_sources where bot_id = p_bot_id and source_type = 'kb_folder' and reference_id <> all (p_folder_ids);
  insert into ai_bot_knowledge_sources (workspace_id, bot_id, source_type, reference_id)
  select b.workspace_id, b.id, 'kb_folder', folder from ai_bots b, unnest(p_folder_ids) folder
  where b.id = p_bot_id and not exists (
    select from ai_bot_knowledge_sources s where s.bot_id = b.id and source_type = 'kb_folder' and reference_id = folder);
end $$;
