-- The ledger of shares. Lines are only added: what was wrong is put right by a line that names it in `corrects_id`.
create table if not exists equity_transactions (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  transaction_type text not null,
  transaction_date date not null,
  from_stakeholder_id uuid,
  to_stakeholder_id uuid,
  share_class_id uuid,
  shares numeric not null,
  price_per_share numeric,
  total_consideration numeric(18,4),
  grant_id uuid,
  financing_round_id uuid,
  document_envelope_id uuid,
  certificate_number text,
  board_approval_date date,
  notes text,
  metadata jsonb not null default '{}'
);
alter table equity_transactions add column if not exists corrects_id uuid,
  add column if not exists is_corrected boolean not null default false, add column if not exists origin text;
call managed_table('equity_transactions', 'finance', 'finance');
call unrecorded('equity_transactions', 'a ledger in which nothing changes; tells what is added');
call read_only('equity_transactions');
call reference('equity_transactions', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_transactions', 'from_stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_transactions', 'to_stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_transactions', 'share_class_id', 'equity_share_classes', 'restrict');
call reference('equity_transactions', 'grant_id', 'equity_grants', 'restrict');
call reference('equity_transactions', 'financing_round_id', 'equity_financing_rounds', 'restrict');
call reference('equity_transactions', 'corrects_id', 'equity_transactions', 'restrict');
call reference('equity_transactions', 'document_envelope_id', 'inkvalor_envelopes');
create unique index if not exists equity_transactions_corrected on equity_transactions (corrects_id);
create index if not exists equity_transactions_by_day on equity_transactions (entity_id, transaction_date desc, id);
-- What was taken back may come in again.
create unique index if not exists equity_transactions_origin on equity_transactions (entity_id, origin) where not is_corrected;
call tells('equity_transactions', 'equity_transaction', 'created', '{transaction_type,shares}', 'coalesce(new.grant_id::text, new.origin) is null',
  log => 'equity');

/* What the caller holds of each class, and since when. */
create or replace function my_class_holdings(p_workspace_id uuid)
returns table (id uuid, entity_id uuid, share_class text, shares_owned numeric, since date)
language plpgsql stable security definer set search_path = public rows 5 as $$
begin
  return query select c.id, c.entity_id, c.share_class, c.shares_owned, (
      select min(t.transaction_date) from equity_transactions t
      where t.to_stakeholder_id = c.stakeholder_id and t.share_class_id = c.share_class_id
        and not t.is_corrected and (t.grant_id is null or t.transaction_type = 'exercise'))
    from cap_table_entries c
    where c.workspace_id = p_workspace_id and c.is_active and c.stakeholder_id in (select my_holdings())
    order by c.shares_owned desc, c.id;
end $$;

create or replace function internal.require_register(workspace uuid) returns void language plpgsql stable as $$
begin
  if not is_backend() and not exists (select from my_workspaces('finance', 'manage') mine where mine = workspace) then
    raise exception 'Only people who manage the finances can change who owns the company' using errcode = '42501';
  end if;
end $$;

/* What somebody has of a class on a day and on each since: so many shares they could give away then. What was taken back counts for nothing. */
create or replace function internal.shares_since(holder uuid, class uuid, day date) returns numeric language sql stable set search_path = public as $$
  select min(held) from (
    select sum(sum(change)) over (order by since) as held from (
      select day as since, 0 as change
      union all
      select greatest(transaction_date, day), case when to_stakeholder_id = holder then shares else -shares end from equity_transactions
      where (to_stakeholder_id = holder or from_stakeholder_id = holder) and share_class_id = class
        and not is_corrected and transaction_type <> 'correction' and (grant_id is null or transaction_type = 'exercise')
    ) moved group by since
  ) days
$$;

/* The same of each class, for the forms in which somebody chooses a day. */
create or replace function shares_on_day(p_holder_id uuid, p_day date) returns table (share_class_id uuid, shares numeric)
language sql stable set search_path = public rows 5 as $$
  select class, internal.shares_since(p_holder_id, class, p_day)
  from (select distinct t.share_class_id from equity_transactions t where to_stakeholder_id = p_holder_id) had (class)
$$;

/* The cap table and the totals follow the lines that move shares, however many come at once. Of a grant only what is exercised
   does: options are no shares yet. */
create or replace function follow_ledger() returns trigger language plpgsql security definer set search_path = public as $$
declare
  holders uuid[];
  classes uuid[];
  changes numeric[];
  held numeric;
  most numeric;
  aside numeric;
  lacking numeric;
  -- The class or the company whose number holds.
  limit_of uuid;
  named text;
begin
  select array_agg(holder), array_agg(class), array_agg(change) into holders, classes, changes from (
    select side.holder, share_class_id as class, sum(side.change) as change from added
    cross join lateral (values (to_stakeholder_id, shares), (from_stakeholder_id, -shares)) side (holder, change)
    where side.holder is not null and (grant_id is null or transaction_type in ('exercise', 'correction')) group by 1, 2) moved;
  if holders is null then return null; end if;
  if exists (select from added where transaction_date > internal.latest_day() and transaction_type <> 'correction'
    and (grant_id is null or transaction_type = 'exercise')) then
    raise exception 'Choose a day that has come' using errcode = '23514';
  end if;
  -- One after the other in each class, whose key stays free: two new lines that refer to it would wait for each other.
  -- Holders before their lines, as where somebody is renamed, and always in the same order.
  perform from equity_share_classes where id = any (classes) order by id for no key update;
  perform from equity_stakeholders where id = any (holders) order by id for no key update;
  select coalesce(c.shares_owned, 0) into held from unnest(holders, classes, changes) m (holder, class, change)
  left join cap_table_entries c on c.stakeholder_id = holder and c.share_class_id = class
  where coalesce(c.shares_owned, 0) + change < 0 limit 1;
  if found then
    raise exception 'This holder has only % of these shares', internal.write_number(held) using errcode = '23514', hint = 'insufficient_shares';
  end if;
  -- Only days from the new lines on are looked at: a register with an old mistake goes on.
  select given, lowest into held, lacking from (
    select sum(shares) as given, internal.shares_since(from_stakeholder_id, share_class_id, min(transaction_date)) as lowest
    from added where from_stakeholder_id is not null and transaction_type <> 'correction' group by from_stakeholder_id, share_class_id) gives
  where lowest < 0 limit 1;
  if found then
    raise exception 'On that day this holder could give away only % of these shares', internal.write_number(greatest(held + lacking, 0))
      using errcode = '23514', hint = 'insufficient_shares';
  end if;
  update equity_stakeholders set shares_owned = shares_owned + change
  from (select holder, sum(m.change) as change from unnest(holders, changes) m (holder, change) group by 1) moved where id = holder and change <> 0;
  insert into cap_table_entries (workspace_id, entity_id, stakeholder_id, share_class_id, shareholder_name, shareholder_type, share_class, shares_owned)
  select s.workspace_id, s.entity_id, s.id, c.id, s.name,
    case when s.stakeholder_type in ('company', 'trust') then 'institution' else s.stakeholder_type end, c.class_name, change
  from unnest(holders, classes, changes) m (holder, class, change)
  join equity_stakeholders s on s.id = holder join equity_share_classes c on c.id = class where change > 0
  on conflict (stakeholder_id, share_class_id) do update
    set shares_owned = cap_table_entries.shares_owned + excluded.shares_owned, is_active = true;
  update cap_table_entries set shares_owned = shares_owned + change, is_active = shares_owned + change > 0
  from unnest(holders, classes, changes) m (holder, class, change) where stakeholder_id = holder and share_class_id = class and change < 0;
  -- No certificate says more than its holder has.
  update share_certificates set status = 'cancelled' where id in (
    select s.id from unnest(holders, classes, changes) m (holder, class, change) cross join surplus_certificates(holder, class) s where change < 0);
  update equity_share_classes set issued_shares = issued_shares + change
  from (select class, sum(m.change) as change from unnest(classes, changes) m (class, change) group by 1) moved where id = class and change <> 0;
  -- New shares need room in their class and in the company, where somebody has said how many there may be.
  select * into limit_of, most from (
    select c.id, c.authorized_shares from equity_share_classes c
    where c.id in (select share_class_id from added where transaction_type in ('issuance', 'exercise')) and c.id = any (classes)
      and c.authorized_shares > 0 and issued_shares > authorized_shares
    union all
    select e.id, e.authorized_shares from equity_entities e
    where e.id in (select entity_id from added where transaction_type in ('issuance', 'exercise')) and authorized_shares > 0
      and authorized_shares < (select sum(issued_shares) from equity_share_classes where entity_id = e.id)
  ) limits order by 2 limit 1;
  if most is not null then
    select class_name into named from equity_share_classes where id = limit_of;
    if found then
      raise exception 'Only % shares are authorized for the class “%”. Raise that number first, or issue fewer', internal.write_number(most), named
        using errcode = '23514', hint = 'not_authorized class ' || limit_of;
    end if;
    raise exception 'Only % shares are authorized for the company. Raise that number first, or issue fewer', internal.write_number(most)
      using errcode = '23514', hint = 'not_authorized company ' || limit_of;
  end if;
  -- What is set aside for options stays theirs, in the company and in its class. The classes of another system come in as they are.
  -- Outside the United States a company registers the shares that there are, and those for options only when they come.
  select authorized - pool, pool, limits.id, class_name into most, aside, limit_of, named from equity_entities e cross join lateral (
    select id, class_name, authorized, issued, pool from equity_class_totals(e.id) where class_type <> 'esop_pool'
      and id in (select share_class_id from added where transaction_type = 'issuance' and grant_id is null and origin is null)
    union all select e.id, null, case when coalesce(nullif(e.jurisdiction, ''), nullif(e.country, ''), case e.currency when 'USD' then 'US' end)
      ~* 'united states|delaware|usa|\yus\y' then e.authorized_shares end, sum(issued), sum(pool) from equity_class_totals(e.id)) limits
  where e.id in (select entity_id from added where transaction_type = 'issuance' and grant_id is null)
    and authorized > 0 and issued + pool > authorized order by 1 limit 1;
  if found then
    raise exception 'Only % shares can be issued, as % are set aside for options. Authorize more first, or issue fewer',
      internal.write_number(greatest(most, 0)), internal.write_number(aside)
      using errcode = '23514', hint = case when named is null then 'not_authorized company ' else 'not_authorized class ' end || limit_of;
  end if;
  return null;
end $$;
create or replace trigger follow_ledger after insert on equity_transactions referencing new table as added
  for each statement execute function follow_ledger();

/* Records shares that are issued, transferred, bought back or cancelled. Sent again it is the same line. With `sale_id` it carries out a sale, and with
   `convertible_id` a SAFE or note becomes these shares, once. With `certifies_rest` whoever gives shares away gets a certificate for what they
   keep, where theirs said more. */
create or replace function record_equity_transaction(p_transaction jsonb) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  given equity_transactions := jsonb_populate_record(null::equity_transactions, p_transaction);
  sale uuid := (p_transaction ->> 'sale_id')::uuid;
  convertible uuid := (p_transaction ->> 'convertible_id')::uuid;
  is_overstated boolean;
  class equity_share_classes;
begin
  select * into class from equity_share_classes where id = given.share_class_id for no key update;
  if class.id is null then raise exception 'Choose a share class' using errcode = '23514'; end if;
  perform internal.require_register(class.workspace_id);
  if exists (select from equity_transactions where id = given.id and workspace_id = class.workspace_id) then return given.id; end if;
  if coalesce(given.shares, 0) <= 0 or given.shares = 'infinity' or given.shares = 'nan' then
    raise exception 'Enter the number of shares' using errcode = '23514', hint = 'invalid_shares';
  end if;
  if given.transaction_type is null or given.transaction_type not in ('issuance', 'transfer', 'repurchase', 'cancellation') then
    raise exception 'This kind of transaction is not recorded by hand' using errcode = '23514';
  end if;
  if given.transaction_type = 'issuance' then given.from_stakeholder_id := null; end if;
  if given.transaction_type in ('repurchase', 'cancellation') then given.to_stakeholder_id := null; end if;
  if given.transaction_type in ('issuance', 'transfer') and given.to_stakeholder_id is null
    or given.transaction_type <> 'issuance' and given.from_stakeholder_id is null then
    raise exception 'Choose whose shares they are' using errcode = '23514';
  end if;
  if given.from_stakeholder_id = given.to_stakeholder_id then
    raise exception 'Shares go from one holder to another' using errcode = '23514';
  end if;
  if exists (select from equity_stakeholders where id in (given.from_stakeholder_id, given.to_stakeholder_id) and entity_id <> class.entity_id) then
    raise exception 'Holder and share class belong to different companies' using errcode = '23514';
  end if;
  is_overstated := (p_transaction ->> 'certifies_rest')::boolean
    and exists (select from surplus_certificates(given.from_stakeholder_id, class.id, given.shares));
  insert into equity_transactions (id, workspace_id, created_by, entity_id, transaction_type, transaction_date, from_stakeholder_id, to_stakeholder_id,
    share_class_id, shares, price_per_share, total_consideration, financing_round_id, certificate_number, board_approval_date, notes)
  values (coalesce(given.id, gen_random_uuid()), class.workspace_id, given.created_by, class.entity_id, given.transaction_type,
    coalesce(given.transaction_date, internal.register_day(class.workspace_id)), given.from_stakeholder_id, given.to_stakeholder_id, class.id, given.shares,
    nullif(given.price_per_share, 0), given.shares * coalesce(given.price_per_share, 0), given.financing_round_id,
    nullif(btrim(given.certificate_number), ''), given.board_approval_date, nullif(btrim(given.notes), ''))
  returning id into given.id;
  if sale is not null then
    update equity_share_sales set transaction_id = given.id where id = sale and entity_id = class.entity_id and transaction_id is null;
    if not found then raise exception 'These shares were transferred already' using errcode = '23514'; end if;
  end if;
  if convertible is not null then
    if given.transaction_type <> 'issuance' then raise exception 'It becomes new shares' using errcode = '23514'; end if;
    update equity_convertibles c set status = 'converted', transaction_id = given.id, converted_shares = t.shares, converted_class_id = t.share_class_id,
      conversion_date = t.transaction_date, conversion_price = t.price_per_share
    from equity_transactions t where t.id = given.id and c.id = convertible and c.entity_id = class.entity_id and c.status = 'outstanding';
    if not found then raise exception 'This has ended already' using errcode = '23514'; end if;
  end if;
  if is_overstated then perform internal.certify_rest(given.from_stakeholder_id, class.id, p_transaction ->> 'rest_certificate_number'); end if;
  return given.id;
end $$;

/* Records the lines of a list: all, or none, and `hint` names the row that is refused. Lists seldom say in which order the lines of a day
   came: one that is refused is tried again after the others. */
create or replace function record_equity_transactions(p_transactions jsonb) returns void language plpgsql as $$
declare
  lines jsonb := p_transactions;
  refused jsonb;
  line jsonb;
begin
  loop
    refused := '[]';
    for line in select value from jsonb_array_elements(lines) loop
      begin
        perform record_equity_transaction(line);
      exception when check_violation then
        refused := refused || jsonb_build_array(line || jsonb_build_object('reason', sqlerrm));
      end;
    end loop;
    exit when refused = '[]';
    if jsonb_array_length(refused) = jsonb_array_length(lines) then
      raise exception using message = refused -> 0 ->> 'reason', errcode = '23514', hint = 'row ' || (refused -> 0 ->> 'row');
    end if;
    lines := refused;
  end loop;
end $$;

/* Takes a line back by another one, once. */
create or replace function correct_equity_transaction(p_id uuid, p_notes text default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  wrong equity_transactions;
  held equity_grants;
  made uuid;
begin
  select * into wrong from equity_transactions where id = p_id for update;
  perform internal.require_register(wrong.workspace_id);
  select id into made from equity_transactions where corrects_id = p_id;
  if made is not null then return made; end if;
  if wrong.transaction_type = 'correction' or wrong.grant_id is not null and wrong.transaction_type <> 'exercise' then
    raise exception 'This line cannot be taken back' using errcode = '23514';
  end if;
  if wrong.grant_id is not null then
    update equity_grants set shares_exercised = shares_exercised - wrong.shares,
      status = case when status = 'exercised' then 'fully_vested' else status end where id = wrong.grant_id returning * into held;
    perform internal.tell_grant(held, 'corrected', trim_scale(wrong.shares)::text);
  end if;
  insert into equity_transactions (workspace_id, entity_id, transaction_type, transaction_date, from_stakeholder_id, to_stakeholder_id, share_class_id,
    shares, price_per_share, total_consideration, grant_id, financing_round_id, corrects_id, notes)
  values (wrong.workspace_id, wrong.entity_id, 'correction', internal.register_day(wrong.workspace_id), wrong.to_stakeholder_id, wrong.from_stakeholder_id,
    wrong.share_class_id, wrong.shares, wrong.price_per_share, -wrong.total_consideration, wrong.grant_id, wrong.financing_round_id, wrong.id,
    nullif(btrim(p_notes), ''))
  returning id into made;
  if wrong.grant_id is not null then perform internal.move_room(held.share_class_id, wrong.share_class_id, -wrong.shares); end if;
  update equity_transactions set is_corrected = true where id = wrong.id;
  update equity_share_sales set transaction_id = null where transaction_id = wrong.id;
  update equity_convertibles set status = 'outstanding', transaction_id = null, converted_shares = null, converted_class_id = null,
    conversion_date = null, conversion_price = null where transaction_id = wrong.id;
  return made;
end $$;

/* Options that were exercised before became shares of their pool. With all that has become of these since they are ordinary shares,
   and their room goes with them. What holders have in all stays. Certificates go on saying what they said. */
call once('equity_transactions: exercised from a pool', $$
  do $move$
  declare
    pool equity_share_classes;
    class uuid;
  begin
    perform set_config('zorvex.tells_itself', 'yes', true);
    for pool in
      select * from equity_share_classes c where class_type = 'esop_pool'
        and exists (select from equity_transactions where share_class_id = c.id and transaction_type = 'exercise')
      order by id for update
    loop
      select internal.class_once_exercised(g) into class from equity_grants g where share_class_id = pool.id limit 1;
      continue when coalesce(class, pool.id) = pool.id;
      update equity_transactions set share_class_id = class
      where share_class_id = pool.id and (grant_id is null or transaction_type in ('exercise', 'correction'));
      update equity_share_sales set share_class_id = class where share_class_id = pool.id;
      with held as (delete from cap_table_entries where share_class_id = pool.id returning *)
      insert into cap_table_entries as c (workspace_id, entity_id, stakeholder_id, share_class_id, shareholder_name, shareholder_type, share_class,
        shares_owned, is_active)
      select h.workspace_id, h.entity_id, h.stakeholder_id, class, h.shareholder_name, h.shareholder_type, k.class_name, h.shares_owned, h.is_active
      from held h join equity_share_classes k on k.id = class
      on conflict (stakeholder_id, share_class_id) do update
        set shares_owned = c.shares_owned + excluded.shares_owned, is_active = c.is_active or excluded.is_active;
      update equity_share_classes set issued_shares = issued_shares + case id when class then pool.issued_shares else -pool.issued_shares end
      where id in (class, pool.id);
      perform internal.move_room(pool.id, class, pool.issued_shares);
    end loop;
    perform set_config('zorvex.tells_itself', '', true);
  end $move$
$$);
