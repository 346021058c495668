create table if not exists hub_booking_types (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  color text,
  slug text,
  public_slug text,
  assigned_to uuid,
  price numeric(18,4),
  duration_minutes int,
  buffer_before int,
  buffer_after int,
  is_default boolean default false,
  is_active boolean default true
);
call workspace_table('hub_booking_types', 'crm');
call second_name('booking_types', 'hub_booking_types');
