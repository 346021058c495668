-- Links that show a design to people outside.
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
call part_of_project('design_share_links', shares => true);

call linked('design_share_links', 'design', uses => 'view_count',
  condition => 'design_id in (select id from studio_projects where trashed_at is null)');

-- Secrets that were kept here before go on opening their links.
do $$ begin
  if to_regclass('design_share_secrets') is null then return; end if;
  insert into internal.link_secrets (kind, link_id, token_hash, password_hash)
  select 'design', share_link_id, token_hash, password_hash from design_share_secrets on conflict do nothing;
  drop table design_share_secrets;
end $$;

/* What visitors said about one screen with one click. `person` is an account or a browser. */
create table if not exists design_share_reactions (
  id uuid primary key default gen_random_uuid(),
  share_link_id uuid not null,
  page_id text not null,
  emoji text not null,
  person text not null
);
call part_table('design_share_reactions', 'share_link_id', 'design_share_links');
call read_only('design_share_reactions');
create unique index if not exists design_share_reactions_once on design_share_reactions (share_link_id, page_id, person, emoji);

/* How long each screen was looked at, all visitors together. */
create table if not exists design_share_engagement (
  id uuid primary key default gen_random_uuid(),
  share_link_id uuid not null,
  page_id text not null,
  dwell_ms bigint not null default 0
);
call part_table('design_share_engagement', 'share_link_id', 'design_share_links');
call read_only('design_share_engagement');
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
call read_only('design_share_signoffs');
call reference('design_share_signoffs', 'user_id', 'profiles');

/* Whether the caller may meet the visitors of a link: anybody who has it, or only invited people. */
create or replace function may_join_design_share(link uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (
    select from design_share_links l left join design_access_settings a on a.design_id = l.design_id
    where l.id = link and is_link_live('design', l.id) and (a.who_can_access = 'anyone'
      or l.workspace_id in (select my_workspaces('create')) or l.design_id in (select my_shared_projects())))
$$;
call channel('shared-design:<id>', 'may_join_design_share(channel_id())', who => 'anon, authenticated');
create or replace trigger tell_of_changed_right after update of is_active, expires_at or delete on design_share_links
  for each row execute function tell_of_changed_right('id');

/* What visitors may do by a link: whether it asks them to sign in as invited people, and what it lets them do. */
create or replace function design_share(link uuid) returns table (
  id uuid, workspace_id uuid, design_id uuid, is_restricted boolean, may_comment boolean, allow_download boolean, is_discoverable boolean
) language sql stable security definer set search_path = public as $$
  select l.id, l.workspace_id, l.design_id, a.who_can_access is distinct from 'anyone', a.default_role is distinct from 'reader',
    coalesce(a.viewers_can_export, false) and may_hand_out(l.design_id, 'download'), coalesce(a.discoverable_via_search, false)
  from design_share_links l left join design_access_settings a on a.design_id = l.design_id
  where l.id = link
$$;
revoke execute on function design_share from public, anon, authenticated;

/* A project of any kind as visitors receive it. */
create or replace function shared_design(design uuid) returns jsonb
language plpgsql stable security definer set search_path = public as $$
declare
  place record;
  project jsonb;
  content jsonb;
begin
  select kind, stored_in into place from studio_projects where id = design;
  execute format('select to_jsonb(p) from %I p where id = $1', place.stored_in) into project using design;
  content := internal.content_of(project);
  -- What the team notes down for itself is not for visitors.
  if jsonb_typeof(content) = 'object' then content := content #- '{designMetadata,details}' #- '{metadata,details}'; end if;
  if place.kind = 'sheet' and content ? 'sheets' then
    content := jsonb_set(content, '{sheets}', coalesce((select jsonb_agg(s) from jsonb_array_elements(content -> 'sheets') s
      where s -> 'isHidden' is distinct from 'true'), '[]'));
  end if;
  -- What is only suggested is taken out by `resolve-shared-design-assets`.
  if place.kind = 'document' and content::text like '%data-suggestion-%' then content := null; end if;
  return (select jsonb_build_object('id', design, 'name', project -> 'name', 'kind', place.kind,
      'pages_json', content, 'page_settings', project -> 'page_settings',
      'canvas_width', coalesce(project ->> 'canvas_width', project ->> 'width')::numeric,
      'canvas_height', coalesce(project ->> 'canvas_height', project ->> 'height')::numeric,
      'thumbnail_url', project -> 'thumbnail_url', 'content_storage_key', project -> 'content_storage_key',
      'owner_name', p.display_name, 'owner_address', (select p.username where p.is_profile_public
        and design in (select s.id from internal.shown_projects(p.user_id) s)), 'workspace', internal.workspace_signs(w),
    'fonts', internal.fonts_for_visitors(w.id))
    from workspaces w left join profiles p on p.user_id = (project ->> 'created_by')::uuid
    where w.id = (project ->> 'workspace_id')::uuid);
end $$;
revoke execute on function shared_design from public, anon, authenticated;

/* Opens a link for a visitor, with the design that it shows. */
create or replace function validate_design_share_link(
  p_token text, p_password text default null, p_ip_address text default null, p_user_agent text default null,
  p_referrer text default null, p_country_code text default null
) returns jsonb language plpgsql security definer set search_path = public as $$
declare
  answer jsonb;
  share record;
begin
  -- Nobody types a password only to hear that the design is for others.
  if exists (select from internal.find_link('design', p_token) l where not may_join_design_share(l.id)) then
    return '{"success": false, "restricted": true, "code": "invited_only", "error": "Only invited people can open this design"}';
  end if;
  answer := open_link('design', p_token, p_password);
  if not (answer ->> 'success')::boolean then return answer; end if;
  select * into share from design_share((answer ->> 'id')::uuid);
  answer := jsonb_build_object('share_link_id', share.id, 'allow_download', share.allow_download, 'may_comment', share.may_comment,
    'is_discoverable', share.is_discoverable, 'grant', answer ->> 'grant');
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

/* Counts a download for the owner, by whoever has the link and its password. */
create or replace function log_design_share_download(
  p_token text, p_grant text default null, p_ip_address text default null, p_user_agent text default null
) returns void language sql security definer set search_path = public as $$
  update design_share_links l set download_count = download_count + 1 from internal.find_link('design', p_token, p_grant) found
  where l.id = found.id and found.is_granted and l.workspace_id not in (select my_workspaces())
$$;
comment on function validate_design_share_link is 'for visitors';
comment on function log_design_share_download is 'for visitors';

drop function if exists is_design_share_live, design_share_grant, open_design_share, keep_design_share_secret;
