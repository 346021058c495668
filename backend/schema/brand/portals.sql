-- Pages of the brand for people outside. The row with its parts is what is being written; visitors get the copy that was
-- published last. `settings` holds the typefaces, and `has_unpublished_changes`.
create table if not exists portals (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text,
  portal_type text,
  audience_mode text,
  status text,
  logo_url text,
  logo_url_dark text,
  favicon_url text,
  brand_kit_id uuid,
  published_at timestamptz,
  settings jsonb
);
call once('portals: status and settings', $$
  update portals set status = 'draft' where status is null;
  update portals set settings = '{}' where settings is null
$$);
alter table portals alter column status set default 'draft', alter column status set not null,
  alter column settings set default '{}', alter column settings set not null;
-- The address and the audience of a published portal that come with the next publishing.
alter table portals add column if not exists next_entrance jsonb not null default '{}';
call workspace_table('portals', 'members', 'assets');
call reference('portals', 'brand_kit_id', 'brand_kits');
call kept('portals', '{status, published_at}');
call tells('portals', 'portal', 'created', '{portal_type}', log => 'assets');
call tells('portals', 'portal', 'renamed', '{portal_type}', condition => 'new.name <> old.name', log => 'assets');
call tells('portals', 'portal', 'published', '{portal_type}', log => 'assets',
  condition => $$new.status = 'published' and new.published_at is distinct from old.published_at$$);
call tells('portals', 'portal', 'withdrawn', '{portal_type}', condition => $$old.status = 'published' and new.status <> 'published'$$, log => 'assets');
call tells('portals', 'portal', 'deleted', '{portal_type}', log => 'assets');
call fills_page('portals', '/brand/portals/list /customers/sales/portals');
call fills_app('portals', 'brand-portals');

-- Anybody opens a published portal by its address, `/p/portal/press-kit`. A private one takes an invitation.
call linked('portals', 'portal', $$status = 'published' and audience_mode is distinct from 'private'$$, slug => 'slug');

/* One address leads to one page, whatever kind of page it is. A table whose rows have such an address in `slug` takes the
   trigger `keep_portal_address`. */
create table if not exists internal.portal_addresses (address text primary key, portal_id uuid not null);

create or replace function keep_portal_address() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op <> 'INSERT' then delete from internal.portal_addresses where portal_id = old.id; end if;
  if tg_op = 'DELETE' then return old; end if;
  new.slug := nullif(internal.words_in_address(coalesce(new.slug, ''), ''), '');
  if new.slug is null then return new; end if;
  insert into internal.portal_addresses values (new.slug, new.id) on conflict do nothing;
  if not found then raise exception 'This address is taken' using errcode = '23505', hint = 'slug'; end if;
  return new;
end $$;
create or replace trigger keep_new_portal_address before insert or delete on portals for each row execute function keep_portal_address();
create or replace trigger keep_portal_address before update of slug on portals
  for each row when (new.slug is distinct from old.slug) execute function keep_portal_address();

/* Whether a page may have an address, which is one word for people of all workspaces. */
create or replace function check_portal_slug_available(p_slug text, p_exclude_id uuid default null) returns boolean
language sql stable security definer set search_path = public as $$
  select not exists (select from internal.portal_addresses
    where address = internal.words_in_address(p_slug, '') and portal_id is distinct from p_exclude_id)
$$;

/* What everybody may know of a portal. Members of its workspace also find drafts and private ones. */
create or replace function get_public_portal_by_slug(p_slug text, p_include_drafts boolean default false)
returns table (id uuid, name text, slug text, portal_type text, status text, published_at timestamptz)
language sql stable security definer set search_path = public as $$
  select p.id, p.name, p.slug, p.portal_type, p.status, p.published_at from portals p
  where lower(p.slug) = lower(btrim(p_slug)) and case when p.workspace_id in (select my_workspaces())
    then p_include_drafts or p.status = 'published' else is_link_live('portal', p.id) end
$$;
comment on function get_public_portal_by_slug is 'for visitors';

-- "public" is for everybody, any other zone for members and invited people.
create table if not exists portal_zones (
  id uuid primary key default gen_random_uuid(),
  portal_id uuid not null,
  zone_type text not null,
  display_order int not null default 0
);
call part_table('portal_zones', 'portal_id', 'portals');

create table if not exists portal_sections (
  id uuid primary key default gen_random_uuid(),
  zone_id uuid not null,
  title text not null default '',
  display_order int not null default 0
);
call part_table('portal_sections', 'zone_id', 'portal_zones');

-- `content` holds the words of a block, and under `items` what it shows, each with `kind` and `id`.
create table if not exists portal_blocks (
  id uuid primary key default gen_random_uuid(),
  section_id uuid not null,
  block_type text not null,
  content jsonb not null default '{}',
  display_options jsonb not null default '{}',
  display_order int not null default 0
);
call part_table('portal_blocks', 'section_id', 'portal_sections');
call shows_files('portal_blocks', '{content}');

/* All that stands on a portal, in its order. */
create or replace function read_portal_zones(p_id uuid) returns jsonb language sql stable as $$
  select coalesce(jsonb_agg(jsonb_build_object('id', z.id, 'zone_type', z.zone_type, 'sections', (
    select coalesce(jsonb_agg(jsonb_build_object('id', s.id, 'title', s.title, 'blocks', (
      select coalesce(jsonb_agg(jsonb_build_object('id', b.id, 'block_type', b.block_type, 'content', b.content,
        'display_options', b.display_options) order by b.display_order, b.id), '[]')
      from portal_blocks b where b.section_id = s.id)) order by s.display_order, s.id), '[]')
    from portal_sections s where s.zone_id = z.id)) order by z.display_order, z.id), '[]')
  from portal_zones z where z.portal_id = p_id
$$;

create or replace function internal.write_portal_zones(portal uuid, zones jsonb) returns void language plpgsql as $$
begin
  delete from portal_zones where portal_id = portal;
  insert into portal_zones (id, portal_id, zone_type, display_order)
  select (zone ->> 'id')::uuid, portal, zone ->> 'zone_type', at - 1 from jsonb_array_elements(zones) with ordinality z (zone, at);
  insert into portal_sections (id, zone_id, title, display_order)
  select (section ->> 'id')::uuid, (zone ->> 'id')::uuid, section ->> 'title', at - 1
  from jsonb_array_elements(zones) zone, jsonb_array_elements(zone -> 'sections') with ordinality s (section, at);
  insert into portal_blocks (id, section_id, block_type, content, display_options, display_order)
  select (block ->> 'id')::uuid, (section ->> 'id')::uuid, block ->> 'block_type', block -> 'content',
    coalesce(block -> 'display_options', '{}'), at - 1
  from jsonb_array_elements(zones) zone, jsonb_array_elements(zone -> 'sections') section,
    jsonb_array_elements(section -> 'blocks') with ordinality b (block, at);
end $$;

/* Makes a portal with its first page. The same id makes it once. */
create or replace function create_portal(p_workspace_id uuid, p_id uuid, p_values jsonb, p_zones jsonb) returns uuid
language plpgsql as $$
begin
  if exists (select from portals where id = p_id) then return p_id; end if;
  insert into portals (id, workspace_id, name, slug, portal_type, audience_mode, brand_kit_id, logo_url, logo_url_dark, favicon_url, settings)
  select p_id, p_workspace_id, name, slug, portal_type, audience_mode, brand_kit_id, logo_url, logo_url_dark, favicon_url, coalesce(settings, '{}')
  from jsonb_populate_record(null::portals, p_values);
  perform internal.write_portal_zones(p_id, p_zones);
  return p_id;
end $$;

/* Stores what was changed, as long as nobody else has changed the portal since; answers the time of the change, or nothing.
   Of `settings` only the keys change that are named. A published portal is found and open as before until it is published anew. */
create or replace function save_portal(p_id uuid, p_basis timestamptz, p_values jsonb, p_zones jsonb default null) returns timestamptz
language plpgsql as $$
declare
  changed timestamptz;
  is_live boolean := (select status = 'published' from portals where id = p_id);
  entrance jsonb := (select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(p_values) where key in ('slug', 'audience_mode'));
begin
  if is_live and not check_portal_slug_available(entrance ->> 'slug', p_id) then
    raise exception 'This address is taken' using errcode = '23505', hint = 'slug';
  end if;
  update portals p set (name, slug, brand_kit_id, logo_url, logo_url_dark, favicon_url, audience_mode, settings, next_entrance) = (
    select v.name, v.slug, v.brand_kit_id, v.logo_url, v.logo_url_dark, v.favicon_url, v.audience_mode,
      p.settings || coalesce(p_values -> 'settings', '{}') || jsonb_build_object('has_unpublished_changes', is_live),
      case when is_live then p.next_entrance || entrance else p.next_entrance - array(select jsonb_object_keys(entrance)) end
    from jsonb_populate_record(p, p_values - 'settings' - 'next_entrance' - case when is_live then '{slug, audience_mode}' else '{}' end::text[]) v)
  where id = p_id and updated_at = p_basis returning updated_at into changed;
  if changed is not null and p_zones is not null then perform internal.write_portal_zones(p_id, p_zones); end if;
  return changed;
end $$;

-- What visitors see: the page as it stood when it was published, and under `things` all that it may hand out, block by block.
create table if not exists portal_publications (
  id uuid primary key default gen_random_uuid(),
  portal_id uuid not null,
  content jsonb not null,
  things jsonb not null
);
call closed_table('portal_publications');
call shows_files('portal_publications', '{content,things}');
call reference('portal_publications', 'portal_id', 'portals', 'cascade');
create unique index if not exists portal_publications_once on portal_publications (portal_id);

/* Which of the files the caller may hand to people outside: they are in use and may be published, and where that
   needs an approval there is one. */
create or replace function shareable_files(p_ids uuid[]) returns setof uuid language sql stable as $$
  with rules as materialized (select asset_id, share from get_asset_rules(p_ids) where share in ('allow', 'require_approval') and publish <> 'deny'),
  approved as materialized (
    select entity_id, workspace_id from workflow_approvals
    where entity_type = 'file_share' and status = 'approved' and coalesce(expires_at > now(), true)
  )
  select a.id from assets a join rules r on r.asset_id = a.id
  where a.id = any (p_ids) and a.state not in ('draft', 'outdated', 'obsolete', 'archived', 'deleted')
    and (r.share = 'allow' or (a.id::text, a.workspace_id) in (select entity_id, workspace_id from approved))
    and a.id not in (select internal.unapproved_files(p_ids, true))
$$;
