-- Conversations in which somebody asks what the company knows. Each message has an id of its own, a role, its text and a time.
create table if not exists ai_search_sessions (
  id uuid primary key default gen_random_uuid(),
  name text not null default '',
  messages jsonb not null default '[]'
);
call own_table('ai_search_sessions');

/* Adds messages to a conversation of the caller and takes out the named ones; what else stands there stays, whoever wrote it.
   With a name the conversation is begun if it is not there yet. Gives back all messages; null where it is gone. */
create or replace function save_ai_messages(p_session_id uuid, p_messages jsonb, p_removed text[] default '{}',
  p_workspace_id uuid default null, p_name text default null)
returns jsonb language plpgsql as $$
declare saved jsonb;
begin
  if p_name is not null then
    insert into ai_search_sessions (id, workspace_id, name) values (p_session_id, p_workspace_id, p_name) on conflict do nothing;
  end if;
  update ai_search_sessions s set messages = (
    select coalesce(jsonb_agg(m order by (m ->> 'timestamp')::timestamptz, n), '[]') from (
      select m, n from jsonb_array_elements(s.messages) with ordinality old (m, n)
      union all select m, n + jsonb_array_length(s.messages) from jsonb_array_elements(p_messages) with ordinality new (m, n)
        where not exists (select from jsonb_array_elements(s.messages) k where k ->> 'id' = m ->> 'id')
    ) merged where m ->> 'id' <> all (p_removed)
  ) where id = p_session_id returning messages into saved;
  return saved;
end $$;
