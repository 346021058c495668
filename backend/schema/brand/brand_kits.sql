create table if not exists brand_kits (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_default boolean default false,
  colors jsonb,
  fonts jsonb,
  texts jsonb
);
call workspace_table('brand_kits', 'members', 'assets');
call fills_app('brand_kits', 'brand-studio');

/* A workspace has one default kit: whoever names another one takes it from the former. */
create or replace function keep_one_default_kit() returns trigger language plpgsql security definer set search_path = public as $$
begin
  -- Of two people who choose at once the later one wins.
  perform pg_advisory_xact_lock(hashtext('default kit'), hashtext(new.workspace_id::text));
  update brand_kits set is_default = false where workspace_id = new.workspace_id and id <> new.id and is_default;
  return new;
end $$;
create or replace trigger keep_one_default_kit before insert or update of is_default, workspace_id on brand_kits
  for each row when (new.is_default) execute function keep_one_default_kit();
call once('brand_kits: one default', $$
  update brand_kits k set is_default = false where is_default and exists (
    select from brand_kits o where o.workspace_id = k.workspace_id and o.is_default and (o.created_at, o.id) > (k.created_at, k.id))
$$);
create unique index if not exists brand_kits_default on brand_kits (workspace_id) where is_default;

/* The first kit is the default one. There may be others that whoever makes one does not see. */
create or replace function begin_with_default_kit() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.is_default := new.is_default or not exists (select from brand_kits where workspace_id = new.workspace_id);
  return new;
end $$;
create or replace trigger begin_with_default_kit before insert on brand_kits for each row execute function begin_with_default_kit();

/* Kits for groups in which the person is not. Whoever made one sees it too, and so do administrators. */
create or replace function my_hidden_brand_kits() returns setof uuid
language sql stable security definer set search_path = public rows 5 as $$
  select k.id from brand_kits k
  where k.id in (select brand_kit_id from brand_kit_visibility_groups where workspace_id in (select my_workspaces()))
    and k.workspace_id not in (select my_workspaces('members', 'contribute')) and k.created_by is distinct from auth.uid()
    and not exists (select from brand_kit_visibility_groups g where g.brand_kit_id = k.id and g.group_id in (select my_groups()))
$$;
call allow_only('brand_kits', 'id not in (select my_hidden_brand_kits())');

-- Who sees a kit; everyone does without any.
create table if not exists brand_kit_visibility_groups (
  id uuid primary key default gen_random_uuid(),
  brand_kit_id uuid not null,
  group_id uuid not null
);
call part_table('brand_kit_visibility_groups', 'brand_kit_id', 'brand_kits');
-- A group that is deleted stays named: without any, the kit would be open to all.
call no_reference('brand_kit_visibility_groups', 'group_id');
create unique index if not exists brand_kit_visibility_groups_once on brand_kit_visibility_groups (brand_kit_id, group_id);

do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('brand_kit_visibility_groups', command,
      'brand_kit_id in (select id from brand_kits) and ' || rows_of('assets', 'manage'));
  end loop;
end $$;

/* Says who sees a kit; an empty list opens it to everyone. */
create or replace function set_brand_kit_groups(p_kit_id uuid, p_group_ids uuid[]) returns void language plpgsql as $$
declare
  kit brand_kits := (select k from brand_kits k where id = p_kit_id);
  before uuid[] := array(select group_id from brand_kit_visibility_groups where brand_kit_id = p_kit_id order by group_id);
  wanted uuid[] := array(select distinct unnest(p_group_ids) order by 1);
begin
  if before = wanted then return; end if;
  if kit.id is null or kit.workspace_id not in (select my_workspaces('assets', 'manage')) then
    raise exception 'Only those who manage the brand can choose who sees it' using errcode = '42501';
  end if;
  insert into brand_kit_visibility_groups (brand_kit_id, group_id) select p_kit_id, unnest(wanted) on conflict do nothing;
  delete from brand_kit_visibility_groups where brand_kit_id = p_kit_id and group_id <> all (wanted);
  perform note_brand_audience(kit.workspace_id, 'brand_kit', p_kit_id, kit.name, wanted);
end $$;

/* Where the default kit is deleted, the newest one that everybody sees takes its place, else any. */
create or replace function internal.go_on_with_other_kit(workspace uuid) returns void language sql security definer set search_path = public as $$
  update brand_kits set is_default = true where id = (
    select id from brand_kits k where workspace_id = workspace
    order by exists (select from brand_kit_visibility_groups where brand_kit_id = k.id), created_at desc, id limit 1)
$$;
revoke execute on function internal.go_on_with_other_kit from public;
create or replace function choose_other_default_kit() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.go_on_with_other_kit(old.workspace_id);
  return null;
end $$;
create or replace trigger choose_other_default_kit after delete on brand_kits for each row when (old.is_default) execute function choose_other_default_kit();
call once('brand_kits: a default again', $$
  select internal.go_on_with_other_kit(workspace_id) from brand_kits group by workspace_id having not bool_or(coalesce(is_default, false))
$$);

create table if not exists brand_kit_asset_refs (
  id uuid primary key default gen_random_uuid(),
  brand_kit_id uuid not null,
  asset_id uuid not null,
  sort_order int
);
call part_table('brand_kit_asset_refs', 'brand_kit_id', 'brand_kits');
call reference('brand_kit_asset_refs', 'asset_id', 'brand_hub_assets', 'cascade');
create unique index if not exists brand_kit_asset_refs_once on brand_kit_asset_refs (brand_kit_id, asset_id);

-- The assets of each kit, to read.
drop view if exists brand_assets;
create view brand_assets with (security_invoker = true) as
select a.*, a.asset_class as asset_type, r.brand_kit_id, r.sort_order
from brand_kit_asset_refs r join brand_hub_assets a on a.id = r.asset_id;
