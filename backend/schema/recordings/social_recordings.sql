-- Folders in which people keep recordings, each for themselves.
create table if not exists social_recording_folders (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  color text,
  creator_id uuid default auth.uid()
);
call workspace_table('social_recording_folders', 'create');
call reference('social_recording_folders', 'creator_id', 'profiles', 'cascade');
call allow_only('social_recording_folders', 'creator_id = (select auth.uid())');

/* Films made to be shown: talks, walkthroughs, messages. Meeting notes have tables of their own. `storage_path` and `poster_url`
   name files in `recordings`; `url` is the address of a film that lies elsewhere. `pieces` are texts that were made of it. */
create table if not exists social_recordings (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  url text,
  poster_url text,
  storage_path text,
  creator_id uuid default auth.uid(),
  visibility text not null default 'workspace' check (visibility in ('workspace', 'public', 'private')),
  folder_id uuid,
  duration_seconds numeric,
  status text check (status in ('processing', 'transcribed', 'needs_review', 'shared')),
  problem text,
  transcript text,
  transcript_words jsonb,
  summary text,
  clips jsonb,
  pieces jsonb not null default '{}',
  has_transcript boolean generated always as (coalesce(transcript, '') <> '') stored
);
call workspace_table('social_recordings', 'create');
call reference('social_recordings', 'creator_id', 'profiles');
call reference('social_recordings', 'folder_id', 'social_recording_folders');
-- What somebody had to themselves who has left, administrators look after.
call allow_only('social_recordings', $$creator_id = (select auth.uid()) or visibility <> 'private'
  or workspace_id in (select my_workspaces('members', 'contribute')) and ((workspace_id, creator_id) in (select * from my_present_members())) is not true$$);
call authors_change('social_recordings', host => 'creator_id');
call kept('social_recordings', '{creator_id}');
call fills_page('social_recordings', '/create/social/recordings');
call fills_app('social_recordings', 'recordings');
call searchable('social_recordings', 'film', 'title');
call linked('social_recordings', 'film', uses => 'view_count', most => 'max_views');

-- Whether somebody has asked for the link.
alter table social_recordings add column if not exists is_linked boolean not null default false;
call once('social_recordings: links that were made', $$
  update social_recordings set is_linked = true where id in (select link_id from internal.link_secrets where kind = 'film')
$$);

create or replace function share_film() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update social_recordings set is_linked = true where id = new.link_id;
  return null;
end $$;
create or replace trigger share_film after insert on internal.link_secrets
  for each row when (new.kind = 'film') execute function share_film();

/* While its link is on a film is shared. It stays so whatever is written down of it, but for doubtful words, which come first. */
create or replace function keep_film_shared() returns trigger language plpgsql as $$
begin
  if new.is_linked and new.is_active is not false then
    if new.status is null or new.status = 'transcribed' then new.status := 'shared'; end if;
  elsif new.status = 'shared' then
    new.status := case when coalesce(new.transcript, '') <> '' then 'transcribed' end;
  end if;
  return new;
end $$;
create or replace trigger keep_film_shared before update of status, is_linked, is_active on social_recordings
  for each row execute function keep_film_shared();

/* A film goes with all its files. */
create or replace function forget_film() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remove-files', jsonb_build_object('bucket', 'recordings', 'names', jsonb_agg(name))) from storage.objects
  where bucket_id = 'recordings' and name like format('%s/social_recordings/%s/%%', old.creator_id, old.id) having count(*) > 0;
  return null;
end $$;
create or replace trigger forget_film after delete on social_recordings for each row execute function forget_film();

/* What people say about a film. `reactions` holds who has chosen each emoji. */
create table if not exists social_recording_comments (
  id uuid primary key default gen_random_uuid(),
  recording_id uuid not null,
  text text not null check (length(text) <= 5000),
  author_name text,
  guest_id text,
  user_id uuid,
  avatar_url text,
  emoji text,
  timestamp_seconds int,
  mentioned_user_ids uuid[],
  reactions jsonb not null default '{}',
  is_told boolean not null default false
);
call part_table('social_recording_comments', 'recording_id', 'social_recordings');
call reference('social_recording_comments', 'user_id', 'profiles');
call comments_on('social_recording_comments', '{film}');
-- Whoever sees a film says something about it, and takes that back; its owner tidies up.
call set_rule('social_recording_comments', 'insert', 'recording_id in (select id from social_recordings)');
call set_rule('social_recording_comments', 'update', 'false');
call set_rule('social_recording_comments', 'delete', 'user_id = (select auth.uid())
  or recording_id in (select id from social_recordings where creator_id = (select auth.uid()))');
create index if not exists social_recording_comments_film on social_recording_comments (recording_id, created_at);

/* Whoever reads a comment without a name finds that said in their own language. */
call once('nameless_film_comments', $$
  update social_recording_comments set author_name = null where author_name = 'Anonymous'
$$);

/* Members speak in their own name, whatever the page sends. */
create or replace function name_film_comment() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if auth.uid() is null then new.user_id := null; return new; end if;
  select user_id, nullif(display_name, ''), avatar_url into new.user_id, new.author_name, new.avatar_url
  from profiles where user_id = auth.uid();
  new.reactions := '{}';
  new.is_told := false;
  return new;
end $$;
create or replace trigger name_film_comment before insert on social_recording_comments
  for each row when (new.user_id is null or is_from_page()) execute function name_film_comment();

/* The same question about one film, for what reads past that rule. */
create or replace function internal.opens_film(film social_recordings) returns boolean language sql stable security definer set search_path = public as $$
  select film.workspace_id in (select my_workspaces('create', 'view')) and (film.visibility <> 'private' or coalesce(film.creator_id = auth.uid(), false)
    or internal.takes_over(auth.uid(), film.workspace_id, film.creator_id))
$$;
revoke execute on function internal.opens_film from public, anon, authenticated;

/* Adds an emoji of somebody to a comment, or takes it away. */
create or replace function internal.react_to_film(comment uuid, sign text, person text) returns jsonb
language sql security definer set search_path = public as $$
  update social_recording_comments c set reactions = case when c.reactions -> sign ? person
    then jsonb_set(c.reactions, array[sign], (c.reactions -> sign) - person)
    else jsonb_set(c.reactions, array[sign], coalesce(c.reactions -> sign, '[]') || to_jsonb(person)) end
  where id = comment and sign in ('❤️', '👍', '😂', '🔥', '😮') and jsonb_array_length(coalesce(c.reactions -> sign, '[]')) < 1000
  returning reactions
$$;
revoke execute on function internal.react_to_film from public, anon, authenticated;
grant execute on function internal.react_to_film to service_role;

create or replace function react_to_film_comment(p_comment_id uuid, p_emoji text) returns jsonb
language plpgsql security definer set search_path = public as $$
begin
  if not exists (select from social_recording_comments c join social_recordings r on r.id = c.recording_id where c.id = p_comment_id and internal.opens_film(r))
  then raise exception 'You may not open this recording' using errcode = '42501'; end if;
  return internal.react_to_film(p_comment_id, p_emoji, auth.uid()::text);
end $$;

-- Colleagues who have watched a film, each once. Whoever made it hears of them in the activity of the chat.
create table if not exists social_recording_viewers (
  id uuid primary key default gen_random_uuid(),
  recording_id uuid not null,
  user_id uuid not null
);
call closed_table('social_recording_viewers');
call reference('social_recording_viewers', 'recording_id', 'social_recordings', 'cascade');
call reference('social_recording_viewers', 'user_id', 'profiles', 'cascade');
create unique index if not exists social_recording_viewers_once on social_recording_viewers (recording_id, user_id);

/* One more play by a colleague. Its maker is no viewer. */
create or replace function count_film_play(p_recording_id uuid) returns void language sql security definer set search_path = public as $$
  with played as (
    update social_recordings set view_count = view_count + 1
    where id = p_recording_id and creator_id is distinct from auth.uid() and workspace_id in (select my_workspaces('create', 'view'))
      and visibility <> 'private'
    returning id, workspace_id
  )
  insert into social_recording_viewers (workspace_id, recording_id, user_id) select workspace_id, id, auth.uid() from played
  on conflict do nothing
$$;

/* What a link to a film leads to, for whoever may watch it: a colleague by its id, anybody by a link without a password. */
create or replace function preview_film(p_id uuid default null, p_link text default null)
returns table (id uuid, title text, author text, duration_seconds double precision, view_count int)
language sql stable security definer set search_path = public as $$
  select r.id, r.title, p.display_name, r.duration_seconds::double precision, r.view_count
  from (select p_id as id, false as is_open union all select f.id, f.is_granted from internal.find_link('film', p_link) f) asked
  join social_recordings r on r.id = asked.id left join profiles p on p.user_id = r.creator_id
  where asked.is_open or internal.opens_film(r)
  limit 1
$$;

/* Has what is said in a film written down, for whoever may change it. */
create or replace function write_down_film(p_recording_id uuid) returns void language plpgsql as $$
declare before text := (select status from social_recordings where id = p_recording_id);
begin
  update social_recordings set status = 'processing', problem = null where id = p_recording_id;
  if not found then raise exception 'You may not change this recording' using errcode = '42501'; end if;
  if before = 'processing' then return; end if;
  perform internal.run_later('write-down-film', jsonb_build_object('id', p_recording_id), key => p_recording_id::text);
end $$;

call given_up('write-down-film', 'id', $$update social_recordings set status = null, problem = 'failed' where id = $1 and status = 'processing'$$);

/* Whether the caller may meet others who watch: whoever has the link, once there is one, and the team. */
create or replace function may_join_film(film uuid) returns boolean language sql stable security definer set search_path = public as $$
  select exists (select from social_recordings r where r.id = film
    and (is_link_live('film', r.id) and exists (select from internal.link_secrets where kind = 'film' and link_id = r.id)
    or internal.opens_film(r)))
$$;
-- Beside the rules for members of a workspace and for guests of events.
call channel('presence:((<id>))', 'may_join_film(channel_id())', 'false', who => 'anon, authenticated');
