-- Reports that are mailed every month or quarter, with the figures up to the end of the last one.
create table if not exists report_schedules (
  id uuid primary key default gen_random_uuid(),
  -- Whose figures; those of all companies without it.
  entity_id uuid,
  report_type text not null,
  frequency text not null default 'monthly' check (frequency in ('monthly', 'quarterly')),
  day_of_month int not null default 1 check (day_of_month between 1 and 28),
  email_to text[] not null default '{}' check (cardinality(email_to) <= 20),
  format text not null default 'pdf' check (format in ('pdf', 'csv')),
  next_run_date date not null default current_date
);
call workspace_table('report_schedules', 'finance');
-- They are mailed with all that the books say, also of what each was paid.
call allow_only('report_schedules', $$report_type not in ('general_ledger', 'cash_flow') or workspace_id in (select my_pay_workspaces())$$);
call recorded('report_schedules', 'report_schedule', 'report_type');
call reference('report_schedules', 'entity_id', 'equity_entities', 'cascade');
create index if not exists report_schedules_due on report_schedules (next_run_date);

/* The first such day after another one. A quarter is reported in the month after it. */
create or replace function internal.next_report_day(frequency text, day int, after date) returns date language sql immutable as $$
  select min(turn) from (
    select (date_trunc('month', after) + months * interval '1 month')::date + day - 1 as turn from generate_series(0, 3) months
  ) turns where turn > after and (frequency = 'monthly' or extract(month from turn)::int % 3 = 1)
$$;

create or replace function keep_report_schedule() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'INSERT' and (select count(*) from report_schedules where workspace_id = new.workspace_id) >= 100 then
    raise exception 'There are too many schedules. Remove old ones first';
  end if;
  new.next_run_date := internal.next_report_day(new.frequency, new.day_of_month, internal.today_of(new.created_by));
  return new;
end $$;
create or replace trigger keep_report_schedule before insert or update of frequency, day_of_month, next_run_date on report_schedules
  for each row when (auth.uid() is not null) execute function keep_report_schedule();

/* Those who answer for the books hear of a report that did not leave, as its readers wait for it. */
call given_up('send-report', 'schedule_id', $$
  select internal.tell_bookkeepers(workspace_id, 'report_not_sent', 'A planned report was not sent', array_to_string(email_to, ', '),
    '/finance/reports', concat_ws(' ', 'report', id, next_run_date)) from report_schedules where id = $1$$);

/* The reports of a company whose day has come, each with that day. */
create or replace function internal.take_due_reports(workspace uuid) returns table (id uuid, day date) language sql set search_path = public as $$
  with due as (
    select s.id, s.next_run_date as day from report_schedules s
    where s.workspace_id = workspace and s.next_run_date <= internal.today_of(s.created_by) for update skip locked
  )
  update report_schedules s set next_run_date = internal.next_report_day(s.frequency, s.day_of_month, internal.today_of(s.created_by))
  from due where s.id = due.id returning due.id, due.day
$$;

/* Whoever leaves reads no more figures. A report that nobody else gets is no longer mailed. */
create or replace function internal.take_out_of_reports(gone memberships) returns void language plpgsql security definer set search_path = public as $$
declare address text := (select lower(email) from profiles where user_id = gone.user_id and email <> '');
begin
  update report_schedules set email_to = array(
    select reader from unnest(email_to) with ordinality r (reader, place) where lower(reader) <> address order by place)
  where workspace_id = gone.workspace_id and exists (select from unnest(email_to) reader where lower(reader) = address);
  if found then delete from report_schedules where workspace_id = gone.workspace_id and email_to = '{}'; end if;
end $$;
revoke execute on function internal.take_out_of_reports from public;
create or replace trigger take_out_of_reports after update on memberships for each row
when (is_live(old) and not is_live(new)) execute function hand_on();
