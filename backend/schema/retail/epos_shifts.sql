-- The roster. A shift past midnight belongs to the day on which it begins.
create table if not exists epos_shifts (
  id uuid primary key default gen_random_uuid(),
  venue_id uuid not null,
  staff_id uuid,
  scheduled_start timestamptz,
  scheduled_end timestamptz,
  started_at timestamptz,
  break_minutes int not null default 0 check (break_minutes >= 0),
  constraint epos_shifts_last check (scheduled_end > scheduled_start and scheduled_end <= scheduled_start + interval '24 hours')
);
call part_table('epos_shifts', 'venue_id', 'epos_venues');
call fills_page('epos_shifts', '/retail/roster');
-- Whoever leaves keeps their hours on the timesheet.
call reference('epos_shifts', 'staff_id', 'epos_staff');
call set_rule('epos_shifts', 'select', $$venue_id in (select my_venues('schedule_view')) or venue_id in (select my_venues('timesheet_view'))$$);
call set_rule('epos_shifts', 'insert', $$venue_id in (select my_venues('schedule_edit'))$$);
call set_rule('epos_shifts', 'update', $$venue_id in (select my_venues('schedule_edit')) or venue_id in (select my_venues('timesheet_edit'))$$);
call set_rule('epos_shifts', 'delete', $$venue_id in (select my_venues('schedule_edit'))$$);
create index if not exists epos_shifts_by_day on epos_shifts (venue_id, scheduled_start);
