create table if not exists brand_kits (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_default boolean default false,
  colors jsonb,
  fonts jsonb,
  texts jsonb
);
call workspace_table('brand_kits', 'members', 'assets');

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
update brand_kits k set is_default = false where is_default and exists (
  select from brand_kits o where o.workspace_id = k.workspace_id and o.is_default and (o.created_at, o.id) > (k.created_at, k.id));
create unique index if not exists brand_kits_default on brand_kits (workspace_id) where is_default;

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
