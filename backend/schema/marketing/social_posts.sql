-- Pages and profiles at social networks. `social-accounts` reads them from the networks that are connected.
create table if not exists social_accounts (
  id uuid primary key default gen_random_uuid(),
  platform text,
  name text not null,
  external_id text not null
);
-- Not any more, where the network took it from us and posts still name it.
alter table social_accounts add column if not exists is_connected boolean not null default true;
call workspace_table('social_accounts', 'marketing');
call read_only('social_accounts');
call no_reference('social_accounts', 'external_id');
create unique index if not exists social_accounts_once on social_accounts (workspace_id, platform, external_id);

-- What is published there. The job `social-publish` hands each over at its time, once.
create table if not exists social_posts (
  id uuid primary key default gen_random_uuid(),
  platform text not null,
  account_id uuid,
  content text not null default '',
  link_url text,
  scheduled_at timestamptz,
  status text not null default 'draft' check (status in ('draft', 'scheduled', 'publishing', 'published', 'failed')),
  media_urls text[] not null default '{}',
  -- Why it is not out yet.
  failure text,
  published_at timestamptz,
  external_id text
);
call workspace_table('social_posts', 'marketing');
call reference('social_posts', 'account_id', 'social_accounts');
call no_reference('social_posts', 'external_id');
create index if not exists social_posts_time on social_posts (workspace_id, scheduled_at);

/* Pages plan posts. What became of one, the job alone says. */
create or replace function guard_post() returns trigger language plpgsql as $$
begin
  if not is_from_page() then return new; end if;
  if tg_op = 'UPDATE' and old.status in ('publishing', 'published') then
    raise exception 'This post is published. Nobody can change it here any more' using errcode = '23514';
  elsif tg_op = 'UPDATE' and new.status = 'failed' and new.scheduled_at <> old.scheduled_at then
    -- Whoever gives it another time wants it out then.
    new.status := 'scheduled';
  elsif new.status not in ('draft', 'scheduled') then new.status := 'draft'; end if;
  if new.status = 'scheduled' and new.scheduled_at is null then
    raise exception 'Choose when this post is published' using errcode = '23514';
  elsif new.status = 'scheduled' and btrim(new.content) = '' then
    raise exception 'Write the post first' using errcode = '23514';
  end if;
  new.failure := null;
  new.published_at := null;
  new.external_id := null;
  return new;
end $$;
create or replace trigger guard_post before insert or update on social_posts for each row execute function guard_post();

create or replace function plan_post() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('social-publish', jsonb_build_object('post_id', new.id), new.scheduled_at, new.id::text);
  return null;
end $$;
create or replace trigger plan_post after insert or update on social_posts
  for each row when (new.status = 'scheduled' and new.failure is null) execute function plan_post();

-- What the extension for browsers may do at the networks.
create table if not exists social_extension_settings (
  workspace_id uuid primary key,
  is_enabled boolean not null default true,
  may_draft boolean not null default true,
  may_save_posts boolean not null default true,
  may_add_contacts boolean not null default false,
  tone text
);
call workspace_table('social_extension_settings', 'marketing');
