-- Links that show a design to people outside. What opens them is kept apart, hashed, where only functions read it.
create table if not exists design_share_links (
  id uuid primary key default gen_random_uuid(),
  design_id uuid not null,
  name text,
  has_password boolean not null default false,
  is_active boolean not null default true,
  expires_at timestamptz,
  view_count int not null default 0,
  download_count int not null default 0,
  last_viewed_at timestamptz
);
call workspace_table('design_share_links', 'create');
call reference('design_share_links', 'design_id', 'workspace_design_projects', 'cascade');

create table if not exists design_share_secrets (
  share_link_id uuid primary key,
  token_hash text unique,
  password_hash text,
  missed_passwords int not null default 0,
  missed_since timestamptz
);
call closed_table('design_share_secrets');
call link('design_share_secrets', 'share_link_id', 'design_share_links', 'cascade');

/* What visitors said about one screen with one click. `person` is an account or a browser. */
create table if not exists design_share_reactions (
  id uuid primary key default gen_random_uuid(),
  share_link_id uuid not null,
  page_id text not null,
  emoji text not null,
  person text not null
);
call part_table('design_share_reactions', 'share_link_id', 'design_share_links');
create unique index if not exists design_share_reactions_once on design_share_reactions (share_link_id, page_id, person, emoji);

/* How long each screen was looked at, all visitors together. */
create table if not exists design_share_engagement (
  id uuid primary key default gen_random_uuid(),
  share_link_id uuid not null,
  page_id text not null,
  dwell_ms bigint not null default 0
);
call part_table('design_share_engagement', 'share_link_id', 'design_share_links');
create unique index if not exists design_share_engagement_once on design_share_engagement (share_link_id, page_id);

create table if not exists design_share_signoffs (
  id uuid primary key default gen_random_uuid(),
  share_link_id uuid not null,
  status text not null check (status in ('approved', 'changes_requested')),
  note text,
  author_name text not null,
  anonymous_id text,
  user_id uuid
);
call part_table('design_share_signoffs', 'share_link_id', 'design_share_links');
call reference('design_share_signoffs', 'user_id', 'profiles');

/* Whether a link can still be opened by anybody. */
create or replace function is_design_share_live(link uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (
    select from design_share_links l
    join workspace_design_projects d on d.id = l.design_id
    join workspaces w on w.id = l.workspace_id
    where l.id = link and l.is_active and coalesce(l.expires_at > now(), true) and d.trashed_at is null and w.deleted_at is null)
$$;

/* Whether the caller may meet the visitors of a link: anybody who has it, or only invited people. */
create or replace function may_join_design_share(link uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (
    select from design_share_links l left join design_access_settings a on a.design_id = l.design_id
    where l.id = link and is_design_share_live(l.id) and (a.who_can_access = 'anyone'
      or l.workspace_id in (select my_workspaces('create')) or l.design_id in (select my_shared_projects())))
$$;
call channel('shared-design:<id>', 'may_join_design_share(channel_id())', who => 'anon, authenticated');

/* What a right password earns: it opens the link until then, or until the password changes. */
create or replace function design_share_grant(link uuid, until bigint) returns text
language sql stable security definer set search_path = public, extensions as $$
  select until || '.' || encode(hmac(link || '.' || until, password_hash, 'sha256'), 'hex')
  from design_share_secrets where share_link_id = link
$$;
revoke execute on function design_share_grant from public, anon, authenticated;

/* The live link of a token: whether it is open to whoever holds the grant, whom it asks to sign in, and what they may do. */
create or replace function open_design_share(p_token text, p_grant text default null) returns table (
  id uuid, workspace_id uuid, design_id uuid, created_by uuid,
  is_granted boolean, is_restricted boolean, may_comment boolean, allow_download boolean, is_discoverable boolean
) language sql stable security definer set search_path = public as $$
  select l.id, l.workspace_id, l.design_id, l.created_by,
    s.password_hash is null or coalesce(
      split_part(p_grant, '.', 1) ~ '^\d{1,12}$' and to_timestamp(split_part(p_grant, '.', 1)::bigint) > now()
      and p_grant = design_share_grant(l.id, split_part(p_grant, '.', 1)::bigint), false),
    a.who_can_access is distinct from 'anyone', a.default_role is distinct from 'reader',
    coalesce(a.viewers_can_export, false), coalesce(a.discoverable_via_search, false)
  from design_share_secrets s
  join design_share_links l on l.id = s.share_link_id
  left join design_access_settings a on a.design_id = l.design_id
  where s.token_hash = encode(sha256(convert_to(p_token, 'UTF8')), 'hex') and is_design_share_live(l.id)
$$;
revoke execute on function open_design_share from public, anon, authenticated;

/* A design as visitors receive it. */
create or replace function shared_design(design uuid) returns jsonb
language sql stable security definer set search_path = public as $$
  select jsonb_build_object('id', d.id, 'name', d.name, 'pages_json', coalesce(d.content, d.pages_json),
    'canvas_width', coalesce(d.canvas_width, d.width), 'canvas_height', coalesce(d.canvas_height, d.height),
    'thumbnail_url', d.thumbnail_url, 'content_storage_key', d.content_storage_key,
    'owner_name', p.display_name, 'workspace_name', w.name, 'workspace_logo_url', w.logo_url)
  from workspace_design_projects d join workspaces w on w.id = d.workspace_id left join profiles p on p.user_id = d.created_by
  where d.id = design
$$;
revoke execute on function shared_design from public, anon, authenticated;

/* Opens a link for a visitor. The grant in the answer stands for the password in all later requests; a refusal has a code,
   for pages in other languages. */
create or replace function validate_design_share_link(
  p_token text, p_password text default null, p_ip_address text default null, p_user_agent text default null,
  p_referrer text default null, p_country_code text default null
) returns jsonb language plpgsql security definer set search_path = public, extensions as $$
declare
  share record;
  secret design_share_secrets;
  answer jsonb;
begin
  select * into share from open_design_share(p_token);
  if share.id is null then return '{"success": false, "code": "ended", "error": "This link no longer works"}'; end if;
  -- Held until the end, so that many tries at once are counted one by one.
  select * into secret from design_share_secrets where share_link_id = share.id for update;
  if secret.password_hash is not null then
    answer := '{"success": false, "requires_password": true}';
    if coalesce(p_password, '') = '' then return answer; end if;
    if secret.missed_since is null or secret.missed_since < now() - interval '10 minutes' then
      secret.missed_passwords := 0;
      secret.missed_since := now();
    end if;
    if secret.missed_passwords >= 20 then
      return answer || '{"code": "too_many_passwords", "error": "Too many wrong passwords. Try again in ten minutes"}';
    end if;
    if crypt(p_password, secret.password_hash) <> secret.password_hash then
      update design_share_secrets set missed_passwords = secret.missed_passwords + 1, missed_since = secret.missed_since
      where share_link_id = share.id;
      return answer || '{"code": "wrong_password", "error": "That is not the password"}';
    end if;
  end if;
  answer := jsonb_build_object('share_link_id', share.id, 'allow_download', share.allow_download,
    'may_comment', share.may_comment, 'is_discoverable', share.is_discoverable, 'grant',
    case when secret.password_hash is not null then design_share_grant(share.id, extract(epoch from now() + interval '4 hours')::bigint) end);
  if share.is_restricted then return answer || '{"success": false, "restricted": true}'; end if;
  perform count_design_share_view(share.id, auth.uid());
  return answer || jsonb_build_object('success', true, 'design', shared_design(share.design_id));
end $$;

/* Members who look at their own link are no visitors. */
create or replace function count_design_share_view(link uuid, person uuid) returns void
language sql security definer set search_path = public as $$
  update design_share_links l set view_count = view_count + 1, last_viewed_at = now()
  where id = link and not exists (select from memberships m where m.workspace_id = l.workspace_id and m.user_id = person)
$$;
revoke execute on function count_design_share_view from public, anon, authenticated;

create or replace function log_design_share_download(p_share_link_id uuid, p_ip_address text default null, p_user_agent text default null)
returns void language sql security definer set search_path = public as $$
  update design_share_links set download_count = download_count + 1
  where id = p_share_link_id and is_design_share_live(id) and workspace_id not in (select my_workspaces())
$$;

/* Gives a link its address and its password; an empty password takes that away. */
create or replace function keep_design_share_secret(link design_share_links, token text, password text) returns void
language sql security definer set search_path = public, extensions as $$
  insert into design_share_secrets as s (share_link_id, workspace_id, token_hash, password_hash)
  values (link.id, link.workspace_id, encode(sha256(convert_to(token, 'UTF8')), 'hex'),
    crypt(nullif(password, ''), gen_salt('bf', 8)))
  on conflict (share_link_id) do update set token_hash = excluded.token_hash,
    password_hash = case when password is null then s.password_hash else excluded.password_hash end,
    missed_passwords = case when password is null then s.missed_passwords else 0 end
$$;
revoke execute on function keep_design_share_secret from public, anon, authenticated;
