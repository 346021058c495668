-- What happened with customers, from all tables that say so by `touches`. The history of a record, the latest activity, the figures of
-- mails and health ask these functions, so that each of them knows the same.

/* The rows that tell of these customers, past the row rules, under which no index finds an address. Only their ids: whoever asks
   reads them by the rules of their tables. */
create or replace function internal.rows_touching(place uuid, contacts uuid[], company uuid, deal uuid, addresses text[])
returns table (source text, ids uuid[]) language plpgsql stable security definer set search_path = public as $$
declare
  t internal.touches;
  ways text[];
begin
  for t in select * from internal.touches loop
    ways := case when t.found_by is not null then array[t.found_by] else array[
      case when t.contact !~ '^null' then format('select id from %I where %s = any ($2)', t.source, t.contact) end,
      case when t.company !~ '^null' then format('select id from %I where %s = $3', t.source, t.company) end,
      case when t.deal !~ '^null' then format('select id from %I where %s = $4', t.source, t.deal) end,
      case when t.people is not null then format('select id from %I where %s && $5 and workspace_id = $1', t.source, t.people) end] end;
    execute format('select array_agg(id) from (%s) known', array_to_string(ways, ' union ')) into ids
      using place, contacts, company, deal, addresses;
    source := t.source;
    if ids is not null then return next; end if;
  end loop;
end $$;

/* The contact with one of these addresses, first the one that is asked about. */
create or replace function internal.customer_at(place uuid, addresses text[], wanted uuid default null) returns uuid
language sql stable security definer set search_path = public as $$
  select id from hub_contacts where workspace_id = place and mail_key(email) = any (addresses) and mail_key(email) <> '' and deleted_at is null
  order by id = wanted desc, created_at, id limit 1
$$;

/* What happened with a contact, a company, a deal since it began, an invoice, or everybody in a workspace, the latest first, as far as the
   caller may read it. Of a workspace these are the latest few of each table. */
create or replace function internal.touches_of(
  p_kind text, p_id uuid, p_before timestamptz default 'infinity', p_before_id uuid default null, p_limit int default null
) returns table (
  id uuid, kind text, happened_at timestamptz, direction text, actor_id uuid, contact_id uuid, company_id uuid, deal_id uuid,
  title text, description text, link text, details jsonb
) language plpgsql stable as $$
declare
  place uuid := case when p_kind = 'workspace' then p_id end;
  named uuid := case when p_kind = 'company' then p_id end;
  contacts uuid[];
  addresses text[];
  since timestamptz := '-infinity';
  ends timestamptz := 'infinity';
  t record;
  parts text[] := '{}';
begin
  if p_kind = 'contact' then
    select c.workspace_id, array[c.id], array[mail_key(c.email)] into place, contacts, addresses from hub_contacts c where c.id = p_id;
    -- Whoever was also billed as a company, with their own address, is the same person.
    select k.id into named from hub_companies k
    where k.workspace_id = place and lower(k.email) = addresses[1] and addresses[1] <> '' order by k.created_at limit 1;
  elsif p_kind = 'company' then
    select c.workspace_id, array_agg(k.id), array_agg(mail_key(k.email)) || mail_key(min(c.email)) into place, contacts, addresses
    from hub_companies c left join hub_contacts k on k.company_id = c.id and k.deleted_at is null where c.id = p_id group by c.id;
  elsif p_kind = 'deal' then
    select d.workspace_id, array[k.id], array[mail_key(k.email)], d.created_at, coalesce(d.actual_close_date + 1, 'infinity')
    into place, contacts, addresses, since, ends from hub_deals d left join hub_contacts k on k.id = d.contact_id where d.id = p_id;
  elsif p_kind = 'invoice' then
    select i.workspace_id into place from invoices i where i.id = p_id;
  end if;
  if place is null then return; end if;

  for t in select known.*, found.ids from internal.touches known left join (
      select * from internal.rows_touching(place, contacts, named, case p_kind when 'deal' then p_id end,
        array_remove(addresses, '')) where p_kind <> 'invoice'
      union all select 'invoice_events', array_agg(e.id) from invoice_events e where p_kind = 'invoice' and invoice_id = p_id
      union all select 'invoice_payments', array_agg(e.id) from invoice_payments e where p_kind = 'invoice' and invoice_id = p_id) found
      on found.source = known.source and found.ids is not null
    -- Who leaves a list is news on their own page only.
    where p_kind = 'workspace' and known.source <> 'hub_marketing_consents' or found.ids is not null
  loop
    parts := parts || format($f$select id, (%s)::text, (%s)::timestamptz, (%s)::text, %s, coalesce(%s, %s), %s, %s, (%s)::text, (%s)::text,
        (%s)::text, %s, %s, %s from %I where %s and (%s) and (%s)$f$,
      t.kind, t.at, t.direction, t.actor, t.contact,
      case when t.people is null then 'null' else format('internal.customer_at(workspace_id, %s, %L)', t.people, contacts[1]) end,
      t.company, t.deal, t.title, t.description, t.link, t.details, t.same, t.rank, t.source,
      case when p_kind <> 'workspace' then format('id = any (%L)', t.ids)
        else format('id in (select id from %I where workspace_id = %L and (%s) <= least(now(), %L) and (%s) order by %s desc limit %s)',
          t.source, place, t.at, p_before, t.condition, t.at, 30 + 3 * coalesce(p_limit, 50)) end,
      t.condition,
      case p_kind when 'company' then format('%s or %s = %L', t.is_talk, t.company, p_id)
        when 'deal' then format('%s = %L or %s and %s between %L and %L', t.deal, p_id, t.is_talk, t.at, since, ends)
        when 'workspace' then case when t.people is null then 'true'
          else format('coalesce(%s, internal.customer_at(workspace_id, %s)) is not null', t.contact, t.people) end
        else 'true' end);
  end loop;
  if parts = '{}' then return; end if;
  return query execute format($f$
    select o.id, o.kind, o.happened_at, o.direction, o.actor_id, o.contact_id, o.company_id, o.deal_id, o.title, o.description, o.link, o.details
    from (select distinct on (same) * from (%s) line (id, kind, happened_at, direction, actor_id, contact_id, company_id, deal_id, title,
      description, link, details, same, rank) order by same, rank, id) o
    where (o.happened_at, o.id) < ($1, coalesce($2, 'ffffffff-ffff-ffff-ffff-ffffffffffff')) order by o.happened_at desc, o.id desc limit $3$f$,
    array_to_string(parts, ' union all ')) using p_before, p_before_id, p_limit;
end $$;

/* When the company last had to do with each customer, with one company or with one contact, past the row rules: for health, which
   shows no words. What is planned counts from when it was agreed. With `p_since` only what was written down from then on is read. */
drop function if exists internal.last_talks(uuid, uuid, uuid);
create or replace function internal.last_talks(place uuid, p_company uuid, p_contact uuid, p_since timestamptz default '-infinity')
returns table (company_id uuid, contact_id uuid, last_at timestamptz) language plpgsql stable security definer set search_path = public as $$
declare
  contacts uuid[] := array(select id from hub_contacts c where c.id = p_contact or c.company_id = p_company);
  addresses text[] := array(select mail_key(email) from hub_contacts c where c.id = any (contacts) and mail_key(email) <> '');
  is_one boolean := coalesce(p_company, p_contact) is not null;
  t record;
begin
  for t in select known.*, found.ids from internal.touches known left join internal.rows_touching(
      case when is_one then place end, contacts, p_company, null, addresses) found on found.source = known.source
    where found.ids is not null or not is_one
  loop
    return query execute format($f$
      with known as materialized (
        select %s as company, %s as contact, %s as people, case when %s > now() then created_at else %s end as at from %I
        where workspace_id = $1 and (%s) and (%s) and %s and created_at >= $2
      )
      select coalesce(company, p.company_id), contact, max(at) from known left join hub_contacts p on p.id = contact
      where coalesce(company, contact) is not null group by 1, 2
      union all
      select p.company_id, p.id, max(at) from known cross join unnest(people) reached
        join hub_contacts p on p.workspace_id = $1 and mail_key(p.email) = reached and p.deleted_at is null
      where reached <> '' group by 1, 2$f$,
      t.company, t.contact, coalesce(t.people, 'null::text[]'), t.at, t.at, t.source, t.condition, t.is_talk,
      case when is_one then format('id = any (%L)', t.ids) else 'true' end) using place, p_since;
  end loop;
end $$;

/* Keeps the day on which something last happened with the contacts of a workspace: once a day for each at most, as open lists follow it. */
create or replace function internal.keep_last_activity(place uuid, since timestamptz) returns void
language sql security definer set search_path = public as $$
  update hub_contacts c set last_activity_at = talk.last_at
  from (select contact_id, max(last_at) as last_at from internal.last_talks(place, null, null, since) where contact_id is not null group by 1) talk
  where c.id = talk.contact_id and c.workspace_id = place and c.deleted_at is null
    and (c.last_activity_at is null or c.last_activity_at::date < talk.last_at::date)
$$;
/* The same for contacts who were written to before they were added. Their mails without a name get theirs. */
create or replace function internal.keep_earlier_activity(contacts uuid[]) returns void
language plpgsql security definer set search_path = public as $$
begin
  update mail_messages m set from_name = c.full_name from hub_contacts c
  where c.id = any (contacts) and c.full_name <> '' and m.workspace_id = c.workspace_id and mail_people(m) && array[mail_key(c.email)]
    and not m.is_outbound and coalesce(m.from_name, '') = '';
  update hub_contacts c set last_activity_at = talk.last_at
  from unnest(contacts) wanted join hub_contacts one on one.id = wanted cross join lateral (
    select max(last_at) as last_at from internal.last_talks(one.workspace_id, null, one.id) where contact_id = one.id) talk
  where c.id = one.id and talk.last_at is not null and c.last_activity_at is null;
end $$;
create or replace function ask_for_earlier_talks() returns trigger language plpgsql security definer set search_path = public as $$
declare added record;
begin
  if loads_samples() then return null; end if;
  for added in select workspace_id as place, array_agg(id) as ids from after where email <> '' group by 1 loop
    if cardinality(added.ids) <= 20 then
      perform internal.run_later('keep-last-activity', jsonb_build_object('workspace_id', added.place, 'contacts', added.ids));
    else
      perform internal.run_later('keep-last-activity', jsonb_build_object('workspace_id', added.place, 'is_first', true),
        now() + interval '1 minute', added.place || ' all');
    end if;
  end loop;
  return null;
end $$;
create or replace trigger ask_for_earlier_talks after insert on hub_contacts referencing new table as after
  for each statement execute function ask_for_earlier_talks();
revoke execute on function internal.keep_last_activity, internal.keep_earlier_activity from public, anon, authenticated;
grant execute on function internal.keep_earlier_activity to service_role;
grant execute on function internal.keep_last_activity to service_role;
call once('hub_contacts: last activity', $$
  select internal.run_later('keep-last-activity', jsonb_build_object('workspace_id', id, 'is_first', true), now(), id::text) from workspaces
$$);
revoke execute on function internal.last_talks from public, anon, authenticated;
grant execute on function internal.last_talks to service_role;
