-- How a workspace begins.

/* The part of an address that a name gives: "Åse's Kiln & Co." gives "ases-kiln-co". Empty when nothing of it is left. */
create or replace function slug_of(name text) returns text language sql immutable as $$
  select trim(both '-' from left(regexp_replace(regexp_replace(internal.plain_letters(name), '[''’.]', '', 'g'), '[^a-z0-9]+', '-', 'g'), 40))
$$;

/* Whether a new workspace would get the address that belongs to its name. */
create or replace function workspace_name_available(p_name text) returns boolean
language sql stable security definer set search_path = public as $$
  select auth.uid() is not null and not exists (select from workspaces where slug = slug_of(p_name) and slug <> '')
$$;

/* The apps that a preset brings; all of them when there is no such preset. */
create or replace function preset_apps(preset text) returns table (app_id text, enabled boolean, is_core_app boolean)
language sql stable as $$
  select app.id, p.id is null or p.include_all_apps or app.id = any (p.app_ids || p.extra_app_ids) or core.is_core, core.is_core
  from app_registry app
  cross join lateral (select app.id in ('assets', 'chat', 'email') as is_core) core
  left join app_presets p on p.preset_key = preset and p.is_active
  -- Companion apps belong to no workspace.
  where app.master_slug is null
$$;

/* The first brand kit of a workspace: the logo and the colours of its settings. Without any there is none. */
create or replace function internal.begin_brand(workspace uuid) returns void language plpgsql set search_path = public as $$
declare
  called text;
  logo text;
  chosen text[];
  colors jsonb;
  kit uuid;
  mark uuid;
begin
  select name, coalesce(settings #>> '{branding,logo_url}', brand_logo_url, logo_url), array[
    coalesce(settings #>> '{branding,primary_color}', brand_primary_color), settings #>> '{branding,secondary_color}',
    settings #>> '{branding,accent_color}']
  into called, logo, chosen from workspaces where id = workspace;
  select jsonb_agg(jsonb_build_object('name', upper(hex), 'hex', hex) order by place) into colors from (
    select lower(color) as hex, min(place) as place from unnest(chosen) with ordinality c (color, place)
    where color ~* '^#[0-9a-f]{6}$' group by 1) known;
  if coalesce(logo, '') = '' and colors is null or exists (select from brand_kits where workspace_id = workspace) then return; end if;
  insert into brand_kits (workspace_id, name, colors, fonts) values (workspace, called, coalesce(colors, '[]'), '[]') returning id into kit;
  if logo <> '' then
    insert into brand_hub_assets (workspace_id, name, asset_class, file_url, mime_type)
    values (workspace, called, 'logo', logo, case when logo ~* 'svg' then 'image/svg+xml' when logo ~* 'jpe?g' then 'image/jpeg' else 'image/png' end)
    returning id into mark;
    insert into brand_kit_asset_refs (workspace_id, brand_kit_id, asset_id, sort_order) values (workspace, kit, mark, 0);
  end if;
end $$;
call once('brand_kits: from the settings', $$
  select internal.begin_brand(id) from workspaces where deleted_at is null and id not in (select workspace_id from brand_kits)
$$);

/* Makes a workspace with its owner, apps and first folders, all of it or nothing. Asked again for the same name within
   ten minutes, it answers the one that was made. */
create or replace function provision_workspace(person uuid, workspace_name text, preset text, about jsonb) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  made uuid;
  wanted text := slug_of(workspace_name);
begin
  -- The second press waits for the first.
  perform pg_advisory_xact_lock(hashtextextended('provision ' || person, 0));
  select w.id into made from workspaces w join memberships m on m.workspace_id = w.id and m.user_id = person
  where m.source = 'provisioning' and lower(w.name) = lower(workspace_name) and w.deleted_at is null
    and w.created_at > now() - interval '10 minutes';
  if made is not null then return made; end if;

  if length(wanted) < 3 or exists (select from workspaces where slug = wanted) then
    wanted := concat_ws('-', nullif(wanted, ''), left(replace(gen_random_uuid()::text, '-', ''), 6));
  end if;
  insert into workspaces (name, slug, brand_slug, logo_url, brand_logo_url, brand_primary_color, applied_preset_key, settings, created_via)
  values (workspace_name, wanted, about ->> 'brand', about ->> 'logo_url', about ->> 'logo_url', about ->> 'primary_color',
    preset, about -> 'settings', about ->> 'created_via')
  returning id into made;
  perform internal.note_maker(made, person);
  insert into memberships (workspace_id, user_id, role, source) values (made, person, 'owner', 'provisioning');
  insert into workspace_apps (workspace_id, app_id, enabled, is_core_app) select made, p.* from preset_apps(preset) p;
  insert into folders (workspace_id, created_by, name)
  select made, person, folder from jsonb_array_elements_text(coalesce(about -> 'folders', '["Brand", "Documents", "Photos"]')) folder;
  update chat_channels set name = about ->> 'channel' where workspace_id = made and is_default and about ? 'channel';
  -- In English the first project is made when somebody opens the projects.
  if about -> 'work' is not null then
    perform internal.begin_work(made, array(select jsonb_array_elements_text(about -> 'work')));
  end if;
  perform ensure_personal_folder(made, person);
  perform internal.begin_brand(made);
  perform internal.tell_operators('new_signups', format('%s has signed up', workspace_name), null, '/super-admin/workspaces/' || made);
  return made;
end $$;
revoke execute on function provision_workspace from public, anon, authenticated;

/* What an administrator says of a workspace after it was made: it stands where its sign-up would have put it, and so on its papers. */
create or replace function save_workspace_basics(p_workspace_id uuid, p_branding jsonb, p_company jsonb) returns void
language plpgsql security definer set search_path = public as $$
declare before jsonb := patch_workspace_settings(p_workspace_id, jsonb_build_object('company_details', coalesce(p_company, '{}')));
begin
  perform save_workspace_branding(p_workspace_id, merged_settings(before -> 'branding', p_branding));
  perform internal.begin_brand(p_workspace_id);
end $$;

/* The apps that a workspace has records in; their tables say so by `fills_app`. */
create or replace function internal.apps_in_use(workspace uuid) returns text[]
language plpgsql stable security definer set search_path = public as $$
declare
  part internal.app_tables;
  is_used boolean;
  used text[] := '{}';
begin
  for part in select * from internal.app_tables order by app_id, source loop
    continue when part.app_id = any (used);
    execute format('select exists (select from %I where workspace_id = $1 and (%s))', part.source, part.condition) into is_used using workspace;
    if is_used then used := used || part.app_id; end if;
  end loop;
  return used;
end $$;

/* The same for administrators, who read what stays before they choose. */
create or replace function get_apps_in_use(p_workspace_id uuid) returns text[]
language plpgsql stable security definer set search_path = public as $$
begin
  if p_workspace_id not in (select my_workspaces('admin', 'manage')) then
    raise exception 'You may not choose the apps of this workspace' using errcode = '42501';
  end if;
  return internal.apps_in_use(p_workspace_id);
end $$;

/* Switches the chosen apps on, and off what is neither chosen nor in use. Apps that nobody is offered stay as they are.
   With the preset that they come from people land on its page. */
create or replace function choose_workspace_apps(p_workspace_id uuid, p_app_ids text[], p_preset_key text default null) returns void
language plpgsql security definer set search_path = public as $$
declare
  wanted text[];
  landing text;
begin
  -- It refuses whoever may not change any.
  perform patch_workspace_settings(p_workspace_id, '{}');
  wanted := p_app_ids || 'crm'::text || internal.apps_in_use(p_workspace_id);
  -- Without any row all apps are on.
  if not exists (select from workspace_apps where workspace_id = p_workspace_id) then
    insert into workspace_apps (workspace_id, app_id, enabled, is_core_app) select p_workspace_id, app.* from preset_apps(null) app;
  end if;
  insert into workspace_apps as a (workspace_id, app_id, enabled, is_core_app)
  select p_workspace_id, app.app_id, app.is_core_app or app.app_id = any (wanted), app.is_core_app
  from preset_apps(null) app join app_registry r on r.id = app.app_id
  where r.is_core_eligible and r.is_onboarding_visible and r.status in ('online', 'degraded')
  on conflict (workspace_id, app_id) do update set enabled = excluded.enabled or a.is_core_app;
  select landing_route into landing from app_presets where preset_key = p_preset_key and is_active and user_selectable;
  if found then
    update workspaces set applied_preset_key = p_preset_key where id = p_workspace_id;
    if landing <> '' then perform patch_workspace_settings(p_workspace_id, jsonb_build_object('default_landing_route', landing)); end if;
  end if;
end $$;
