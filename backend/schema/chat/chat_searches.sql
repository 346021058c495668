-- Finding what was said, and the searches that people keep.
create table if not exists chat_saved_searches (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  query text not null,
  filters jsonb,
  last_used_at timestamptz not null default now()
);
call own_table('chat_saved_searches');

create index if not exists chat_messages_words on chat_messages using gin (content gin_trgm_ops) with (fastupdate = off);
/* Single letters and pairs of them: what is shorter than the index of words knows. */
create or replace function short_parts(content text) returns text[] language sql immutable parallel safe cost 5000 as $$
  select array(select distinct part
    from (select letter, lead(letter, 1, '') over () as next from string_to_table(lower(content), null) letter) letters,
      lateral (values (letter), (letter || next)) parts (part))
$$;
create index if not exists chat_messages_short_parts on chat_messages using gin (short_parts(content)) with (fastupdate = off);
create index if not exists chat_messages_newest on chat_messages (workspace_id, created_at desc) where not is_deleted;
create index if not exists chat_messages_with_reactions on chat_messages (workspace_id, created_at desc) where reaction_counts <> '{}';
create index if not exists chat_messages_in_threads on chat_messages (workspace_id, created_at desc)
  where parent_id is not null or reply_count > 0;

/* Messages with all the words, among those that the person reads, the newest first. `p_filters` says what is true of them:
   has_file, has_link, has_reaction, is_pinned, is_thread. */
create or replace function search_chat_messages(
  p_workspace_id uuid, p_words text[] default '{}', p_user_id uuid default null, p_channel_id uuid default null,
  p_from timestamptz default null, p_until timestamptz default null, p_filters text[] default '{}', p_limit int default 30
) returns table (
  id uuid, channel_id uuid, parent_id uuid, user_id uuid, content text, attachments jsonb, created_at timestamptz
) language plpgsql stable security definer set search_path = public as $$
declare
  channels uuid[] := array(select c from my_channels() c where p_channel_id is null or c = p_channel_id);
  -- Written out one by one: the index knows no list of patterns.
  words text := coalesce((select string_agg(format(' and m.content ilike %L', '%' || literal_pattern(word) || '%'), '')
    from unnest(p_words) word where word <> ''), '');
  short_words text[] := array(select lower(word) from unnest(p_words) word where length(word) in (1, 2));
  wanted int := least(p_limit, 100);
  shown int;
  until timestamptz := coalesce(p_until, 'infinity');
  edge timestamptz := (select m.created_at from chat_messages m where m.workspace_id = p_workspace_id and not m.is_deleted
    and m.created_at < until order by m.created_at desc offset 3000 limit 1);
  asked text := 'm.workspace_id = $1 and m.channel_id = any ($2) and not m.is_deleted and m.content_type <> ''system'''
    || case when p_user_id is not null then ' and m.user_id = $3' else '' end
    || case when p_from is not null then ' and m.created_at >= $4' else '' end
    || case when 'has_file' = any (p_filters) then $q$ and m.attachments <> '[]'$q$ else '' end
    || case when 'has_link' = any (p_filters) then $q$ and m.content ~ 'https?://'$q$ else '' end
    || case when 'has_reaction' = any (p_filters) then $q$ and m.reaction_counts <> '{}'$q$ else '' end
    || case when 'is_pinned' = any (p_filters) then ' and m.is_pinned' else '' end
    || case when 'is_thread' = any (p_filters) then ' and (m.parent_id is not null or m.reply_count > 0)' else '' end
    || words;
  answer text := 'select m.id, m.channel_id, m.parent_id, m.user_id, m.content, m.attachments, m.created_at from ';
begin
  -- Frequent words are soon found among the newest messages of the time asked for. Rare ones have an index, which would
  -- be slow for the others.
  return query execute answer || '(select * from chat_messages where workspace_id = $1 and not is_deleted
    and created_at > $6 and created_at < $5 order by created_at desc limit 3000) m where ' || asked || ' order by m.created_at desc limit $7'
  using p_workspace_id, channels, p_user_id, p_from, until, coalesce(edge, '-infinity'), wanted;
  get diagnostics shown = row_count;
  if edge is null or shown = wanted then return; end if;
  return query execute 'with m as materialized (select * from chat_messages m where ' || asked
    || case when short_words <> '{}' then ' and short_parts(m.content) @> $8' else '' end || ' and m.created_at <= $6) '
    || answer || 'm order by m.created_at desc limit $7'
  using p_workspace_id, channels, p_user_id, p_from, until, edge, wanted - shown, short_words;
end $$;
