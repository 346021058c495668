create schema if not exists internal;

-- Triggers of many tables ask for these. They stand among the helpers, which come first: while a new version prepares the database, the
-- former one goes on writing invoices, deals and employees.

/* The day that it is for whoever acts. Jobs, and visitors who open a link, have no clock of their own here: for them it is that of the company. */
create or replace function internal.today_in(workspace uuid) returns date language plpgsql stable set search_path = public as $$
begin
  if auth.uid() is not null then return my_today(); end if;
  return (now() at time zone internal.zone_of(workspace))::date;
end $$;

/* The day that it is for somebody who may have no account, such as a colleague whose record alone is kept. */
create or replace function internal.today_for(person uuid, workspace uuid) returns date language plpgsql stable security definer set search_path = public as $$
begin
  if exists (select from profiles where user_id = person and timezone is not null) then return internal.today_of(person); end if;
  return (now() at time zone internal.zone_of(workspace))::date;
end $$;
