-- What passes between the company and its customers, read where each table keeps it. A table joins with one call in its own file:
--   call touches('hub_bookings', $$'booking'$$, at => 'start_time', people => 'array[mail_key(guest_email)]');
create schema if not exists internal;
create table if not exists internal.touches (
  source text primary key,
  kind text not null,
  at text not null,
  people text,
  found_by text,
  contact text not null,
  company text not null,
  deal text not null,
  direction text not null,
  actor text not null,
  title text not null,
  description text not null,
  link text not null,
  details text not null,
  same text not null,
  condition text not null,
  is_talk text not null,
  rank int not null
);
grant select on internal.touches to authenticated;

/* Has the contacts of a workspace brought up to date a minute after something happened there. Who comes meanwhile waits for nobody. */
create or replace function internal.ask_for_last_talks() returns trigger language plpgsql security definer set search_path = public as $$
declare place uuid;
begin
  for place in select distinct workspace_id from after where workspace_id is not null loop
    -- One that was given up begins anew.
    if not exists (select from internal.jobs where name = 'keep-last-activity' and key = place::text and run_at < 'infinity') then
      perform internal.run_later('keep-last-activity', jsonb_build_object('workspace_id', place), now() + interval '1 minute', place::text);
    end if;
  end loop;
  return null;
end $$;

/* All but the table are expressions over its columns. `people` are the addresses of those outside, as `mail_key` writes them. Where no
   column names a customer, `found_by` is a query for the rows of contacts ($2), a company ($3), a deal ($4) or addresses ($5). Of lines
   with the `same` name the one with the lowest `rank` shows. Health counts what `is_talk`, and only that stands at the company of a
   contact. */
create or replace procedure touches(
  t text, kind text, at text default 'created_at', people text default null, found_by text default null, contact text default null,
  company text default null, deal text default null, direction text default $$'inbound'$$, actor text default 'null::uuid',
  title text default 'null', description text default 'null', link text default 'null', details text default 'null::jsonb',
  same text default 'id::text', condition text default 'true', is_talk text default 'true', rank int default 1
) language plpgsql as $$
declare
  columns text[] := array(select attname from pg_attribute where attrelid = t::regclass and attnum > 0 and not attisdropped);
begin
  delete from internal.touches where source = t;
  insert into internal.touches values (t, kind, at, people, found_by,
    coalesce(contact, case when 'contact_id' = any (columns) then 'contact_id' end, 'null::uuid'),
    coalesce(company, case when 'company_id' = any (columns) then 'company_id' end, 'null::uuid'),
    coalesce(deal, case when 'deal_id' = any (columns) then 'deal_id' end, 'null::uuid'),
    direction, actor, title, description, link, details, same, condition, is_talk, rank);
  -- Contacts know the day on which something last happened with them.
  if is_talk <> 'false' then
    execute format('create or replace trigger ask_for_last_talks after insert on %I referencing new table as after
      for each statement execute function internal.ask_for_last_talks()', t);
  end if;
  if people is not null and found_by is null then
    execute format('create index if not exists %I on %I using gin ((%s)) with (fastupdate = off)', t || '_people', t, people);
  end if;
end $$;
