create table if not exists ai_bots (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_default boolean default false,
  is_active boolean default true,
  config jsonb
);
call workspace_table('ai_bots', 'support');
