-- How a workspace begins.

/* The part of an address that a name gives: "Åse's Kiln & Co." gives "ases-kiln-co". Empty when nothing of it is left. */
create or replace function slug_of(name text) returns text language sql immutable as $$
  select trim(both '-' from left(regexp_replace(regexp_replace(
    translate(lower(name), 'åäàáâãæöøòóôõœüùúûéèêëíìîïñçß', 'aaaaaaaooooooouuuueeeeiiiincs'),
    '[''’.]', '', 'g'), '[^a-z0-9]+', '-', 'g'), 40))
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
$$;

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
  insert into workspaces (name, slug, brand_slug, logo_url, brand_logo_url, brand_primary_color, applied_preset_key, settings)
  values (workspace_name, wanted, about ->> 'brand', about ->> 'logo_url', about ->> 'logo_url', about ->> 'primary_color',
    preset, about -> 'settings')
  returning id into made;
  insert into memberships (workspace_id, user_id, role, source) values (made, person, 'owner', 'provisioning');
  insert into workspace_apps (workspace_id, app_id, enabled, is_core_app) select made, p.* from preset_apps(preset) p;
  insert into folders (workspace_id, created_by, name)
  select made, person, folder from unnest('{Brand, Documents, Photos}'::text[]) folder;
  perform ensure_personal_folder(made, person);
  return made;
end $$;
revoke execute on function provision_workspace from public, anon, authenticated;
