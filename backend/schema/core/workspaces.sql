-- `settings` is written through patch_workspace_settings only. The brand_… columns serve the sign-in page.
create table if not exists workspaces (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  slug text,
  brand_slug text,
  brand_name text,
  logo_url text,
  favicon_url text,
  brand_logo_url text,
  brand_logo_dark_url text,
  brand_favicon_url text,
  brand_primary_color text,
  brand_accent_color text,
  sign_in_notes text,
  custom_domain text,
  platform_domain text,
  subdomain_suffix text,
  applied_preset_key text,
  webchat_welcome_message text,
  webchat_site_token text,
  status text default 'active',
  suspension_reason text,
  deletion_reason text,
  deleted_by uuid,
  is_enterprise boolean default false,
  is_suspended boolean default false,
  suspended_at timestamptz,
  deleted_at timestamptz,
  allowed_email_domains text[],
  webchat_allowed_origins text[],
  settings jsonb not null default '{}',
  metadata jsonb,
  sign_in_options jsonb
);
alter table workspaces add column if not exists migrated_from_glimmora text;
alter table workspaces add column if not exists country_code text;
alter table workspaces add column if not exists editor_hub_workspace_id uuid;
-- How the mail platform knows a workspace whose campaigns leave through it.
alter table workspaces add column if not exists velmora_tenant_id text;
-- Where it was made: in the browser ("web") or in one of the apps, and in which.
alter table workspaces add column if not exists created_via text check (created_via in ('ios', 'android', 'web')),
  add column if not exists app_flavor_label text, add column if not exists created_store_app_key text;
call stamped_table('workspaces');
call no_reference('workspaces', 'editor_hub_workspace_id', 'velmora_tenant_id');
-- Whoever runs the platform sees every workspace, but not what is in it.
call set_rule('workspaces', 'select', $$id in (select my_workspaces()) or (select operator_may('workspaces.view'))$$);
call set_rule('workspaces', 'update', $$id in (select my_workspaces('admin', 'manage')) or (select operator_may('workspaces.edit'))$$);
create unique index if not exists workspaces_slug on workspaces (slug);
create index if not exists workspaces_domain on workspaces (lower(custom_domain)) where custom_domain is not null;
create index if not exists workspaces_time on workspaces (created_at desc, id);
create index if not exists workspaces_by_name on workspaces (name, id);
create index if not exists workspaces_name on workspaces using gin (name gin_trgm_ops) with (fastupdate = off);
create index if not exists workspaces_address on workspaces using gin (slug gin_trgm_ops) with (fastupdate = off);
create index if not exists workspaces_deleted on workspaces (deleted_at desc) where deleted_at is not null;
create index if not exists workspaces_suspended on workspaces (created_at desc) where is_suspended;
-- Whoever has no workspace hears there what is theirs, and what the platform changes.
call channel('workspace-hub-<id>', 'channel_id() in (select my_workspaces()) or channel_id() = (select auth.uid())', 'false');
call channel('workspace-access-<id>', 'channel_id() in (select my_workspaces())', 'false');

/* Tables with rows of a workspace, of the caller or of the platform that changed within the last seconds. Pages ask for them that read their
   lists before they joined the channel. Where the changes of a table are followed only since then, nobody knows. */
create or replace function recently_changed_tables(p_workspace_id uuid, p_seconds integer) returns setof text
language plpgsql stable security definer set search_path = public as $$
begin
  return query select distinct relation from realtime.changes where happened_at > now() - p_seconds * interval '1 second'
    and (command = 'WATCH' or user_id = auth.uid()::text or num_nulls(user_id, workspace_id) = 2
      or workspace_id = p_workspace_id::text and p_workspace_id in (select my_workspaces()));
end $$;

/* What the platform decides about a workspace, its administrators can't change. It is deleted by its owners, who confirm that. */
create or replace function guard_workspace() returns trigger language plpgsql as $$
begin
  if not is_backend() and not operator_may('workspaces.edit')
    and (new.status, new.is_enterprise, new.is_suspended, new.suspended_at, new.suspension_reason, new.platform_domain, new.custom_domain,
      new.deleted_at, new.velmora_tenant_id)
    is distinct from (old.status, old.is_enterprise, old.is_suspended, old.suspended_at, old.suspension_reason, old.platform_domain, old.custom_domain,
      old.deleted_at, old.velmora_tenant_id) then
    raise exception 'Only the platform can change this' using errcode = '42501';
  end if;
  if new.settings is distinct from old.settings and current_user = 'authenticated' then
    raise exception 'Settings are changed through patch_workspace_settings, which loses none' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger guard_workspace before update on workspaces for each row execute function guard_workspace();

/* Pages, papers and calls that greet by another column than the name follow it, unless somebody has chosen other words there. */
create or replace function internal.follow_new_name() returns trigger language plpgsql as $$
declare field text;
begin
  if new.brand_name = old.name then new.brand_name := new.name; end if;
  foreach field in array '{company_name,brand_name}'::text[] loop
    if new.settings -> 'branding' ->> field = old.name then
      new.settings := jsonb_set(new.settings, array['branding', field], to_jsonb(new.name));
    end if;
  end loop;
  return new;
end $$;
-- After the guard: what follows from a new name is nobody's change of the settings.
create or replace trigger name_follows before update of name on workspaces for each row
  when (new.name <> old.name) execute function internal.follow_new_name();
create or replace trigger log_new_name after update on workspaces for each row
  when (new.name <> old.name) execute function log_team_change('workspace_renamed', 'new_name', 'name');

/* Settings with changes merged into them, at any depth: null takes a key away, a list is replaced as a whole. */
create or replace function merged_settings(old jsonb, patch jsonb) returns jsonb language sql immutable as $$
  select case when jsonb_typeof(patch) <> 'object' then patch else (
    select coalesce(jsonb_object_agg(key, value), '{}') from (
      select key, value from jsonb_each(case jsonb_typeof(old) when 'object' then old else '{}' end) where not patch ? key
      union all
      select key, merged_settings(old -> key, value) from jsonb_each(patch) where value <> 'null'
    ) merged
  ) end
$$;

/* Changes only what the patch names, and answers the settings as they are then. */
create or replace function patch_workspace_settings(p_workspace_id uuid, p_patch jsonb) returns jsonb
language plpgsql security definer set search_path = public as $$
declare result jsonb;
begin
  if p_workspace_id not in (select my_workspaces('admin', 'manage')) and not operator_may('workspaces.edit')
    and not is_backend() then
    raise exception 'You may not change the settings of this workspace' using errcode = '42501';
  end if;
  update workspaces set settings = merged_settings(settings, p_patch) where id = p_workspace_id returning settings into result;
  return result;
end $$;

/* Replaces one setting, and what it held, in one step: whoever follows it sees what it was before. */
create or replace function set_workspace_setting(p_workspace_id uuid, p_key text, p_value jsonb) returns jsonb
language plpgsql security definer set search_path = public as $$
declare result jsonb;
begin
  -- It refuses whoever may not change any.
  perform patch_workspace_settings(p_workspace_id, '{}');
  update workspaces set settings = merged_settings(settings - p_key, jsonb_build_object(p_key, p_value))
  where id = p_workspace_id returning settings into result;
  return result;
end $$;

/* Stores how a workspace looks. Its name and signs also stand in columns, which the frame and the sign-in page read. */
create or replace function save_workspace_branding(p_workspace_id uuid, p_branding jsonb) returns jsonb language plpgsql as $$
declare result jsonb := set_workspace_setting(p_workspace_id, 'branding', p_branding);
begin
  update workspaces set
    name = coalesce(nullif(btrim(p_branding ->> 'company_name'), ''), name),
    brand_name = coalesce(nullif(btrim(p_branding ->> 'company_name'), ''), brand_name),
    brand_logo_url = case when p_branding ? 'logo_url' then nullif(p_branding ->> 'logo_url', '') else brand_logo_url end,
    brand_logo_dark_url = case when p_branding ? 'logo_dark_url' then nullif(p_branding ->> 'logo_dark_url', '') else brand_logo_dark_url end,
    brand_favicon_url = case when p_branding ? 'favicon_url' then nullif(p_branding ->> 'favicon_url', '') else brand_favicon_url end,
    brand_primary_color = coalesce(nullif(p_branding ->> 'primary_color', ''), brand_primary_color),
    brand_accent_color = coalesce(nullif(p_branding ->> 'accent_color', ''), brand_accent_color)
  where id = p_workspace_id;
  return result;
end $$;

/* On which days people usually work in a country; Monday is 1. `weekendIn` says the same to pages. */
create or replace function internal.workdays_in(country text) returns int[] language sql immutable as $$
  select case when upper(country) in ('BD', 'BH', 'DZ', 'EG', 'IL', 'IQ', 'JO', 'KW', 'LY', 'MV', 'OM', 'PS', 'QA', 'SA', 'SD', 'SY', 'YE')
    then '{1,2,3,4,7}'::int[] else '{1,2,3,4,5}' end
$$;
create or replace function internal.country_of(workspace uuid) returns text language sql stable security definer set search_path = public as $$
  select coalesce(nullif(country_code, ''), settings -> 'company_details' ->> 'country') from workspaces where id = workspace
$$;
create or replace function internal.workdays_of(workspace uuid) returns int[] language sql stable security definer set search_path = public as $$
  select internal.workdays_in(internal.country_of(workspace))
$$;

/* The name, the signs and the color by which people outside know whose page it is. */
create or replace function internal.workspace_signs(w workspaces) returns jsonb language sql stable as $$
  select jsonb_build_object('name', w.name, 'logo_url', w.logo_url, 'brand_logo_url', w.brand_logo_url, 'favicon_url', w.favicon_url,
    'dark_logo_url', coalesce(nullif(w.brand_logo_dark_url, ''), nullif(w.settings -> 'branding' ->> 'logo_dark_url', '')),
    'brand_favicon_url', w.brand_favicon_url, 'color', coalesce(nullif(w.settings -> 'branding' ->> 'primary_color', ''), w.brand_primary_color),
    'country', coalesce(nullif(w.country_code, ''), w.settings -> 'company_details' ->> 'country'))
$$;

/* How a workspace greets whoever signs in at its address. Of one that has no such page visitors hear nothing. */
create or replace function workspace_sign_in(p_address text) returns jsonb
language sql stable security definer set search_path = public as $$
  select jsonb_build_object('name', coalesce(nullif(brand_name, ''), name), 'logo', coalesce(brand_logo_url, logo_url),
    'dark_logo', brand_logo_dark_url, 'sign', coalesce(brand_favicon_url, favicon_url), 'color', brand_primary_color,
    'notes', sign_in_notes, 'options', sign_in_options)
  from workspaces where lower(p_address) in (slug, lower(custom_domain), id::text) and sign_in_options is not null and deleted_at is null limit 1
$$;
comment on function workspace_sign_in is 'for visitors';

/* Who gets a hidden copy of what a workspace writes in its own name, as the platform has set it. */
create or replace function internal.mail_copies(workspace uuid) returns setof text
language sql stable security definer set search_path = public as $$
  select lower(copies.address) from workspaces w cross join lateral (
    select one as address from regexp_split_to_table(coalesce(w.settings ->> 'email_bcc_addresses', ''), '[,;\s]+') one
    union
    select p.email from memberships m join profiles p on p.user_id = m.user_id
    where w.settings -> 'email_bcc_admins' = 'true' and m.workspace_id = w.id and m.role in ('owner', 'admin') and is_live(m)) copies
  where w.id = workspace and copies.address like '%_@_%'
$$;

call setup_step('logo', $$exists (select from workspaces where id = $1
  and coalesce(settings -> 'branding' ->> 'logo_url', brand_logo_url, logo_url, '') <> '')$$);
call setup_step('selling', $$exists (select from workspaces where id = $1 and settings #>> '{customers_onboarding,finishedAt}' is not null)$$);
