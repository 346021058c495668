create table if not exists equity_share_classes (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  class_name text not null default '',
  class_type text not null default 'common',
  authorized_shares numeric not null default 0,
  issued_shares numeric not null default 0,
  shares_granted numeric not null default 0,
  price_per_share numeric,
  voting_rights boolean not null default true,
  votes_per_share numeric not null default 1,
  liquidation_preference numeric not null default 1,
  participation_cap numeric,
  dividend_rate numeric,
  anti_dilution_type text not null default 'none',
  conversion_ratio numeric not null default 1,
  board_seats int not null default 0,
  pro_rata_rights boolean not null default false,
  drag_along boolean not null default false,
  tag_along boolean not null default false,
  seniority_order int not null default 0,
  metadata jsonb not null default '{}'
);
call managed_table('equity_share_classes', 'finance', 'finance');
call reference('equity_share_classes', 'entity_id', 'equity_entities', 'restrict');
call recorded('equity_share_classes', 'share_class', 'class_name', without => '{issued_shares,shares_granted}', log => 'equity');

-- What is issued follows from the ledger, and what is granted from the grants.
create or replace function keep_class_totals() returns trigger language plpgsql as $$
begin
  new.issued_shares := case tg_op when 'UPDATE' then old.issued_shares else 0 end;
  new.shares_granted := case tg_op when 'UPDATE' then old.shares_granted else 0 end;
  return new;
end $$;
create or replace trigger keep_class_totals before insert or update of issued_shares, shares_granted on equity_share_classes
  for each row when (is_from_page()) execute function keep_class_totals();

drop function if exists equity_class_totals(uuid);
/* Each share class of a company: what is issued, what is set aside for options or granted, and what is left of the authorised shares.
   A class of the type "esop_pool" is a pool as a whole: what nobody has been granted yet is `grantable` all the same. */
create or replace function equity_class_totals(p_entity_id uuid) returns table (id uuid, class_name text, class_type text, price_per_share numeric,
  authorized numeric, issued numeric, pool numeric, free numeric, grantable numeric)
language sql stable as $$
  with granted as (
    select share_class_id, plan_id, sum(shares_granted - shares_forfeited - shares_exercised) as open, sum(shares_exercised) as exercised
    from equity_grants where entity_id = p_entity_id group by 1, 2
  ), pools as (
    select p.share_class_id, greatest(p.total_shares_reserved - coalesce(g.exercised, 0), coalesce(g.open, 0)) as shares
    from equity_plans p left join granted g on g.plan_id = p.id and g.share_class_id = p.share_class_id where p.entity_id = p_entity_id
    union all select share_class_id, open from granted g
      where not exists (select from equity_plans p where p.id = g.plan_id and p.share_class_id = g.share_class_id)
  ), totals as (
    select c.*, set_aside, case c.class_type when 'esop_pool' then greatest(c.authorized_shares - c.issued_shares, set_aside) else set_aside end as pooled
    from equity_share_classes c cross join lateral (
      select coalesce(sum(shares), 0) as set_aside from pools where share_class_id = c.id) aside
    where c.entity_id = p_entity_id
  )
  select id, class_name, class_type, price_per_share, authorized_shares, issued_shares, pooled, authorized_shares - issued_shares - pooled,
    authorized_shares - issued_shares - set_aside
  from totals order by seniority_order, created_at, id
$$;

/* What names a share class, which stays as long as anything does. */
create or replace function share_class_dependencies(p_class_id uuid) returns table (relation text, row_count bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  if not exists (select from equity_share_classes where id = p_class_id and workspace_id in (select my_workspaces('finance', 'view'))) then
    raise exception 'You may not see what belongs to this share class' using errcode = '42501';
  end if;
  return query select * from internal.dependencies_of('equity_share_classes', p_class_id);
end $$;

/* How much there is below each part of a company's register. */
create or replace function equity_counts(p_entity_id uuid) returns table (grants bigint, holders bigint, transactions bigint, financing bigint)
language sql stable as $$
  select (select count(*) from equity_grants where entity_id = p_entity_id),
    (select count(*) from equity_stakeholders where entity_id = p_entity_id),
    (select count(*) from equity_transactions where entity_id = p_entity_id),
    (select count(*) from equity_financing_rounds where entity_id = p_entity_id)
      + (select count(*) from equity_convertibles where entity_id = p_entity_id)
      + (select count(*) from equity_valuations where entity_id = p_entity_id)
      + (select count(*) from equity_share_sales where entity_id = p_entity_id)
$$;
