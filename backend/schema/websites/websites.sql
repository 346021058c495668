-- A site, its address and its shop; the content is its project. What visitors read are the documents of its last publication.
create table if not exists websites (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  short_id text,
  subdomain text,
  template text,
  status text,
  canvas_design_id uuid,
  storefront_id uuid,
  settings jsonb
);
alter table websites add column if not exists published_at timestamptz,
  add column if not exists published_version int,
  add column if not exists publication uuid,
  -- In the order of the pages, whose documents are numbered.
  add column if not exists published_slugs text[],
  -- A button on its pages leads to the chat.
  add column if not exists has_chat boolean not null default false;
alter table websites alter column short_id set default substr(md5(gen_random_uuid()::text), 1, 10);
call once('websites: short links', $$update websites set short_id = substr(md5(id::text), 1, 10) where short_id is null$$);
call workspace_table('websites', 'website');
call fills_page('websites', '/customers/websites');
call fills_app('websites', 'websites');
-- A site goes with its project: nothing of it stays online.
call reference('websites', 'canvas_design_id', 'workspace_website_projects', 'cascade');
call reference('websites', 'storefront_id', 'storefronts');
call kept('websites', '{status,published_at,published_version,publication,published_slugs,storefront_id}', also_new => true);
/* What the template of its project forbids would be free without the project. */
create or replace function internal.keep_project_of_website() returns trigger language plpgsql as $$
begin
  new.canvas_design_id := old.canvas_design_id;
  return new;
end $$;
create or replace trigger keep_project_of_website before update of canvas_design_id on websites for each row
  when (is_from_page() and old.canvas_design_id is not null) execute function internal.keep_project_of_website();
/* Whoever switches the chat of a website on needs somebody who answers there. Where no bot was ever made, this makes the first. */
create or replace function begin_site_chat() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into ai_bots (workspace_id, created_by, name)
  select id, auth.uid(), name from workspaces w where id = new.workspace_id and not exists (select from ai_bots where workspace_id = w.id);
  return null;
end $$;
create or replace trigger begin_site_chat after insert or update of has_chat on websites for each row when (new.has_chat)
  execute function begin_site_chat();
create unique index if not exists websites_subdomain on websites (subdomain);
create unique index if not exists websites_design on websites (canvas_design_id);
-- A site from before it was a project is found until somebody opens it; from then on its project is.
call searchable('websites', 'earlier website', condition => 'canvas_design_id is null');

/* Names that nobody gets: those of the platform, where a copy of its sign-in would be believed, and of well-known companies.
   A test compares them with those that no workspace may take. */
create or replace function internal.is_protected_address(address text) returns boolean language sql immutable as $$
  select length(name) < 3 or name = any (string_to_array(
    'admin api app auth billing help official omnar security settings support system zorvex '
    'adobe amazon apple facebook google ikea instagram linkedin meta microsoft netflix nike openai paypal samsung spotify stripe tesla '
    'tiktok visa whatsapp youtube '
    'www prodapi mail cdn static assets status docs staging preview sandbox '
    'login logon signin signup signout logout register password account accounts secure verify pay payment payments checkout webmail smtp '
    'imap pop ftp blog about home root', ' '))
  from (select regexp_replace(lower(address), '[^a-z0-9]', '', 'g') as name) plain
$$;

drop function if exists internal.address_state(text, uuid);
-- The name of a workspace is free for its own sites only.
create or replace function internal.address_state(address text, own uuid, home uuid) returns text
language sql stable security definer set search_path = public as $$
  select case when internal.is_protected_address(address) then 'protected'
    when exists (select from websites where subdomain = address and id is distinct from own)
      or exists (select from workspaces where slug = address and id is distinct from home) then 'taken' else 'free' end
$$;

/* Whether a site may stand at an address, asked of all workspaces at once, and the nearest one that is free. */
create or replace function website_address_state(p_subdomain text, p_workspace_id uuid default null, p_website_id uuid default null)
returns table (address text, state text, proposal text)
language plpgsql stable security definer set search_path = public as $$
declare
  base text := left(btrim(regexp_replace(lower(p_subdomain), '[^a-z0-9-]', '', 'g'), '-'), 50);
  home uuid := (select w from my_workspaces() w where w = p_workspace_id);
begin
  address := base;
  state := internal.address_state(base, p_website_id, home);
  if state = 'protected' then
    base := btrim(concat_ws('-', (select slug from workspaces where id = home), nullif(base, '')), '-');
  end if;
  select try into proposal from (select base as try, 0 as place union all select base || '-' || n, n from generate_series(2, 60) n) tries
  where internal.address_state(try, p_website_id, home) = 'free' order by place limit 1;
  return next;
end $$;

/* However a site gets its address, nobody else has it, and nobody is taken in by it. */
create or replace function guard_website_address() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.subdomain := btrim(regexp_replace(lower(new.subdomain), '[^a-z0-9-]', '', 'g'), '-');
  case when new.subdomain = '' then raise exception 'A website needs an address' using errcode = '23514';
  when length(new.subdomain) > 63 then raise exception 'This address is too long' using errcode = '23514';
  else case internal.address_state(new.subdomain, new.id, new.workspace_id)
    when 'protected' then raise exception 'This address is reserved. Please choose another' using errcode = '23514';
    when 'taken' then raise exception 'Subdomain "%" is already taken. Please choose another.', new.subdomain using errcode = '23505';
    else null;
  end case; end case;
  return new;
end $$;
create or replace trigger guard_website_address before insert or update of subdomain on websites for each row
  when (new.subdomain is not null) execute function guard_website_address();

/* A site with its pages, or nothing at all. Sent again with the same id it is the same site. One that is made of a project may get
   its address later. */
create or replace function create_website(p_id uuid, p_workspace_id uuid, p_name text, p_subdomain text default null, p_template text default null,
  p_pages jsonb default '[]', p_design_id uuid default null) returns websites
language plpgsql security definer set search_path = public as $$
declare site websites;
begin
  if p_workspace_id not in (select my_workspaces('website', 'contribute')) then
    raise exception 'You may not make websites in this workspace' using errcode = '42501';
  end if;
  select * into site from websites where id = p_id or canvas_design_id = p_design_id and workspace_id = p_workspace_id;
  if found and site.workspace_id = p_workspace_id then
    if site.subdomain is null and p_subdomain is not null then
      update websites set subdomain = p_subdomain where id = site.id returning * into site;
    end if;
    return site;
  end if;
  insert into websites (id, workspace_id, created_by, name, subdomain, template, status, settings, canvas_design_id)
  values (p_id, p_workspace_id, auth.uid(), coalesce(nullif(btrim(p_name), ''), 'Untitled Website'),
    case when p_design_id is null then coalesce(p_subdomain, '') else p_subdomain end, p_template,
    'draft', '{}', p_design_id) returning * into site;
  if p_design_id is null then
    if jsonb_array_length(p_pages) = 0 then p_pages := '[{"title": "Home", "slug": "/"}]'; end if;
    insert into website_pages (website_id, workspace_id, title, slug, sort_order, status, content, grapesjs_html, grapesjs_css)
    select site.id, p_workspace_id, page ->> 'title', page ->> 'slug', place - 1, 'draft', '{"sections": []}', page ->> 'html', page ->> 'css'
    from jsonb_array_elements(p_pages) with ordinality one (page, place);
  end if;
  insert into activity_log (workspace_id, user_id, action, details)
  values (p_workspace_id, auth.uid(), 'website_created', jsonb_build_object('category', 'crm', 'entity_type', 'website', 'entity_id', site.id,
    'entity_name', site.name, 'website_id', site.id, 'website_name', site.name, 'subdomain', site.subdomain,
    'template', coalesce(p_template, 'blank'), 'pages_created', greatest(jsonb_array_length(p_pages), 1)));
  return site;
end $$;

create or replace function internal.publication_files(site websites) returns jsonb language sql immutable as $$
  select jsonb_build_object('bucket', 'published-sites', 'names', coalesce(jsonb_agg(
    format('%s/%s/%s/%s.html', site.workspace_id, site.id, site.publication, n)), '[]'))
  from generate_series(0, cardinality(site.published_slugs)) n
$$;

-- Visitors go on seeing what was published, whatever becomes of the project.
call shows_files('websites', '{publication}', files => $$array(select jsonb_array_elements_text(internal.publication_files(r) -> 'names'))$$);

create or replace function forget_publication() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remove-files', internal.publication_files(old), now());
  return null;
end $$;
create or replace trigger forget_publication after delete on websites for each row when (old.publication is not null)
  execute function forget_publication();

/* From this moment visitors read that the site is offline. */
create or replace function unpublish_website(p_id uuid) returns boolean
language plpgsql security definer set search_path = public as $$
declare site websites;
begin
  select * into site from websites where id = p_id and workspace_id in (select my_workspaces('website', 'contribute')) for update;
  if site.id is null then raise exception 'You may not change this website' using errcode = '42501'; end if;
  if site.publication is null then return false; end if;
  perform internal.run_later('remove-files', internal.publication_files(site), now());
  update websites set status = 'offline', publication = null, published_slugs = null, published_version = null where id = p_id;
  return true;
end $$;

/* The site at a host: a domain that was bought for it, or its name before the domain of the platform. Hosts of workspaces stay theirs. */
create or replace function internal.site_at(host text, platform text) returns uuid
language sql stable security definer set search_path = public as $$
  select coalesce(
    (select website_id from domain_purchases where domain = regexp_replace(lower(host), '^www\.', '') and status = 'active' and renews is null
      and website_id is not null limit 1),
    (select id from websites where lower(host) like '%.' || lower(platform) and subdomain = split_part(lower(host), '.', 1)
      and not exists (select from workspaces where slug = split_part(lower(host), '.', 1))))
$$;
