-- Strangers write, call and ask before they stand among the contacts. Once somebody gets their address or number there, all of that is
-- theirs, too.
create table if not exists internal.strangers (source text primary key, link text not null, address text, number text);

/* Gives the rows of a table that name no contact yet to the one who gets the same mail address or telephone number later. */
create or replace procedure known_later(t text, address text default null, number text default null, link text default 'contact_id')
language plpgsql as $$
begin
  insert into internal.strangers values (t, link, address, number)
  on conflict (source) do update set link = excluded.link, address = excluded.address, number = excluded.number;
  if address is not null then
    execute format('create index if not exists %I on %I (workspace_id, mail_key(%s)) where %I is null', t || '_unknown_mail', t, address, link);
  end if;
  if number is not null then
    execute format('create index if not exists %I on %I (workspace_id, number_end(%s)) where %I is null', t || '_unknown_number', t, number, link);
  end if;
end $$;

/* Ties what strangers left to these contacts, of several with the same address to the first. */
create or replace function internal.know_strangers(contacts uuid[]) returns void language plpgsql security definer set search_path = public as $$
declare
  s internal.strangers;
  changes text;
begin
  for s in select * from internal.strangers loop
    changes := format('update %I r set %I = c.id%s', s.source, s.link, case when exists (
      select from pg_attribute where attrelid = s.source::regclass and attname = 'company_id' and not attisdropped)
      then ', company_id = coalesce(r.company_id, c.company_id)' end);
    if s.address is not null then
      execute format('%s from (select distinct on (workspace_id, mail_key(email)) * from hub_contacts
          where id = any ($1) and mail_key(email) <> '''' order by workspace_id, mail_key(email), created_at, id) c
        where r.%I is null and r.workspace_id = c.workspace_id and mail_key(r.%s) = mail_key(c.email)', changes, s.link, s.address) using contacts;
    end if;
    if s.number is not null then
      execute format('%s from (select k.*, written from hub_contacts k cross join lateral (values (phone), (mobile)) n (written)
          where id = any ($1) and length(number_end(written)) = 6) c
        where r.%I is null and r.workspace_id = c.workspace_id and number_end(r.%3$s) = number_end(c.written) and is_number(c.written, r.%3$s)',
        changes, s.link, s.number) using contacts;
    end if;
  end loop;
end $$;
revoke execute on function internal.know_strangers from public, anon, authenticated;
