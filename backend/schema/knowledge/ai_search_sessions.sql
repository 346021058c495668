-- Conversations in which somebody asks what the company knows. Each message has an id of its own, a role, its text and a time.
create table if not exists ai_search_sessions (
  id uuid primary key default gen_random_uuid(),
  name text not null default '',
  messages jsonb not null default '[]'
);
call own_table('ai_search_sessions');
-- Answers repeat what stood in documents. They are read by `read_ai_messages`, which asks each time who may open those.
revoke select on ai_search_sessions from authenticated, anon;
grant select (id, workspace_id, user_id, name, created_at, updated_at) on ai_search_sessions to authenticated, anon;

/* All that stands in a conversation of the caller. */
create or replace function internal.ai_messages(session_id uuid) returns jsonb
language sql stable security definer set search_path = public as $$
  select messages from ai_search_sessions where id = session_id and user_id = auth.uid() and is_session_whole()
$$;

/* The messages of a conversation, without the words of answers that rest on a document which is closed to the caller by now,
   and without the names of such documents. Null where the conversation is gone. */
create or replace function read_ai_messages(p_session_id uuid) returns jsonb language plpgsql stable as $$
declare
  kept jsonb := internal.ai_messages(p_session_id);
  used uuid[] := array(select distinct (id #>> '{}')::uuid from jsonb_path_query(kept, '$[*].restsOn[*]') id
    union select (id #>> '{}')::uuid from jsonb_path_query(kept, '$[*].sources[*].documentId') id);
  closed text[] := array(select id::text from unnest(used) id except select id::text from rag_indexed_documents where id = any (used));
begin
  if cardinality(closed) = 0 then return kept; end if;
  return (
    select jsonb_agg(m
      || case when m ? 'sources' then jsonb_build_object('sources', (
        select coalesce(jsonb_agg(case when s ->> 'documentId' = any (closed)
          then s - 'entityId' || '{"fileName": "", "sourceUrl": "", "isClosed": true}'::jsonb else s end order by n), '[]')
        from jsonb_array_elements(m -> 'sources') with ordinality source (s, n))) else '{}'::jsonb end
      || case when coalesce(m -> 'restsOn', jsonb_path_query_array(m, '$.sources[*].documentId')) ?| closed
        then '{"content": "", "isClosed": true}'::jsonb else '{}'::jsonb end order by place)
    from jsonb_array_elements(kept) with ordinality message (m, place));
end $$;

create or replace function internal.save_ai_messages(session_id uuid, added jsonb, removed text[], in_workspace uuid, called text)
returns void language plpgsql security definer set search_path = public as $$
begin
  if not is_session_whole() then return; end if;
  if called is not null and in_workspace in (select my_workspaces()) then
    insert into ai_search_sessions (id, workspace_id, name) values (session_id, in_workspace, called) on conflict do nothing;
  end if;
  update ai_search_sessions s set messages = (
    select coalesce(jsonb_agg(m order by (m ->> 'timestamp')::timestamptz, n), '[]') from (
      select m, n from jsonb_array_elements(s.messages) with ordinality old (m, n)
      union all select m, n + jsonb_array_length(s.messages) from jsonb_array_elements(added) with ordinality new (m, n)
        where not exists (select from jsonb_array_elements(s.messages) k where k ->> 'id' = m ->> 'id')
    ) merged where m ->> 'id' <> all (removed)
  ) where id = session_id and user_id = auth.uid();
end $$;

/* Adds messages to a conversation of the caller and takes out the named ones; what else stands there stays, whoever wrote it.
   With a name the conversation is begun if it is not there yet. Gives back all messages as the caller may read them. */
create or replace function save_ai_messages(p_session_id uuid, p_messages jsonb, p_removed text[] default '{}',
  p_workspace_id uuid default null, p_name text default null)
returns jsonb language plpgsql as $$
begin
  perform internal.save_ai_messages(p_session_id, p_messages, p_removed, p_workspace_id, p_name);
  return read_ai_messages(p_session_id);
end $$;
