create table if not exists hub_bookings (
  id uuid primary key default gen_random_uuid(),
  timezone text,
  status text,
  guest_name text,
  guest_email text,
  notes text,
  booking_type_id uuid,
  contact_id uuid,
  assigned_to uuid,
  start_time timestamptz not null,
  end_time timestamptz not null
);
call workspace_table('hub_bookings', 'crm');
call reference('hub_bookings', 'booking_type_id', 'hub_booking_types');
call reference('hub_bookings', 'contact_id', 'hub_contacts');
