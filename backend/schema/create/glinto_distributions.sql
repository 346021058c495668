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
call workspace_table('glinto_distributions', 'members');
call read_only('glinto_distributions');

/* Notes that its caller has shared a post they were sent. */
create or replace function share_glinto_distribution(p_id uuid) returns table (xp_earned int, badge_id text)
language plpgsql security definer set search_path = public as $$
declare kind text;
begin
  select content_type into kind from glinto_distributions
  where id = p_id and auth.uid() = any(recipient_ids) and workspace_id in (select my_workspaces());
  if not found then raise exception 'This post was not sent to you' using errcode = '42501'; end if;
  update glinto_distributions set shared_by = shared_by || auth.uid() where id = p_id and auth.uid() <> all(shared_by);
  return query select * from internal.count_glinto_act(auth.uid(), 'post_shared', p_id::text, 25, kind = 'video');
end $$;
