-- The books. What is posted stays: a mistake is reversed by another entry. Only the functions below write here, so that debit
-- always equals credit. Amounts are in the currency of the company, those from before in that of the workspace; a line keeps what it was in
-- another one. Whoever adds them up asks `internal.posted_lines`.
create table if not exists journal_entries (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  entry_date date not null,
  reference text,
  description text,
  status text not null default 'posted',
  entry_type text not null default 'manual',
  currency text not null,
  total_debit numeric(18,4) not null,
  total_credit numeric(18,4) not null check (total_credit = total_debit),
  -- The document that caused it, and which of its payments.
  source_type text,
  source_id uuid,
  source_part text not null default '',
  reversal_of uuid,
  is_reversed boolean not null default false
);
-- What people were paid, and all that follows from it. Others read it in sums alone: `internal.closed_pay`.
alter table journal_entries add column if not exists is_pay boolean not null default false;
call workspace_table('journal_entries', 'finance');
call allow_only('journal_entries', 'not is_pay or workspace_id in (select my_pay_workspaces())');
call tells('journal_entries', 'journal_entry', 'created', condition => 'new.source_type is null', log => 'finance');
call unrecorded('journal_entries', 'a ledger in which nothing changes; tells what people add');
call reference('journal_entries', 'entity_id', 'equity_entities', 'restrict');
call reference('journal_entries', 'reversal_of', 'journal_entries', 'restrict');
call no_reference('journal_entries', 'source_id');
call read_only('journal_entries');
call fills_page('journal_entries', '/finance/ledger', 'source_type is null');
call fills_app('journal_entries', 'finance');
-- In the order in which lists ask for them.
drop index if exists journal_entries_day;
drop index if exists journal_entries_company_day;
create index if not exists journal_entries_newest on journal_entries (workspace_id, entry_date desc nulls last, created_at desc);
create index if not exists journal_entries_company_newest on journal_entries (entity_id, entry_date desc nulls last, created_at desc);
create unique index if not exists journal_entries_reversed_once on journal_entries (reversal_of);
create unique index if not exists journal_entries_posted_once on journal_entries (workspace_id, source_type, source_id, source_part)
  where not is_reversed and reversal_of is null;
create unique index if not exists journal_entries_opened_once on journal_entries (entity_id)
  where entry_type = 'opening_balance' and not is_reversed;

create table if not exists journal_entry_lines (
  id uuid primary key default gen_random_uuid(),
  journal_entry_id uuid not null,
  account_id uuid not null,
  debit_amount numeric(18,4) not null default 0 check (debit_amount >= 0),
  credit_amount numeric(18,4) not null default 0 check (credit_amount >= 0 and (debit_amount = 0 or credit_amount = 0)),
  description text,
  sort_order int not null default 0,
  original_amount numeric(18,4),
  original_currency text,
  exchange_rate numeric
);
-- The rate of sales tax, named by the line with the price and by the one with its tax.
alter table journal_entry_lines add column if not exists tax_rate numeric;
-- As of its entry, which nobody has to look up then for each line.
alter table journal_entry_lines add column if not exists is_pay boolean not null default false;
call part_table('journal_entry_lines', 'journal_entry_id', 'journal_entries');
call set_rule('journal_entry_lines', 'select', rows_of('finance', 'view'));
call allow_only('journal_entry_lines', 'not is_pay or workspace_id in (select my_pay_workspaces())');
call unrecorded('journal_entry_lines', 'the entry tells them');
call reference('journal_entry_lines', 'account_id', 'chart_of_accounts', 'restrict');
call read_only('journal_entry_lines');

create table if not exists journal_entry_attachments (
  id uuid primary key default gen_random_uuid(),
  journal_entry_id uuid not null,
  storage_path text not null,
  file_name text not null,
  file_size bigint,
  mime_type text,
  uploaded_by uuid,
  uploaded_at timestamptz not null default now()
);
-- An entry also shows the papers of what it posts, where they are stored.
alter table journal_entry_attachments add column if not exists bucket text not null default 'journal-attachments';
call part_table('journal_entry_attachments', 'journal_entry_id', 'journal_entries');
call unrecorded('journal_entry_attachments', 'the entry tells them');
call shows_files('journal_entry_attachments', asked => 'storage_path = $1', buckets => '{journal-attachments,transaction-attachments}');
create index if not exists journal_entry_attachments_path on journal_entry_attachments (storage_path);
call no_reference('journal_entry_attachments', 'uploaded_by');
call set_rule('journal_entry_attachments', 'update', 'false');
call set_rule('journal_entry_attachments', 'delete', 'false');

/* The currency of all companies of a workspace together. */
create or replace function internal.base_currency(workspace uuid) returns text language plpgsql set search_path = public as $$
declare base text;
begin
  select code into base from currencies where workspace_id = workspace and is_base_currency;
  if base is null then
    -- The first company brings its own.
    perform primary_company(workspace);
    select code into base from currencies where workspace_id = workspace and is_base_currency;
  end if;
  if base is null then
    select coalesce(settings -> 'document_defaults' ->> 'default_currency', 'USD') into base from workspaces where id = workspace;
    perform sync_base_currency(workspace, base);
  end if;
  return base;
end $$;

/* In which currency a company keeps its books; without one it is that of all together. */
create or replace function internal.books_currency(workspace uuid, company uuid default null) returns text language sql stable set search_path = public as $$
  select coalesce((select coalesce(books_currency, case when not is_primary and currency ~ '^[A-Z]{3}$' then currency end)
      from equity_entities where id = company and workspace_id = workspace),
    (select code from currencies where workspace_id = workspace and is_base_currency))
$$;

/* The posted lines of a company, or of all, in the currency of its books: as they are, else as they were paid in it, else by the rate of their day.
   An entry is read in one of these ways as a whole, so that its debit equals its credit. One whose rate nobody knows is left out. */
create or replace function internal.open_lines(workspace uuid, company uuid, first_day date, last_day date)
returns table (line_id uuid, entry_id uuid, account_id uuid, debit numeric, credit numeric, day date) language sql stable as $$
  with books as materialized (
    select internal.books_currency(workspace, company) as code,
      (select id from chart_of_accounts where workspace_id = workspace and role = 'rounding') as rounding
  ), entries as not materialized (
    select e.id, e.currency, e.entry_date, b.* from journal_entries e, books b
    where e.workspace_id = workspace and e.status = 'posted' and e.entry_date <= last_day and (first_day is null or e.entry_date >= first_day)
      and (company is null or e.entity_id = company)
  ), others as materialized (
    -- With one line in another currency the whole entry is read by the rate.
    select n.id, n.currency, n.entry_date, n.code, n.rounding,
      bool_and(coalesce(l.original_currency = n.code or l.account_id = n.rounding, false)) as is_paid_so
    from entries n join journal_entry_lines l on l.journal_entry_id = n.id where n.currency <> n.code group by 1, 2, 3, 4, 5
  ), rates as materialized (
    select currency, entry_date, internal.exchange_rate(workspace, currency, code, entry_date) as rate
    from (select distinct currency, entry_date, code from others where not is_paid_so) days
  )
  select l.id, n.id, l.account_id, l.debit_amount, l.credit_amount, n.entry_date
  from entries n join journal_entry_lines l on l.journal_entry_id = n.id where n.currency = n.code
  union all
  select l.id, o.id, l.account_id, case when l.debit_amount > 0 then amount else 0 end, case when l.debit_amount > 0 then 0 else amount end, o.entry_date
  from others o join journal_entry_lines l on l.journal_entry_id = o.id
  left join rates r on not o.is_paid_so and r.currency = o.currency and r.entry_date = o.entry_date
  cross join lateral (select case when not o.is_paid_so then (l.debit_amount + l.credit_amount) * r.rate
    when l.original_currency = o.code then l.original_amount else 0 end as amount) read
  where amount is not null
$$;

/* What people were paid, for whoever reads the books but not that: a sum a month for each account, so that all totals are right. */
create or replace function internal.closed_pay(workspace uuid, company uuid, first_day date, last_day date)
returns table (line_id uuid, entry_id uuid, account_id uuid, debit numeric, credit numeric, day date)
language plpgsql stable security definer set search_path = public rows 10 as $$
begin
  if is_backend() or workspace in (select my_pay_workspaces()) or not internal.reads_books(workspace) then return; end if;
  return query select (array_agg(l.line_id order by l.line_id))[1], null::uuid, l.account_id, sum(l.debit), sum(l.credit), max(l.day)
  from internal.open_lines(workspace, company, first_day, last_day) l join journal_entries e on e.id = l.entry_id
  where e.is_pay group by l.account_id, date_trunc('month', l.day);
end $$;

/* Both together: by this, and in this way, all statements and figures read the books. */
drop function if exists internal.posted_lines(uuid, uuid, date, date);
create or replace function internal.posted_lines(workspace uuid, company uuid, first_day date, last_day date)
returns table (line_id uuid, entry_id uuid, account_id uuid, debit numeric, credit numeric, day date) language sql stable as $$
  select * from internal.open_lines(workspace, company, first_day, last_day)
  union all select * from internal.closed_pay(workspace, company, first_day, last_day)
$$;

/* Writes an entry with its lines. These are {account_id, description, debit_amount, credit_amount}, with a `currency` where
   it is not that of the books, and a `tax_rate` where they are a taxed price or its tax. What rounding leaves
   over goes to an account of its own; anything more is refused.
   Repeated with the same id it changes nothing. Whoever calls has checked the right, and locked the document. */
create or replace function internal.write_journal_entry(entry journal_entries, lines jsonb) returns uuid
language plpgsql set search_path = public as $$
declare
  base text;
  digits int;
  line record;
  rate numeric;
  amount numeric;
  tolerance numeric := 0.01;
  difference numeric := 0;
  written jsonb := '[]';
begin
  entry.id := coalesce(entry.id, gen_random_uuid());
  if exists (select from journal_entries where id = entry.id and workspace_id = entry.workspace_id) then return entry.id; end if;
  if entry.entry_date is null then raise exception 'An entry needs a day' using errcode = '23514', hint = 'no_day'; end if;
  entry.entity_id := coalesce(entry.entity_id, primary_company(entry.workspace_id));
  perform internal.base_currency(entry.workspace_id);
  base := internal.books_currency(entry.workspace_id, entry.entity_id);
  update equity_entities set books_currency = base where id = entry.entity_id and books_currency is null;
  digits := coin_digits(base);
  for line in
    select (l ->> 'account_id')::uuid as account_id, nullif(l ->> 'description', '') as text, coalesce(nullif(l ->> 'currency', ''), base) as currency,
      (l ->> 'tax_rate')::numeric as tax_rate,
      coalesce((l ->> 'debit_amount')::numeric, 0) - coalesce((l ->> 'credit_amount')::numeric, 0) as amount
    from jsonb_array_elements(lines) with ordinality given (l, position)
    order by (l ->> 'sort_order')::int, position
  loop
    continue when line.amount = 0;
    if not exists (select from chart_of_accounts where id = line.account_id and workspace_id = entry.workspace_id) then
      raise exception 'There is no such account' using errcode = '23503', hint = 'no_account';
    end if;
    rate := internal.exchange_rate(entry.workspace_id, line.currency, base, entry.entry_date);
    if rate is null then
      raise exception 'There is no exchange rate for % on %', line.currency, entry.entry_date
        using errcode = '23514', hint = concat_ws(' ', 'no_rate', line.currency, entry.entry_date, base);
    end if;
    amount := round(line.amount * rate, digits);
    difference := difference + amount;
    written := written || (jsonb_build_object('account_id', line.account_id, 'amount', amount, 'description', line.text, 'tax_rate', line.tax_rate)
      || case when line.currency = base then '{}' else jsonb_build_object('original_amount', abs(line.amount),
        'original_currency', line.currency, 'exchange_rate', rate) end);
    if line.currency <> base then tolerance := tolerance + 0.5 / 10 ^ digits; end if;
  end loop;
  if written = '[]' then raise exception 'An entry needs an amount' using errcode = '23514', hint = 'empty'; end if;
  if abs(difference) > tolerance then
    raise exception 'Debit and credit differ by %', internal.write_number(abs(difference))
      using errcode = '23514', hint = 'uneven ' || trim_scale(abs(difference));
  end if;
  if difference <> 0 then
    written := written || jsonb_build_object('account_id', internal.account_for(entry.workspace_id, 'rounding'), 'amount', -difference);
  end if;
  entry.is_pay := coalesce(entry.is_pay, entry.entry_type = 'payroll', false);
  select sum(greatest((w ->> 'amount')::numeric, 0)) into entry.total_debit from jsonb_array_elements(written) w;
  insert into journal_entries (id, workspace_id, entity_id, entry_date, reference, description, entry_type, currency, total_debit,
    total_credit, source_type, source_id, source_part, is_pay, created_by, created_at)
  values (entry.id, entry.workspace_id, entry.entity_id, entry.entry_date,
    coalesce(nullif(btrim(entry.reference), ''), next_document_number(entry.workspace_id,
      internal.number_prefix(entry.workspace_id, 'entry', entry.entity_id))),
    nullif(btrim(entry.description), ''), coalesce(entry.entry_type, 'manual'), base, entry.total_debit, entry.total_debit,
    entry.source_type, entry.source_id, coalesce(entry.source_part, ''), entry.is_pay,
    coalesce(entry.created_by, auth.uid()), coalesce(entry.created_at, now()));
  insert into journal_entry_lines (workspace_id, journal_entry_id, account_id, debit_amount, credit_amount, description, sort_order,
    original_amount, original_currency, exchange_rate, tax_rate, is_pay)
  select entry.workspace_id, entry.id, w.account_id, greatest(w.amount, 0), greatest(-w.amount, 0), w.description, place - 1,
    w.original_amount, w.original_currency, w.exchange_rate, w.tax_rate, entry.is_pay
  from rows from (jsonb_to_recordset(written) as (account_id uuid, amount numeric, description text, original_amount numeric,
    original_currency text, exchange_rate numeric, tax_rate numeric)) with ordinality w (account_id, amount, description, original_amount,
    original_currency, exchange_rate, tax_rate, place);
  return entry.id;
end $$;

create or replace function internal.require_bookkeeper(workspace uuid) returns void language plpgsql stable set search_path = public as $$
begin
  if not is_backend() and (workspace is null or workspace not in (select my_workspaces('finance', 'contribute'))) then
    raise exception 'You may not keep the books of this workspace' using errcode = '42501';
  end if;
end $$;

/* Tells whoever answers for the books of something that waits for them: once, where it has a key. */
create or replace function internal.tell_bookkeepers(workspace uuid, kind text, title text, message text, link text, once text default null) returns void
language sql security definer set search_path = public as $$
  insert into notifications (workspace_id, user_id, type, priority, title, message, link, dedupe_key)
  select workspace, person, kind, 'high', tell_bookkeepers.title, tell_bookkeepers.message, tell_bookkeepers.link, once
  from internal.managers_of(workspace, 'finance') person on conflict do nothing
$$;
revoke execute on function internal.tell_bookkeepers from public;
grant execute on function internal.tell_bookkeepers to service_role;

/* Posts an entry that somebody has written. Without a reference it gets a number, without a company the primary one. */
create or replace function post_journal_entry(
  p_workspace_id uuid, p_entry_date date, p_lines jsonb, p_reference text default null, p_description text default null,
  p_entity_id uuid default null, p_id uuid default null
) returns uuid language plpgsql security definer set search_path = public as $$
declare entry journal_entries;
begin
  perform internal.require_bookkeeper(p_workspace_id);
  entry.id := p_id;
  entry.workspace_id := p_workspace_id;
  entry.entity_id := p_entity_id;
  entry.entry_date := p_entry_date;
  entry.reference := p_reference;
  entry.description := p_description;
  return internal.write_journal_entry(entry, p_lines);
end $$;

create or replace function internal.reverse_entry(former journal_entries, day date) returns uuid
language plpgsql set search_path = public as $$
declare reversal uuid;
begin
  select id into reversal from journal_entries where reversal_of = former.id;
  if reversal is not null then return reversal; end if;
  update journal_entries set is_reversed = true where id = former.id;
  insert into journal_entries (workspace_id, entity_id, entry_date, reference, description, entry_type, currency, total_debit,
    total_credit, source_type, source_id, reversal_of, is_pay)
  values (former.workspace_id, former.entity_id, day, former.reference || '-REV', former.description, 'reversal', former.currency,
    former.total_credit, former.total_debit, 'journal_entry', former.id, former.id, former.is_pay)
  returning id into reversal;
  -- At the rates of the former one, so that nothing is left of it.
  insert into journal_entry_lines (workspace_id, journal_entry_id, account_id, debit_amount, credit_amount, description, sort_order,
    original_amount, original_currency, exchange_rate, tax_rate, is_pay)
  select workspace_id, reversal, account_id, credit_amount, debit_amount, description, sort_order, original_amount, original_currency,
    exchange_rate, tax_rate, is_pay from journal_entry_lines where journal_entry_id = former.id;
  return reversal;
end $$;

/* Takes an entry back by its opposite, and answers that one. Each entry once: repeated, it answers the same. The invoice, bill or credit whose
   payment it was is open again. */
create or replace function reverse_journal_entry(p_entry_id uuid, p_reversal_date date) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  former journal_entries;
  reversal uuid;
begin
  select * into former from journal_entries where id = p_entry_id for update;
  perform internal.require_bookkeeper(former.workspace_id);
  -- Depreciation stands on the last day of a month that may still go on.
  reversal := internal.reverse_entry(former, greatest(p_reversal_date, former.entry_date));
  if former.source_type = 'invoice' then perform internal.reopen_invoice(former); end if;
  if former.source_type = 'bill' then perform internal.reopen_bill(former); end if;
  if former.source_type = 'credit' then delete from credit_refunds where journal_entry_id = former.id; end if;
  return reversal;
end $$;

/* Moves a line to another account. The log of the workspace keeps both. */
create or replace function recode_journal_line(p_line_id uuid, p_account_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare line journal_entry_lines;
begin
  select * into line from journal_entry_lines where id = p_line_id for update;
  perform internal.require_bookkeeper(line.workspace_id);
  if line.account_id = p_account_id then return; end if;
  if exists (select from journal_entries where id = line.journal_entry_id and (is_reversed or reversal_of is not null)) then
    raise exception 'A reversed entry stays as it is' using errcode = '23514', hint = 'reversed';
  end if;
  update journal_entry_lines set account_id = p_account_id where id = line.id;
  insert into activity_log (workspace_id, user_id, action, details)
  select line.workspace_id, auth.uid(), 'journal_line_recoded', jsonb_build_object('category', 'finance', 'entity_type', 'journal_entry',
    'entity_id', entry.id, 'entity_name', coalesce(entry.description, entry.reference), 'line_id', line.id,
    'from_account', former.code || ' ' || former.name, 'to_account', next.code || ' ' || next.name)
  from journal_entries entry, chart_of_accounts former, chart_of_accounts next
  where entry.id = line.journal_entry_id and former.id = line.account_id and next.id = p_account_id;
end $$;

/* With what a company comes from other books. There is one such entry for each; another one takes its place, and must name it.
   `p_accounts` are made first: {id, code, name, account_type}. */
create or replace function post_opening_balances(
  p_workspace_id uuid, p_entity_id uuid, p_date date, p_lines jsonb, p_description text, p_accounts jsonb default '[]',
  p_replaces uuid default null, p_id uuid default null
) returns uuid language plpgsql security definer set search_path = public as $$
declare
  company uuid;
  former journal_entries;
  entry journal_entries;
begin
  perform internal.require_bookkeeper(p_workspace_id);
  company := coalesce(p_entity_id, primary_company(p_workspace_id));
  perform from equity_entities where id = company for update;
  if exists (select from journal_entries where id = p_id and workspace_id = p_workspace_id) then return p_id; end if;
  select * into former from journal_entries where entity_id = company and entry_type = 'opening_balance' and not is_reversed;
  if former.id is distinct from p_replaces then
    raise exception 'There are opening balances already' using errcode = '23514', hint = 'opened';
  end if;
  insert into chart_of_accounts (id, workspace_id, code, name, account_type, balance_type)
  select (a ->> 'id')::uuid, p_workspace_id, a ->> 'code', a ->> 'name', a ->> 'account_type',
    case when a ->> 'account_type' in ('asset', 'expense', 'direct_cost') then 'debit' else 'credit' end
  from jsonb_array_elements(p_accounts) a;
  if former.id is not null then perform internal.reverse_entry(former, former.entry_date); end if;
  entry.id := p_id;
  entry.workspace_id := p_workspace_id;
  entry.entity_id := company;
  entry.entry_date := p_date;
  entry.description := p_description;
  entry.entry_type := 'opening_balance';
  entry.id := internal.write_journal_entry(entry, p_lines);
  -- They take the place of what bank accounts brought by themselves.
  perform internal.keep_bank_opening(a) from bank_accounts a where a.entity_id = company order by a.id;
  return entry.id;
end $$;

/* What stands on each account at the end of a day, for one company or for all. */
create or replace function get_trial_balance(p_workspace_id uuid, p_as_of_date date, p_entity_id uuid default null)
returns table (account_id uuid, code text, name text, account_type text, balance_type text, debit numeric, credit numeric)
language sql stable as $$
  select a.id, a.code, a.name, a.account_type, a.balance_type, greatest(balance, 0), greatest(-balance, 0)
  from (
    select l.account_id, round(sum(l.debit - l.credit), 4) as balance from internal.posted_lines(p_workspace_id, p_entity_id, null, p_as_of_date) l
    group by l.account_id
  ) sums join chart_of_accounts a on a.id = sums.account_id
  where balance <> 0
  order by a.code
$$;

-- Companies that kept books before they had a currency of their own: theirs, if all that is posted can be read in it.
call once('equity_entities: currency of the books', $$
  update equity_entities c set books_currency = case
    when internal.books_currency(c.workspace_id, c.id) = internal.books_currency(c.workspace_id) or not exists (
      select from journal_entries e join journal_entry_lines l on l.journal_entry_id = e.id
      where e.entity_id = c.id and l.original_currency is distinct from c.currency
        and internal.exchange_rate(c.workspace_id, e.currency, c.currency, e.entry_date) is null)
    then internal.books_currency(c.workspace_id, c.id) else internal.books_currency(c.workspace_id) end
  where exists (select from journal_entries where entity_id = c.id)
$$);
