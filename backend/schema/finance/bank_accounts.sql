-- What a company has at its banks. Where nobody syncs an account, its balance follows the lines that are taken in.
create table if not exists bank_accounts (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid,
  account_name text not null,
  bank_name text,
  provider text not null default 'manual',
  currency text not null default 'USD',
  current_balance numeric(18,4) not null default 0,
  account_number_masked text,
  routing_number text,
  account_number text,
  -- `swift_bic`, `provider_handle`, in `gl_account_id` its account in the books, and in `opening_from` the one from which came what it began with.
  metadata jsonb,
  sync_status text check (sync_status in ('syncing', 'synced', 'error')),
  sync_error text,
  -- What the service that syncs it calls it.
  external_id text
);
call workspace_table('bank_accounts', 'finance');
call recorded('bank_accounts', 'bank_account', 'account_name');
call reference('bank_accounts', 'entity_id', 'equity_entities', 'restrict');
call fills_page('bank_accounts', '/finance/bank');
call fills_app('bank_accounts', 'finance');
create unique index if not exists bank_accounts_synced_once on bank_accounts (workspace_id, provider, external_id);

/* The account in the books where the money of a bank account stands. */
create or replace function internal.ledger_account_of(account bank_accounts) returns uuid language sql stable set search_path = public as $$
  select id from chart_of_accounts where workspace_id = account.workspace_id and id::text = account.metadata ->> 'gl_account_id'
$$;

/* What a company was paid before it had an account here stands on the one for all (`shared`), and would count twice beside what its own holds.
   Without `own` each amount goes to the account of its currency. What the bank has moved stays. */
create or replace function internal.take_shared_lines(company uuid, shared uuid, own uuid default null) returns void
language sql set search_path = public as $$
  update journal_entry_lines l
  set account_id = coalesce(own, internal.account_for(e.workspace_id, 'bank', company, coalesce(l.original_currency, e.currency)))
  from journal_entries e left join journal_entries former on former.id = e.reversal_of
  where e.id = l.journal_entry_id and e.entity_id = company and l.account_id = shared
    and coalesce(former.entry_type, e.entry_type) not in ('transfer', 'difference')
    and not exists (select from reconciliation_matches m where m.ledger_line_id = l.id)
$$;

/* The first bank account is the one that postings use. Each other one gets the next free number after it. */
create or replace function keep_bank_account() returns trigger language plpgsql security definer set search_path = public as $$
declare
  usual uuid;
  own uuid;
  free int;
  company uuid := new.entity_id;
begin
  new.account_name := btrim(new.account_name);
  if new.account_name = '' then raise exception 'A bank account needs a name' using errcode = '23514', hint = 'no_name'; end if;
  if tg_op = 'UPDATE' then
    new.metadata := coalesce(new.metadata, '{}') || jsonb_build_object('gl_account_id', old.metadata -> 'gl_account_id')
      || case when old.metadata ? 'opening_from' and not coalesce(new.metadata ? 'opening_from', false)
        then jsonb_build_object('opening_from', old.metadata -> 'opening_from') else '{}' end;
    if new.currency <> old.currency and exists (select from bank_transactions where bank_account_id = new.id) then
      raise exception 'The lines of this account are in %', old.currency using errcode = '23514', hint = 'has_lines';
    end if;
    return new;
  end if;
  if exists (select from bank_accounts where id = new.id) then return new; end if;
  perform pg_advisory_xact_lock(hashtextextended('accounts ' || new.workspace_id, 0));
  usual := internal.account_for(new.workspace_id, 'bank');
  if not exists (select from bank_accounts where workspace_id = new.workspace_id and metadata ->> 'gl_account_id' = usual::text) then
    own := usual;
  else
    select case when code ~ '^\d{1,8}$' then code::int else 1000 end into free from chart_of_accounts where id = usual;
    select min(n) into free from generate_series(free + 1, free + 1000) n
    where not exists (select from chart_of_accounts where workspace_id = new.workspace_id and code = n::text);
    insert into chart_of_accounts (workspace_id, code, name, account_type, balance_type)
    values (new.workspace_id, free::text, new.account_name, 'asset', 'debit') returning id into own;
    company := coalesce(company, primary_company(new.workspace_id));
    if not exists (select from bank_accounts where entity_id = company) then perform internal.take_shared_lines(company, usual, own); end if;
  end if;
  new.metadata := jsonb_build_object('opening_from', 'retained_earnings') || coalesce(new.metadata, '{}') || jsonb_build_object('gl_account_id', own);
  return new;
end $$;
create or replace trigger keep_bank_account before insert or update on bank_accounts for each row execute function keep_bank_account();
create or replace trigger take_primary_company before insert on bank_accounts
  for each row when (new.entity_id is null) execute function take_primary_company();

create table if not exists bank_statement_imports (
  id uuid primary key default gen_random_uuid(),
  bank_account_id uuid not null,
  imported_at timestamptz not null default now(),
  file_name text,
  source_kind text not null,
  first_day date,
  last_day date,
  line_count int not null default 0,
  known_count int not null default 0,
  money_in numeric(18,4) not null default 0,
  money_out numeric(18,4) not null default 0
);
-- Which column of the file held what, for the next one of this account: {head, mapping, hasSeparateColumns, form}.
alter table bank_statement_imports add column if not exists layout jsonb;
call workspace_table('bank_statement_imports', 'finance');
call unrecorded('bank_statement_imports', 'what was imported is never changed');
call reference('bank_statement_imports', 'bank_account_id', 'bank_accounts', 'cascade');
call read_only('bank_statement_imports');
create index if not exists bank_statement_imports_newest on bank_statement_imports (workspace_id, imported_at desc);

-- Lines of the bank: money in is positive. Only the functions here and those of the matches write them.
create table if not exists bank_transactions (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid,
  bank_account_id uuid,
  transaction_date date not null,
  amount numeric(18,4) not null,
  currency text,
  description text,
  merchant_name text,
  category text,
  ai_category text,
  ai_confidence numeric,
  is_reconciled boolean not null default false,
  reconciled_at timestamptz,
  ledger_entry_id uuid,
  import_id uuid,
  external_id text
);
-- What somebody was paid, as far as payroll knows: others read it in sums alone.
alter table bank_transactions add column if not exists is_pay boolean not null default false;
call workspace_table('bank_transactions', 'finance');
call allow_only('bank_transactions', 'not is_pay or workspace_id in (select my_pay_workspaces())');
call unrecorded('bank_transactions', 'come from the bank, and are never changed');
call reference('bank_transactions', 'entity_id', 'equity_entities', 'restrict');
call reference('bank_transactions', 'bank_account_id', 'bank_accounts', 'cascade');
call reference('bank_transactions', 'ledger_entry_id', 'journal_entries');
call reference('bank_transactions', 'import_id', 'bank_statement_imports');
call read_only('bank_transactions');
create unique index if not exists bank_transactions_synced_once on bank_transactions (bank_account_id, external_id);
create index if not exists bank_transactions_newest on bank_transactions (bank_account_id, transaction_date desc, id);
create index if not exists bank_transactions_open on bank_transactions (workspace_id, transaction_date desc, id) where not is_reconciled;

/* Whether a line is the net pay of somebody, around the day on which a pay run was to be paid. */
create or replace function internal.is_net_pay(line bank_transactions) returns boolean language sql stable set search_path = public as $$
  select line.amount < 0 and exists (
    select from pay_runs r join payslips p on p.pay_run_id = r.id
    where r.workspace_id = line.workspace_id and r.status in ('approved', 'processing', 'paid') and p.currency = line.currency and p.net_pay = -line.amount
      and coalesce(r.payment_date, r.pay_period_end) between line.transaction_date - 10 and line.transaction_date + 10)
$$;
create or replace function mark_pay() returns trigger language plpgsql security definer set search_path = public as $$
begin
  new.is_pay := new.is_pay or internal.is_net_pay(new);
  return new;
end $$;
create or replace trigger mark_pay before insert on bank_transactions for each row execute function mark_pay();

/* The accounts of which something is matched, also what people were paid, which not everybody sees. */
create or replace function internal.my_matched_accounts() returns setof uuid language sql stable security definer set search_path = public rows 10 as $$
  select id from bank_accounts a where workspace_id in (select my_workspaces('finance', 'contribute'))
    and exists (select from bank_transactions t where t.bank_account_id = a.id and t.is_reconciled)
$$;
-- What is matched holds its account.
call set_rule('bank_accounts', 'delete', rows_of('finance', 'contribute') || ' and id not in (select internal.my_matched_accounts())');

/* Which lines of a statement are here already, by their places from 0: those of the same day, amount and text, and as many of them
   as that day has. Lines are {date, amount, description, merchant}. The same file may have been read with its payees as texts, or is now. */
create or replace function known_bank_lines(p_account_id uuid, p_lines jsonb) returns int[] language sql stable security definer set search_path = public as $$
  with given as (
    select (place - 1)::int as place, (l ->> 'date')::date as day, (l ->> 'amount')::numeric as amount, btrim(l ->> 'description') as words,
      btrim(l ->> 'merchant') as payee
    from jsonb_array_elements(p_lines) with ordinality lines (l, place)
  ), counted as (
    select *, row_number() over (partition by day, amount, words order by place) as nth,
      row_number() over (partition by day, amount, payee order by place) as nth_of_payee from given
  ), held as (
    select transaction_date as day, amount, description as words, count(*) as times, count(*) filter (where merchant_name is null) as without_payee
    from bank_transactions
    where bank_account_id = p_account_id and transaction_date between (select min(day) from given) and (select max(day) from given)
    group by 1, 2, 3
  ), held_payees as (
    select transaction_date as day, amount, merchant_name as payee, count(*) as times from bank_transactions
    where bank_account_id = p_account_id and transaction_date between (select min(day) from given) and (select max(day) from given)
      and merchant_name is not null
    group by 1, 2, 3
  )
  select coalesce(array_agg(place order by place), '{}') from counted c where exists (
    select from held h where (h.day, h.amount) = (c.day, c.amount)
      and (h.words = c.words and c.nth <= h.times or h.words = c.payee and c.nth_of_payee <= h.without_payee))
    or c.payee is null and exists (select from held_payees h where (h.day, h.amount, h.payee) = (c.day, c.amount, c.words) and c.nth <= h.times)
  having internal.reads_books((select workspace_id from bank_accounts where id = p_account_id))
$$;

/* Takes in the lines of a statement that are not known yet, once for each `p_import_id`. */
drop function if exists import_bank_transactions(uuid, jsonb, uuid, text, text);
create or replace function import_bank_transactions(
  p_account_id uuid, p_lines jsonb, p_import_id uuid, p_source_kind text, p_file_name text default null, p_layout jsonb default null
) returns bank_statement_imports language plpgsql security definer set search_path = public as $$
declare
  account bank_accounts;
  entered bank_statement_imports;
  known int[];
begin
  select * into account from bank_accounts where id = p_account_id for update;
  perform internal.require_bookkeeper(account.workspace_id);
  select * into entered from bank_statement_imports where id = p_import_id and bank_account_id = account.id;
  if entered.id is not null then return entered; end if;
  known := known_bank_lines(account.id, p_lines);
  insert into bank_statement_imports (id, workspace_id, bank_account_id, file_name, source_kind, known_count, layout, created_by)
  values (p_import_id, account.workspace_id, account.id, p_file_name, p_source_kind, cardinality(known), p_layout, auth.uid());
  insert into bank_transactions (workspace_id, entity_id, bank_account_id, transaction_date, amount, currency, description, merchant_name, import_id,
    created_by)
  select account.workspace_id, account.entity_id, account.id, (l ->> 'date')::date, round((l ->> 'amount')::numeric, coin_digits(account.currency)),
    account.currency, btrim(l ->> 'description'), nullif(btrim(l ->> 'merchant'), ''), p_import_id, auth.uid()
  from jsonb_array_elements(p_lines) with ordinality lines (l, place)
  where not (place - 1 = any (known));
  update bank_statement_imports i set line_count = sums.lines, first_day = sums.first, last_day = sums.last, money_in = sums.come, money_out = sums.gone
  from (select count(*) as lines, min(transaction_date) as first, max(transaction_date) as last, coalesce(sum(amount) filter (where amount > 0), 0) as come,
    coalesce(-sum(amount) filter (where amount < 0), 0) as gone from bank_transactions where import_id = p_import_id) sums
  where i.id = p_import_id returning i.* into entered;
  update bank_accounts set current_balance = current_balance + entered.money_in - entered.money_out where id = account.id;
  return entered;
end $$;

/* Takes a statement back that should not have come in, as long as nothing of it is matched. */
create or replace function take_back_bank_import(p_import_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare came bank_statement_imports;
begin
  select * into came from bank_statement_imports where id = p_import_id;
  if came.id is null then return; end if;
  perform internal.require_bookkeeper(came.workspace_id);
  perform from bank_accounts where id = came.bank_account_id for update;
  if exists (select from bank_transactions where import_id = came.id and is_reconciled) then
    raise exception 'Some lines of this statement are matched. Undo that first' using errcode = '23514', hint = 'matched';
  end if;
  delete from bank_transactions where import_id = came.id;
  delete from bank_statement_imports where id = came.id;
  update bank_accounts set current_balance = current_balance - came.money_in + came.money_out where id = came.bank_account_id;
end $$;

/* What stands on each account, and how much of it is matched. Those of no account stand in rows without one. */
create or replace function bank_account_stats(p_workspace_id uuid, p_entity_id uuid default null)
returns table (bank_account_id uuid, currency text, open_count bigint, balance numeric, matched_balance numeric)
language sql stable security definer set search_path = public as $$
  select t.bank_account_id, coalesce(t.currency, 'USD'), count(*) filter (where (t.bank_account_id is null or not t.is_reconciled)
      and (not t.is_pay or is_backend() or p_workspace_id in (select my_pay_workspaces()))), sum(t.amount),
    coalesce(sum(t.amount) filter (where t.is_reconciled), 0)
  from bank_transactions t
  where t.workspace_id = p_workspace_id and (p_entity_id is null or t.entity_id = p_entity_id) and internal.reads_books(p_workspace_id)
  group by 1, 2
$$;

/* Where customers pay a company, as its papers name it: its first account in their currency, else its first one. */
drop function if exists internal.bank_details(uuid);
create or replace function internal.bank_details(company uuid, wanted text default null) returns jsonb language sql stable set search_path = public as $$
  select jsonb_build_object('bank_name', bank_name, 'bank_swift', metadata ->> 'swift_bic',
    case when account_number ~* '^[a-z]{2}\d{2}' then 'bank_iban' else 'bank_account' end, account_number,
    'bank_routing', nullif(btrim(routing_number), ''), 'bank_routing_name', case currency when 'AUD' then 'BSB' when 'GBP' then 'Sort code'
      when 'USD' then 'Routing number' when 'CAD' then 'Transit number' when 'INR' then 'IFSC' end)
  from bank_accounts where entity_id = company and account_number <> '' order by currency is distinct from wanted, created_at, id limit 1
$$;

/* The same for all companies of a workspace, by their ids, and for each currency in which a company has an account by "<id> <currency>". Whoever
   writes an invoice may read it, as its customer does. */
create or replace function paper_bank_details(p_workspace_id uuid) returns jsonb language sql stable security definer set search_path = public as $$
  select coalesce(jsonb_object_agg(concat_ws(' ', e.id, b.currency), internal.bank_details(e.id, b.currency)), '{}')
  from equity_entities e cross join lateral (
    select null as currency union select currency from bank_accounts where entity_id = e.id and account_number <> '') b
  where e.workspace_id = p_workspace_id and e.workspace_id in (select my_workspaces())
$$;

/* Lines that a service keeps by their own ids: {id, date, amount, description, merchant}. New ones come in, and those not matched yet
   follow what the service has changed. Answers how many came. The balance is what the service says, else what the lines come to. */
create or replace function internal.sync_bank_lines(account uuid, lines jsonb, balance numeric default null) returns int
language plpgsql set search_path = public as $$
declare
  came int;
  is_first boolean := not exists (select from bank_transactions where bank_account_id = account);
begin
  with given as (
    select * from jsonb_to_recordset(lines) as l (id text, date date, amount numeric, description text, merchant text)
  ), changed as (
    update bank_transactions t set transaction_date = g.date, amount = g.amount, description = g.description, merchant_name = g.merchant
    from given g where t.bank_account_id = account and t.external_id = g.id and not t.is_reconciled
      and (t.transaction_date, t.amount, t.description, t.merchant_name) is distinct from (g.date, g.amount, g.description, g.merchant)
  )
  insert into bank_transactions (workspace_id, entity_id, bank_account_id, transaction_date, amount, currency, description, merchant_name, external_id)
  select a.workspace_id, a.entity_id, a.id, g.date, g.amount, a.currency, g.description, g.merchant, g.id
  from given g join bank_accounts a on a.id = account
  on conflict (bank_account_id, external_id) do nothing;
  get diagnostics came = row_count;
  update bank_accounts set sync_status = 'synced', sync_error = null,
    current_balance = coalesce(balance, (select coalesce(sum(amount), 0) from bank_transactions where bank_account_id = account))
  where id = account;
  if is_first then perform internal.keep_bank_opening(a) from bank_accounts a where a.id = account; end if;
  return came;
end $$;

call setup_step('import-xero', $$exists (select from bank_accounts where workspace_id = $1 and provider = 'xero')$$);
