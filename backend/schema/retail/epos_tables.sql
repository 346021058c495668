-- The tables as they stand in the room, in steps of the plan's grid.
create table if not exists epos_areas (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  name text not null,
  sort_order int not null default 0
);
call part_table('epos_areas', 'venue_id', 'epos_venues');

create table if not exists epos_tables (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  area_id uuid,
  name text not null,
  table_number text not null,
  capacity int not null default 4 check (capacity > 0),
  min_capacity int not null default 1,
  shape text not null default 'square' check (shape in ('square', 'round', 'rectangle')),
  position_x int not null default 0,
  position_y int not null default 0,
  status text not null default 'available' check (status in ('available', 'occupied')),
  occupied_at timestamptz,
  is_active boolean not null default true
);
call part_table('epos_tables', 'venue_id', 'epos_venues');
call reference('epos_tables', 'area_id', 'epos_areas');
call fills_page('epos_tables', '/retail/tables /retail/kitchen');
call fills_app('epos_tables', 'kitchen-tables');
create unique index if not exists epos_tables_once on epos_tables (venue_id, table_number) where is_active;

create or replace function note_guests() returns trigger language plpgsql as $$
begin
  new.occupied_at := case new.status when 'occupied' then coalesce(case when old.status = 'occupied' then old.occupied_at end, now()) end;
  return new;
end $$;
create or replace trigger note_guests before update of status on epos_tables for each row execute function note_guests();
