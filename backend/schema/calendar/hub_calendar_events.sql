-- Calendar of customers.
create table if not exists hub_calendar_events (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  color text,
  related_contact_id uuid,
  all_day boolean default false,
  start_date timestamptz not null,
  end_date timestamptz
);
call workspace_table('hub_calendar_events', 'crm');
call reference('hub_calendar_events', 'related_contact_id', 'hub_contacts');
