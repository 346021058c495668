-- A shop or café. All that it sells, and everybody who works there, names it.
create table if not exists epos_venues (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  currency text,
  location_id uuid
);
call workspace_table('epos_venues', 'retail');
call reference('epos_venues', 'location_id', 'business_locations');
-- All that was ever sold goes with a venue, so selling there is not enough to change it.
call set_rule('epos_venues', 'insert', $$workspace_id in (select my_workspaces('retail', 'manage'))$$);
call set_rule('epos_venues', 'update', $$workspace_id in (select my_workspaces('retail', 'manage'))$$);
call set_rule('epos_venues', 'delete', $$workspace_id in (select my_workspaces('retail', 'manage'))$$);
-- Amounts stay what they were.
call kept('epos_venues', '{currency}');

/* The venue in which the caller sells. */
create or replace function internal.own_venue(venue uuid) returns epos_venues language plpgsql stable security definer set search_path = public as $$
declare found_venue epos_venues;
begin
  select * into found_venue from epos_venues v
  where v.id = venue and (is_backend() or v.workspace_id in (select my_workspaces('retail', 'contribute')));
  if found_venue.id is null then raise exception 'You may not sell for this venue' using errcode = '42501'; end if;
  return found_venue;
end $$;
