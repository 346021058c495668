-- Posts that administrators hand to their colleagues to share, with who did.
create table if not exists glinto_distributions (
  id uuid primary key default gen_random_uuid(),
  headline text not null,
  caption text,
  hashtags text[] not null default '{}',
  content_type text not null default 'video',
  media_url text,
  recipient_ids uuid[] not null default '{}',
  shared_by uuid[] not null default '{}'
);
-- The sender's post, with the paths of its film and picture.
alter table glinto_distributions add column if not exists suggestion_id uuid, add column if not exists video_url text,
  add column if not exists thumbnail_url text;
-- When each of those who shared it did so, by their id.
alter table glinto_distributions add column if not exists shared_times jsonb not null default '{}';
call workspace_table('glinto_distributions', 'members');
call read_only('glinto_distributions');
-- Posts belong to their person, also across workspaces.
call no_reference('glinto_distributions', 'suggestion_id');
create index if not exists glinto_distributions_posts on glinto_distributions (suggestion_id);

/* Whether others may see the stored film of a post: not while what its person has bleeped or blurred still waits to become part of it. */
create or replace function is_film_open(caption_data jsonb) returns boolean language sql immutable as $$
  select caption_data is null or caption_data ? 'plainVideo' and caption_data ->> 'isBurnt' = 'true' or
    coalesce(caption_data -> 'censoredWordIndices', '[]') = '[]' and coalesce(caption_data -> 'blurRegions', '[]') = '[]'
$$;

/* Whether a file belongs to a post that the caller was sent. The film without captions beside it is for its person alone. */
create or replace function is_in_sent_post(name text) returns boolean language sql stable security definer set search_path = public as $$
  select exists (
    select from glinto_distributions d join glinto_content_suggestions s on s.id = suggestion_id
    where suggestion_id = substring(name from '^[^/]+/([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})/')::uuid
      and name not like '%/plain.%' and is_film_open(caption_data)
      and d.created_by::text = split_part(name, '/', 1) and auth.uid() = any(recipient_ids) and d.workspace_id in (select my_workspaces()))
$$;

/* Colleagues see the film that the post has now, and none once it is gone. */
create or replace function follow_sent_film() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update glinto_distributions set
    video_url = case tg_op when 'UPDATE' then new.cloud_video_url end,
    thumbnail_url = case tg_op when 'UPDATE' then new.cloud_thumbnail_url end
  where suggestion_id = old.id;
  return null;
end $$;
create or replace trigger follow_sent_film after delete or update of cloud_video_url, cloud_thumbnail_url on glinto_content_suggestions
for each row execute function follow_sent_film();

/* Notes that its caller has shared a post they were sent. */
create or replace function share_glinto_distribution(p_id uuid) returns table (xp_earned int, badge_id text)
language plpgsql security definer set search_path = public as $$
declare kind text;
begin
  select content_type into kind from glinto_distributions
  where id = p_id and auth.uid() = any(recipient_ids) and workspace_id in (select my_workspaces());
  if not found then raise exception 'This post was not sent to you' using errcode = '42501'; end if;
  update glinto_distributions set shared_by = shared_by || auth.uid(), shared_times = shared_times || jsonb_build_object(auth.uid(), now())
  where id = p_id and auth.uid() <> all(shared_by);
  return query select * from internal.count_glinto_act(auth.uid(), 'post_shared', p_id::text, 25, kind = 'video');
end $$;
