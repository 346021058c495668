-- Who holds how many shares of which class now. It follows from equity_transactions, which tells how it came to that.
create table if not exists cap_table_entries (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  shareholder_name text not null,
  shareholder_type text,
  share_class text,
  shares_owned numeric not null default 0,
  fully_diluted_shares numeric,
  is_active boolean not null default true
);
alter table cap_table_entries add column if not exists stakeholder_id uuid, add column if not exists share_class_id uuid;
call managed_table('cap_table_entries', 'finance', 'finance');
call unrecorded('cap_table_entries', 'worked out from the ledger of shares');
call read_only('cap_table_entries');
call reference('cap_table_entries', 'entity_id', 'equity_entities', 'restrict');
call fills_page('cap_table_entries', '/ops/equity');
call fills_app('cap_table_entries', 'equity');

-- Lines from before they named both by id: the first ones of a company have the id of their entry in the ledger.
call once('cap_table_entries: one line for each holding', $$
  update cap_table_entries c set stakeholder_id = t.to_stakeholder_id, share_class_id = t.share_class_id
  from equity_transactions t where t.id = c.id and c.stakeholder_id is null;
  with named as (
    select c.id, min(s.id::text)::uuid as holder, min(k.id::text)::uuid as class
    from cap_table_entries c join equity_stakeholders s on s.entity_id = c.entity_id and s.name = c.shareholder_name
    join equity_share_classes k on k.entity_id = c.entity_id and k.class_name = c.share_class
    where c.stakeholder_id is null group by c.id having count(*) = 1
  )
  update cap_table_entries c set stakeholder_id = holder, share_class_id = class from named n where n.id = c.id;
  -- Several lines of one holder and class become one.
  with held as (
    select min(id::text)::uuid as first, array_agg(id) as lines, coalesce(sum(shares_owned) filter (where is_active), 0) as shares
    from cap_table_entries where stakeholder_id is not null and share_class_id is not null
    group by stakeholder_id, share_class_id having count(*) > 1
  ), others as (
    delete from cap_table_entries c using held where c.id = any (lines) and c.id <> first
  )
  update cap_table_entries c set shares_owned = shares, is_active = shares > 0 from held where c.id = first;
  update equity_stakeholders s set shares_owned = held.shares
  from (select stakeholder_id, sum(shares_owned) as shares from cap_table_entries group by 1) held
  where held.stakeholder_id = s.id and s.shares_owned <> held.shares
$$);
call reference('cap_table_entries', 'stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('cap_table_entries', 'share_class_id', 'equity_share_classes', 'restrict');
create unique index if not exists cap_table_entries_holding on cap_table_entries (stakeholder_id, share_class_id);

create or replace function follow_class_name() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update cap_table_entries set share_class = new.class_name where share_class_id = new.id;
  return null;
end $$;
create or replace trigger follow_class_name after update of class_name on equity_share_classes for each row
  when (new.class_name <> old.class_name) execute function follow_class_name();
