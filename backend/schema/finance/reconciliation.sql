-- Which line of the bank is which entry in the books, and by which rules lines are filed.
create table if not exists reconciliation_rules (
  id uuid primary key default gen_random_uuid(),
  name text not null default 'New Rule',
  description text,
  priority int not null default 100,
  is_active boolean not null default true,
  conditions jsonb not null default '[]',
  action text not null default 'categorize',
  target_account_id uuid,
  auto_post boolean not null default false
);
call workspace_table('reconciliation_rules', 'finance');
call recorded('reconciliation_rules', 'reconciliation_rule');
call reference('reconciliation_rules', 'target_account_id', 'chart_of_accounts');

create table if not exists reconciliation_matches (
  id uuid primary key default gen_random_uuid(),
  bank_transaction_id uuid not null,
  ledger_entry_id uuid not null,
  -- The line of the entry that is this money.
  ledger_line_id uuid,
  match_type text not null default 'manual',
  status text not null default 'matched',
  confidence numeric not null default 1,
  matched_at timestamptz not null default now(),
  matched_by uuid
);
-- The entry that brought the money from the account to which it was posted to the one that it really moved on.
alter table reconciliation_matches add column if not exists transfer_entry_id uuid, drop column if exists former_account_id cascade;
-- The entry that says what the money was by which the bank and the books differed.
alter table reconciliation_matches add column if not exists difference_entry_id uuid;
call workspace_table('reconciliation_matches', 'finance');
call unrecorded('reconciliation_matches', 'the line of the bank tells them');
call reference('reconciliation_matches', 'bank_transaction_id', 'bank_transactions', 'cascade');
call reference('reconciliation_matches', 'ledger_entry_id', 'journal_entries', 'restrict');
call reference('reconciliation_matches', 'ledger_line_id', 'journal_entry_lines');
call reference('reconciliation_matches', 'transfer_entry_id', 'journal_entries');
call reference('reconciliation_matches', 'difference_entry_id', 'journal_entries');
call no_reference('reconciliation_matches', 'matched_by');
call read_only('reconciliation_matches');
-- Money for several invoices or bills has an entry for each.
drop index if exists reconciliation_matches_once;
create unique index if not exists reconciliation_matches_entry_once on reconciliation_matches (bank_transaction_id, ledger_entry_id);
create unique index if not exists reconciliation_matches_line_once on reconciliation_matches (ledger_line_id);

/* What a line of the books moves, in its own currency: money in is positive. */
create or replace function internal.moved_amount(line journal_entry_lines) returns numeric language sql immutable as $$
  select case when line.original_amount is null then line.debit_amount - line.credit_amount
    when line.debit_amount > 0 then line.original_amount else -line.original_amount end
$$;
create index if not exists journal_entry_lines_moved on journal_entry_lines (account_id, (internal.moved_amount(journal_entry_lines)));
create index if not exists journal_entry_lines_changed on journal_entry_lines (account_id, (debit_amount - credit_amount)) where original_amount is not null;

/* The same in the currency of a bank line. Money that was paid in another currency arrives as what the books made of it, and on an account that is not in
   theirs as what that was worth. */
create or replace function internal.moved_in(line journal_entry_lines, currency text) returns numeric language sql stable as $$
  select case when line.original_currency = moved_in.currency then internal.moved_amount(line) else (
    select case when e.currency = moved_in.currency then line.debit_amount - line.credit_amount
      else round((line.debit_amount - line.credit_amount) * internal.exchange_rate(e.workspace_id, e.currency, moved_in.currency, e.entry_date),
        coin_digits(moved_in.currency)) end
    from journal_entries e where e.id = line.journal_entry_id) end
$$;

/* The lines of the books that could be a line of the bank, of its company, and of its currency or changed into it: those of all its accounts, as
   payments are posted before anybody knows from which account they went, and of the one for all, where those from before stand. With `in_any` also what
   came to its own account in another currency, as from one of our others. Without a path of its own it becomes part of the query. */
drop function if exists internal.fitting_lines(bank_transactions);
create or replace function internal.fitting_lines(line bank_transactions, in_any boolean default false) returns setof journal_entry_lines
language sql stable as $$
  select l.* from journal_entry_lines l join journal_entries e on e.id = l.journal_entry_id
  where l.account_id in (
      select c.id from chart_of_accounts c
      where c.workspace_id = line.workspace_id and (c.role = 'bank' or c.id::text in (
        select a.metadata ->> 'gl_account_id' from bank_accounts a where a.entity_id = line.entity_id)))
    and not e.is_reversed and e.reversal_of is null and e.entry_type not in ('opening_balance', 'bank_opening', 'transfer', 'difference')
    and e.entity_id = line.entity_id and (line.currency in (l.original_currency, e.currency) or in_any and l.account_id::text = (
      select a.metadata ->> 'gl_account_id' from bank_accounts a where a.id = line.bank_account_id))
    and not exists (select from reconciliation_matches m where m.ledger_line_id = l.id)
$$;

/* Whether a line of the bank is what came from another account of one's own, or went there, in another currency: about as much as it was worth that day. */
create or replace function internal.is_exchanged(line bank_transactions, posted journal_entry_lines) returns boolean language sql stable as $$
  select coalesce(posted.original_currency, e.currency) <> line.currency and exists (
      select from bank_accounts a where a.id = line.bank_account_id and a.metadata ->> 'gl_account_id' = posted.account_id::text)
    and exists (
      select from journal_entry_lines o join bank_accounts a on a.workspace_id = o.workspace_id and a.metadata ->> 'gl_account_id' = o.account_id::text
      where o.journal_entry_id = e.id and o.account_id <> posted.account_id)
    and abs(internal.moved_in(posted, line.currency) - line.amount) <= abs(line.amount) * 0.05
  from journal_entries e where e.id = posted.journal_entry_id
$$;

/* What the people of a pay run have still to get from the bank, by its entry: each net pay that no line of the bank has moved yet. */
create or replace function internal.open_pay(run journal_entries, currency text) returns setof numeric language sql stable as $$
  select p.net_pay from payslips p where p.pay_run_id = run.source_id and p.currency = open_pay.currency and p.net_pay > 0
  except all
  select -internal.moved_in(l, open_pay.currency) from journal_entry_lines l join reconciliation_matches m on m.ledger_line_id = l.id
  where l.journal_entry_id = run.id
$$;

/* Whether a sum is one of these, or several together. Of many people nearly every sum is that of some: from then on it counts as such. */
create or replace function internal.is_sum_of(wanted numeric, parts numeric[]) returns boolean language plpgsql immutable as $$
declare
  sums numeric[] := '{0}';
  part numeric;
begin
  foreach part in array parts loop
    continue when part > wanted;
    sums := array(select s from unnest(sums) s union select s + part from unnest(sums) s where s + part <= wanted);
    if wanted = any (sums) or cardinality(sums) > 5000 then return true; end if;
  end loop;
  return false;
end $$;

/* Whether a line of the bank is what some people got of a pay run, which is one sum in the books. */
create or replace function internal.is_part_of_pay(line bank_transactions, run journal_entries, posted journal_entry_lines) returns boolean
language sql stable as $$
  select case when run.source_type = 'pay_run' and line.amount < 0 and internal.moved_in(posted, line.currency) < line.amount
    then internal.is_sum_of(-line.amount, array(select internal.open_pay(run, line.currency))) else false end
$$;

/* The payment runs that a line of the bank moved as one sum, by the entries of their bills: no other line has moved any of them. */
create or replace function internal.paid_runs(line bank_transactions) returns table (entries uuid[], day date, numbers text) language sql stable as $$
  select array_agg(e.id order by b.bill_number, e.id), max(e.entry_date), string_agg(b.bill_number, ', ' order by b.bill_number, e.id)
  from payment_runs r join payment_run_lines p on p.payment_run_id = r.id join bills b on b.id = p.bill_id
  join journal_entries e on e.workspace_id = r.workspace_id and e.source_type = 'bill' and e.source_id = b.id and e.source_part = p.id::text
  join internal.fitting_lines(line) l on l.journal_entry_id = e.id
  where r.workspace_id = line.workspace_id and r.currency = line.currency and r.paid_amount = -line.amount
    and e.entry_date between line.transaction_date - 10 and line.transaction_date + 10
  group by r.id having count(*) > 1 and sum(internal.moved_in(l, line.currency)) = line.amount
$$;

/* How many parts of what an entry is called, such as the number of an invoice and its customer, stand in the text of a bank line. */
create or replace function internal.named_parts(line bank_transactions, entry text) returns bigint language sql immutable as $$
  select count(*) from unnest(string_to_array(lower(entry), ', ')) part
  where length(part) > 2 and strpos(lower(concat_ws(' ', line.description, line.merchant_name)), part) > 0
$$;

/* Entries that fit lines of the bank: the same amount within ten days, or about as much between own accounts in two currencies. Those that the line names
   come first, then the nearest. Of bills that were paid together it is the first entry. */
drop function if exists propose_ledger_entries(uuid[], text);
drop function if exists propose_ledger_entries(uuid[]);
create or replace function propose_ledger_entries(p_transaction_ids uuid[])
returns table (transaction_id uuid, entry_id uuid, entry_date date, reference text, description text, source_type text, amount numeric, source_id uuid)
language sql stable security definer set search_path = public as $$
  (select t.id, (found.entry).id, (found.entry).entry_date, (found.entry).reference, (found.entry).description, (found.entry).source_type, t.amount,
    (found.entry).source_id
  from bank_transactions t cross join lateral (
    select e as entry, internal.named_parts(t, e.description) as named, abs(e.entry_date - t.transaction_date) as days, is_exact
    from (
      -- Each by an index of its own.
      select l.journal_entry_id, true as is_exact from internal.fitting_lines(t) l
      where internal.moved_amount(l) = t.amount and coalesce(l.original_currency, t.currency) = t.currency
      union all
      select l.journal_entry_id, true from internal.fitting_lines(t) l
      where l.debit_amount - l.credit_amount = t.amount and l.original_amount is not null and l.original_currency <> t.currency
      union all
      -- What one person got of a pay run, which is one sum in the books. The runs come first: there are few in these days, and very many lines.
      select l.journal_entry_id, true from (
        select e as run from journal_entries e where workspace_id = t.workspace_id and source_type = 'pay_run'
          and entry_date between t.transaction_date - 10 and t.transaction_date + 10 offset 0
      ) r join internal.fitting_lines(t) l on l.journal_entry_id = (r.run).id
      where internal.moved_in(l, t.currency) < t.amount and -t.amount in (select internal.open_pay(r.run, t.currency))
      union all
      select l.journal_entry_id, false from journal_entries r join internal.fitting_lines(t, true) l on l.journal_entry_id = r.id
      where r.workspace_id = t.workspace_id and r.entry_date between t.transaction_date - 10 and t.transaction_date + 10
        and coalesce(l.original_currency, r.currency) <> t.currency and internal.moved_in(l, t.currency) <> t.amount and internal.is_exchanged(t, l)
    ) l join journal_entries e on e.id = l.journal_entry_id
    where e.entry_date between t.transaction_date - 10 and t.transaction_date + 10
      and (not e.is_pay or t.workspace_id in (select my_pay_workspaces()))
    order by is_exact desc, named desc, days, e.created_at limit 5
  ) found
  where t.id = any (p_transaction_ids) and t.workspace_id in (select my_workspaces('finance', 'view'))
  order by t.id, is_exact desc, named desc, days, (found.entry).created_at)
  union all
  select t.id, r.entries[1], r.day, null, r.numbers, 'bill', t.amount, null
  from bank_transactions t cross join lateral internal.paid_runs(t) r
  where t.id = any (p_transaction_ids) and t.amount < 0 and t.workspace_id in (select my_workspaces('finance', 'view'))
$$;

/* All entries of the half year around a line whose text has some words, whatever their amount: those of a near one first. Of a pay run the line may be
   a part, and what was in another currency differs by what its exchange made of it. */
drop function if exists find_ledger_entries(uuid, text);
create or replace function find_ledger_entries(p_transaction_id uuid, p_search text default '')
returns table (transaction_id uuid, entry_id uuid, entry_date date, reference text, description text, source_type text, amount numeric, is_part boolean,
  is_exchange boolean)
language sql stable security definer set search_path = public as $$
  select t.id, e.id, e.entry_date, e.reference, e.description, e.source_type, internal.moved_in(l, t.currency), internal.is_part_of_pay(t, e, l),
    coalesce(l.original_currency, e.currency) <> t.currency
  from bank_transactions t cross join lateral internal.fitting_lines(t, true) l join journal_entries e on e.id = l.journal_entry_id
  where t.id = p_transaction_id and t.workspace_id in (select my_workspaces('finance', 'view'))
    and e.entry_date between t.transaction_date - 90 and t.transaction_date + 90
    and (not e.is_pay or t.workspace_id in (select my_pay_workspaces()))
    and concat_ws(' ', e.reference, e.description) ilike '%' || literal_pattern(btrim(p_search)) || '%'
  order by abs(internal.moved_in(l, t.currency) - t.amount), abs(e.entry_date - t.transaction_date), e.created_at limit 20
$$;

/* The day for what corrects something of a former day: the same one, or the first of this month where that month is over. */
create or replace function internal.open_day(former date) returns date language sql stable as $$
  select greatest(former, date_trunc('month', my_today())::date)
$$;

/* Brings money that was posted to one bank account to another one, by an entry of its own. The posted line stays as it is. */
create or replace function internal.transfer_posted(posted journal_entry_lines, account uuid) returns uuid
language plpgsql set search_path = public as $$
declare
  former journal_entries;
  entry journal_entries;
  direction int := case when posted.debit_amount > 0 then 1 else -1 end;
begin
  select * into former from journal_entries where id = posted.journal_entry_id;
  entry.workspace_id := former.workspace_id;
  entry.entity_id := former.entity_id;
  entry.entry_date := internal.open_day(former.entry_date);
  entry.description := coalesce(former.description, former.reference);
  entry.entry_type := 'transfer';
  entry.is_pay := former.is_pay;
  -- One from before its company had books in a currency of its own.
  if former.currency <> internal.books_currency(former.workspace_id, former.entity_id) then
    return internal.write_journal_entry(entry, (
      select jsonb_agg(jsonb_build_object('account_id', one, 'debit_amount', sign * direction
          * coalesce(posted.original_amount, posted.debit_amount + posted.credit_amount), 'currency', coalesce(posted.original_currency, former.currency)))
      from (values (account, 1), (posted.account_id, -1)) sides (one, sign)));
  end if;
  entry.id := internal.write_journal_entry(entry, jsonb_build_array(
    jsonb_build_object('account_id', account, 'debit_amount', posted.debit_amount, 'credit_amount', posted.credit_amount),
    jsonb_build_object('account_id', posted.account_id, 'debit_amount', posted.credit_amount, 'credit_amount', posted.debit_amount)));
  -- At the rate of the posted line, so that nothing is left of it.
  update journal_entry_lines set original_amount = posted.original_amount, original_currency = posted.original_currency,
    exchange_rate = posted.exchange_rate where journal_entry_id = entry.id;
  return entry.id;
end $$;

/* Posts that a line of the bank has moved more, or less, than its entry in the books: such as a fee that was taken on the way. */
create or replace function internal.post_difference(line bank_transactions, difference numeric, bank uuid, account uuid) returns uuid
language plpgsql set search_path = public as $$
declare entry journal_entries;
begin
  entry.workspace_id := line.workspace_id;
  entry.entity_id := line.entity_id;
  entry.entry_date := internal.open_day(line.transaction_date);
  entry.description := line.description;
  entry.entry_type := 'difference';
  entry.is_pay := line.is_pay;
  return internal.write_journal_entry(entry, jsonb_build_array(
    jsonb_build_object('account_id', bank, 'debit_amount', difference, 'currency', line.currency),
    jsonb_build_object('account_id', account, 'credit_amount', difference, 'currency', line.currency)));
end $$;

/* Banks pay each person by a line of their own, or all together; in the books a pay run is one sum. What the bank has moved of it becomes a line there,
   too. Both have its account, so that the books stay as they are. */
create or replace function internal.part_of_pay(posted journal_entry_lines, paid numeric, currency text) returns journal_entry_lines
language plpgsql set search_path = public as $$
declare
  part journal_entry_lines := posted;
  share numeric := paid / internal.moved_in(posted, currency);
begin
  part.id := gen_random_uuid();
  if posted.original_amount is not null and posted.original_currency = currency then
    part.original_amount := -paid;
    part.credit_amount := round(posted.credit_amount * share, coin_digits((select e.currency from journal_entries e where e.id = posted.journal_entry_id)));
  else
    part.credit_amount := -paid;
    part.original_amount := round(posted.original_amount * share, coin_digits(posted.original_currency));
  end if;
  update journal_entry_lines set credit_amount = credit_amount - part.credit_amount, original_amount = original_amount - part.original_amount
  where id = posted.id;
  insert into journal_entry_lines select part.*;
  return part;
end $$;

/* What is no longer matched joins the rest of its pay run, so that one line of the bank can be all of it. */
create or replace function internal.join_pay(line_id uuid) returns void language plpgsql set search_path = public as $$
declare
  part journal_entry_lines;
  rest uuid;
begin
  select l.* into part from journal_entry_lines l join journal_entries e on e.id = l.journal_entry_id
  where l.id = line_id and e.source_type = 'pay_run' and e.reversal_of is null;
  select l.id into rest from journal_entry_lines l where l.journal_entry_id = part.journal_entry_id and l.account_id = part.account_id and l.id <> part.id
    and l.credit_amount > 0 and not exists (select from reconciliation_matches m where m.ledger_line_id = l.id) limit 1;
  if rest is null then return; end if;
  delete from journal_entry_lines where id = part.id;
  update journal_entry_lines set credit_amount = credit_amount + part.credit_amount, original_amount = original_amount + part.original_amount
  where id = rest;
end $$;

/* Says that a line of the bank is an entry in the books. Repeated it changes nothing; a line that is matched otherwise is refused.
   Money that was posted to another bank account is transferred to the one from which it went. Where both differ in their amounts,
   the difference is posted to the account that is named for it, so that the books say what the bank says. Of a pay run the rest waits for the lines of
   the others. Bills that were paid together are matched together, where the bank moved them as one sum. */
drop function if exists match_transaction(uuid, uuid, text);
create or replace function match_transaction(
  p_transaction_id uuid, p_entry_id uuid, p_match_type text default 'manual', p_difference_account_id uuid default null
) returns reconciliation_matches language plpgsql security definer set search_path = public as $$
declare
  line bank_transactions;
  posted journal_entry_lines;
  own uuid;
  transfer uuid;
  difference numeric;
  difference_entry uuid;
  made reconciliation_matches;
  together uuid[];
  day date;
begin
  select * into line from bank_transactions where id = p_transaction_id for update;
  perform internal.require_bookkeeper(line.workspace_id);
  select * into made from reconciliation_matches where bank_transaction_id = line.id order by ledger_entry_id = p_entry_id desc limit 1;
  if made.ledger_entry_id = p_entry_id then return made; end if;
  if made.id is not null then raise exception 'This line is matched already' using errcode = '23505', hint = 'matched'; end if;
  select is_pay into line.is_pay from journal_entries where id = p_entry_id and workspace_id = line.workspace_id for update;
  select internal.ledger_account_of(a) into own from bank_accounts a where a.id = line.bank_account_id;
  if p_difference_account_id is null then select r.entries into together from internal.paid_runs(line) r where p_entry_id = any (r.entries) limit 1; end if;
  if together is not null then
    foreach p_entry_id in array together loop
      select l.* into posted from internal.fitting_lines(line) l where l.journal_entry_id = p_entry_id;
      insert into reconciliation_matches (workspace_id, bank_transaction_id, ledger_entry_id, ledger_line_id, transfer_entry_id, match_type, matched_by,
        created_by)
      values (line.workspace_id, line.id, p_entry_id, posted.id, case when posted.account_id <> own then internal.transfer_posted(posted, own) end,
        p_match_type, auth.uid(), auth.uid()) returning * into made;
    end loop;
    update bank_transactions set is_reconciled = true, reconciled_at = made.matched_at, ledger_entry_id = p_entry_id, is_pay = line.is_pay where id = line.id;
    return made;
  end if;
  select l.* into posted from internal.fitting_lines(line, true) l where l.journal_entry_id = p_entry_id
  order by abs(internal.moved_in(l, line.currency) - line.amount), l.account_id = own desc limit 1;
  if posted.id is null then
    raise exception 'This entry moves no money of the bank account, or is matched already' using errcode = '23514', hint = 'no_bank_line';
  end if;
  if p_difference_account_id is null and (select internal.is_part_of_pay(line, e, posted) from journal_entries e where e.id = p_entry_id) then
    posted := internal.part_of_pay(posted, line.amount, line.currency);
  end if;
  if own is not null and posted.account_id <> own then
    transfer := internal.transfer_posted(posted, own);
  end if;
  difference := round(line.amount, coin_digits(line.currency)) - internal.moved_in(posted, line.currency);
  if difference is null then
    select entry_date into day from journal_entries where id = p_entry_id;
    raise exception 'There is no exchange rate for % on %', line.currency, day using errcode = '23514',
      hint = concat_ws(' ', 'no_rate', line.currency, day, internal.books_currency(line.workspace_id, line.entity_id));
  elsif difference <> 0 then
    if p_difference_account_id is null and internal.is_exchanged(line, posted) then
      p_difference_account_id := internal.account_for(line.workspace_id, 'exchange_differences');
    end if;
    if p_difference_account_id is null then
      raise exception 'The bank and this entry differ by %', internal.write_number(abs(difference)) using errcode = '23514', hint = 'differs';
    end if;
    difference_entry := internal.post_difference(line, difference, coalesce(own, posted.account_id), p_difference_account_id);
  end if;
  insert into reconciliation_matches (workspace_id, bank_transaction_id, ledger_entry_id, ledger_line_id, transfer_entry_id,
    difference_entry_id, match_type, matched_by, created_by)
  values (line.workspace_id, line.id, p_entry_id, posted.id, transfer, difference_entry, p_match_type, auth.uid(), auth.uid())
  returning * into made;
  update bank_transactions set is_reconciled = true, reconciled_at = made.matched_at, ledger_entry_id = p_entry_id, is_pay = line.is_pay where id = line.id;
  return made;
end $$;

create or replace function internal.open_line(made reconciliation_matches) returns void language plpgsql set search_path = public as $$
declare all_of_it reconciliation_matches[] := array(select m from reconciliation_matches m where bank_transaction_id = made.bank_transaction_id);
begin
  delete from reconciliation_matches where bank_transaction_id = made.bank_transaction_id;
  perform internal.join_pay(ledger_line_id) from unnest(all_of_it);
  perform internal.reverse_entry(e, internal.open_day(e.entry_date)) from journal_entries e
  where e.id in (select unnest(array[transfer_entry_id, difference_entry_id]) from unnest(all_of_it)) and not e.is_reversed;
  update bank_transactions set is_reconciled = false, reconciled_at = null, ledger_entry_id = null where id = made.bank_transaction_id;
end $$;

/* Money that a line of the bank has moved stays on the account of that bank. */
create or replace function keep_matched_line() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from reconciliation_matches where ledger_line_id = new.id) then
    raise exception 'This amount is matched with the bank. Undo the match first' using errcode = '23514', hint = 'matched';
  end if;
  return new;
end $$;
create or replace trigger keep_matched_line before update of account_id on journal_entry_lines
for each row when (new.account_id is distinct from old.account_id) execute function keep_matched_line();

/* Takes a match back. The entry stays in the books, unless the match itself has paid an invoice or a bill: that is owed again. */
create or replace function unmatch_transaction(p_match_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare
  made reconciliation_matches;
  entries uuid[];
begin
  select * into made from reconciliation_matches where id = p_match_id for update;
  if made.id is null then raise exception 'Match record not found' using errcode = 'P0002', hint = 'no_match'; end if;
  perform internal.require_bookkeeper(made.workspace_id);
  entries := array(select ledger_entry_id from reconciliation_matches where bank_transaction_id = made.bank_transaction_id);
  perform internal.open_line(made);
  if made.match_type = 'payment' then
    -- On its own day: matched anew it is posted there again, and would count twice in that month.
    perform reverse_journal_entry(id, entry_date) from journal_entries where id = any (entries);
  end if;
end $$;

/* What was taken back in the books is no longer what the bank has moved. Where the same money paid others, too, it is taken back as a
   whole: the line would offer again what still stands in the books for them. */
create or replace function open_lines_of_entry() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from reconciliation_matches m join reconciliation_matches other using (bank_transaction_id)
    where new.id in (m.ledger_entry_id, m.difference_entry_id) and other.id <> m.id) then
    raise exception 'This was paid together with others in one bank payment. Undo that match first' using errcode = '23514', hint = 'paid_together';
  end if;
  perform internal.open_line(m) from reconciliation_matches m
  where new.id in (m.ledger_entry_id, m.transfer_entry_id, m.difference_entry_id);
  return null;
end $$;
create or replace trigger open_lines_of_entry after update of is_reversed on journal_entries
for each row when (new.is_reversed and not old.is_reversed) execute function open_lines_of_entry();

/* Posts an entry for a line of the bank and matches both. `p_lines` say what the money was: {account_id, description, amount, tax_rate},
   with the sign of the bank, and come to its amount. Prices and their taxes stand in lines of their own. An expense that this was leads to
   the entry, which has its receipt. */
drop function if exists enter_transaction(uuid, jsonb, text, uuid);
create or replace function enter_transaction(
  p_transaction_id uuid, p_lines jsonb, p_description text, p_entry_id uuid, p_expense_id uuid default null
) returns reconciliation_matches language plpgsql security definer set search_path = public as $$
declare
  line bank_transactions;
  entry journal_entries;
  expense expenses;
begin
  select * into line from bank_transactions where id = p_transaction_id for update;
  perform internal.require_bookkeeper(line.workspace_id);
  if line.is_reconciled then return match_transaction(line.id, p_entry_id); end if;
  if p_expense_id is not null then
    select * into expense from expenses where id = p_expense_id and workspace_id = line.workspace_id and journal_entry_id is null for update;
    if expense.id is null then raise exception 'This expense is in the books already' using errcode = '23514', hint = 'posted'; end if;
  end if;
  entry.id := p_entry_id;
  entry.workspace_id := line.workspace_id;
  entry.entity_id := line.entity_id;
  entry.entry_date := line.transaction_date;
  entry.description := p_description;
  entry.entry_type := 'bank';
  entry.is_pay := line.is_pay;
  perform internal.write_journal_entry(entry, (
    select jsonb_agg(jsonb_build_object('account_id', l ->> 'account_id', 'description', l ->> 'description',
      'credit_amount', (l ->> 'amount')::numeric, 'currency', line.currency, 'tax_rate', l -> 'tax_rate')) from jsonb_array_elements(p_lines) l
  ) || jsonb_build_array(jsonb_build_object('account_id', (select coalesce(internal.ledger_account_of(a), internal.account_for(a.workspace_id, 'bank'))
    from bank_accounts a where a.id = line.bank_account_id), 'debit_amount', line.amount, 'currency', line.currency, 'sort_order', -1)));
  update expenses set journal_entry_id = p_entry_id where id = expense.id;
  insert into journal_entry_attachments (workspace_id, journal_entry_id, bucket, storage_path, file_name, uploaded_by)
  select line.workspace_id, p_entry_id, 'transaction-attachments', expense.receipt_path, coalesce(expense.receipt_name, 'Receipt'), expense.created_by
  where expense.receipt_path is not null;
  return match_transaction(line.id, p_entry_id, 'new_entry');
end $$;

/* What customers still owe, what is still to be paid to suppliers, and credits that can be paid back. Drafts that nobody may approve are among them: the
   bank may have paid one all the same. */
create or replace function internal.open_documents(workspace uuid)
returns table (kind text, document_id uuid, entity_id uuid, currency text, number text, party text, due_date date, amount_due numeric)
language sql stable as $$
  select 'invoice', i.id, i.entity_id, i.currency, i.invoice_number, coalesce(o.name, c.full_name), i.due_date, i.amount_due
  from invoices i left join hub_companies o on o.id = i.company_id left join hub_contacts c on c.id = i.contact_id
  where i.workspace_id = workspace and i.status in ('sent', 'viewed', 'overdue', 'partial') and i.amount_due > 0
  union all
  select 'bill', b.id, b.entity_id, b.currency, b.bill_number, coalesce(o.name, s.name), b.due_date, b.amount_due
  from bills b left join hub_companies o on o.id = b.company_id left join suppliers s on s.id = b.supplier_id
  where b.workspace_id = workspace and b.amount_due <> 0 and (b.status in ('approved', 'awaiting_payment')
    or b.status = 'draft' and b.id in (select bill_id from internal.held_bills(workspace)))
  union all
  select 'credit', n.id, n.entity_id, n.currency, n.credit_number, coalesce(o.name, c.full_name), n.issue_date, n.remaining_credit
  from credit_notes n left join hub_companies o on o.id = n.company_id left join hub_contacts c on c.id = n.contact_id
  where n.workspace_id = workspace and n.status = 'approved' and n.remaining_credit > 0
$$;

/* What of an open document a line of the bank could have moved, as a part of that: customers pay invoices, and suppliers what they credited, which else
   is less to pay for their bills. Null where it moves the other way. */
create or replace function internal.due_at_bank(kind text, due numeric, moved numeric) returns numeric language sql immutable as $$
  select case when kind = 'bill' and moved > 0 then case when due < 0 then -due end when (kind = 'invoice') = (moved > 0) then due end
$$;

/* The words of a text between single spaces, so that one can be looked for in another. Kinds of companies say nothing, and Japanese banks
   write "カフェ" as "ｶﾌｴ". */
create or replace function internal.bare_words(words text) returns text language sql immutable as $$
  select ' ' || btrim(regexp_replace(regexp_replace(
    translate(lower(normalize(words, nfkc)), 'ァィゥェォッャュョヮ', 'アイウエオツヤユヨワ'), '[^[:alnum:]]+', ' ', 'g'),
    ' (as|asa|ab|aps|gmbh|ltd|limited|pty ltd|inc|llc|plc) ?$', '')) || ' '
$$;

/* The open invoices and bills that lines of the bank could have paid: those of the same company and currency whose number the bank
   names, then those of the same amount, first where it names the customer or supplier. */
create or replace function propose_open_documents(p_transaction_ids uuid[])
returns table (transaction_id uuid, kind text, document_id uuid, number text, party text, due_date date, amount_due numeric, is_named boolean)
language sql stable security definer set search_path = public as $$
  with lines as (
    select t.*, internal.bare_words(concat_ws(' ', t.description, t.merchant_name)) as words from bank_transactions t
    where t.id = any (p_transaction_ids) and not t.is_reconciled and t.workspace_id in (select my_workspaces('finance', 'view'))
  ), open as materialized (
    select w.workspace_id, d.*, internal.bare_words(d.number) as number_words, internal.bare_words(d.party) as party_words
    from (select distinct workspace_id from lines) w cross join lateral internal.open_documents(w.workspace_id) d
  ), fitting as (
    select l.id, o.kind, o.document_id, o.number, o.party, o.due_date, d.due as amount_due,
      length(o.number_words) > 5 and strpos(l.words, o.number_words) > 0 as is_named,
      row_number() over (partition by l.id order by length(o.number_words) > 5 and strpos(l.words, o.number_words) > 0 desc,
        strpos(l.words, o.party_words) > 0 desc, o.due_date, o.number) as place
    from lines l join open o on o.workspace_id = l.workspace_id and o.entity_id = l.entity_id and o.currency = l.currency
      cross join lateral internal.due_at_bank(o.kind, o.amount_due, l.amount) d (due)
    where d.due = abs(l.amount) or d.due > abs(l.amount) and length(o.number_words) > 5 and strpos(l.words, o.number_words) > 0
  )
  select f.id, f.kind, f.document_id, f.number, f.party, f.due_date, f.amount_due, f.is_named from fitting f where place <= 5 order by f.id, place
$$;

/* All that a line of the bank could have paid, also in part or together: those whose customer or supplier the bank names first. */
create or replace function find_open_documents(p_transaction_id uuid, p_search text default '')
returns table (transaction_id uuid, kind text, document_id uuid, number text, party text, due_date date, amount_due numeric, is_named boolean)
language sql stable security definer set search_path = public as $$
  select t.id, d.kind, d.document_id, d.number, d.party, d.due_date, internal.due_at_bank(d.kind, d.amount_due, t.amount), false
  from bank_transactions t cross join lateral internal.open_documents(t.workspace_id) d
  where t.id = p_transaction_id and t.workspace_id in (select my_workspaces('finance', 'view'))
    and d.entity_id = t.entity_id and d.currency = t.currency and internal.due_at_bank(d.kind, d.amount_due, t.amount) is not null
    and concat_ws(' ', d.number, d.party) ilike '%' || literal_pattern(btrim(p_search)) || '%'
  order by strpos(internal.bare_words(concat_ws(' ', t.description, t.merchant_name)), internal.bare_words(d.party)) > 0 desc nulls last,
    d.due_date, d.number limit 50
$$;

/* Whether a payment of an invoice or bill was entered that no line of the bank has moved yet. */
create or replace function internal.awaits_bank(document uuid, amount numeric) returns boolean language sql stable set search_path = public as $$
  select exists (
    select from (select journal_entry_id from invoice_payments p where p.invoice_id = document and p.amount = awaits_bank.amount
      union all select journal_entry_id from bill_payments p where p.bill_id = document and p.amount = awaits_bank.amount) entered
    where not exists (select from reconciliation_matches m where m.ledger_entry_id = entered.journal_entry_id))
$$;

/* Pays invoices or bills, or credits back, by a line of the bank, posts each payment on the day and account of the line, and matches both: all or nothing.
   `p_parts` are {id, document_id, amount}. They come to the amount of the line, or what is paid too much goes to an account that is named
   for it. Repeated with the same ids it changes nothing. Where the same amount was entered for a document already and waits for its line, this
   is most likely that line: it is refused unless somebody says that it is `p_is_another` payment. */
drop function if exists pay_from_bank(uuid, jsonb);
drop function if exists pay_from_bank(uuid, jsonb, uuid);
create or replace function pay_from_bank(p_transaction_id uuid, p_parts jsonb, p_rest_account_id uuid default null, p_is_another boolean default false)
returns setof reconciliation_matches language plpgsql security definer set search_path = public as $$
declare
  line bank_transactions;
  rest numeric;
  rest_entry uuid;
  part record;
  document record;
  bank uuid;
  entry uuid;
  way int;
begin
  select * into line from bank_transactions where id = p_transaction_id for update;
  perform internal.require_bookkeeper(line.workspace_id);
  if line.is_reconciled then
    return query select m.* from reconciliation_matches m join journal_entries e on e.id = m.ledger_entry_id
      where m.bank_transaction_id = line.id and e.source_part in (select p ->> 'id' from jsonb_array_elements(p_parts) p);
    if not found then raise exception 'This line is matched already' using errcode = '23505', hint = 'matched'; end if;
    return;
  end if;
  rest := abs(line.amount) - (select sum((p ->> 'amount')::numeric) from jsonb_array_elements(p_parts) p);
  if rest is null or rest < 0 or rest > 0 and p_rest_account_id is null then
    raise exception 'The parts do not add up to the amount of the line' using errcode = '23514', hint = 'differs';
  end if;
  bank := (select coalesce(internal.ledger_account_of(a), internal.account_for(a.workspace_id, 'bank')) from bank_accounts a
    where a.id = line.bank_account_id);
  if rest > 0 then rest_entry := internal.post_difference(line, sign(line.amount) * rest, bank, p_rest_account_id); end if;
  for part in select * from jsonb_to_recordset(p_parts) as (id uuid, document_id uuid, amount numeric) order by document_id loop
    perform from invoices where id = part.document_id for update;
    perform from bills where id = part.document_id for update;
    perform from credit_notes where id = part.document_id for update;
    select d.kind, d.number, due into document from internal.open_documents(line.workspace_id) d
      cross join internal.due_at_bank(d.kind, d.amount_due, line.amount) due
    where d.document_id = part.document_id and d.entity_id = line.entity_id and d.currency = line.currency;
    way := case when document.kind = 'bill' and line.amount > 0 then -1 else 1 end;
    if document.due is null or part.amount * document.due <= 0 or abs(part.amount) > abs(document.due) then
      raise exception 'Less is owed by now. Open it again' using errcode = '23514', hint = 'changed';
    elsif not p_is_another and internal.awaits_bank(part.document_id, way * part.amount) then
      raise exception 'This payment of % was entered already', document.number using errcode = '23514', hint = 'entered ' || document.number;
    elsif document.kind = 'invoice' then
      entry := (select internal.post_invoice_payment(internal.receive_payment(i, part.amount, line.transaction_date, part.id), bank)
        from invoices i where i.id = part.document_id);
    elsif document.kind = 'credit' then
      entry := (select internal.pay_back_credit(n, part.amount, line.transaction_date, part.id, bank) from credit_notes n where n.id = part.document_id);
    else
      entry := (select internal.post_bill_payment(internal.make_payment(b, way * part.amount, line.transaction_date, part.id), bank)
        from bills b where b.id = part.document_id);
    end if;
    return query insert into reconciliation_matches (workspace_id, bank_transaction_id, ledger_entry_id, ledger_line_id, difference_entry_id,
      match_type, matched_by, created_by)
    select line.workspace_id, line.id, entry, l.id, rest_entry, 'payment', auth.uid(), auth.uid()
    from journal_entry_lines l where l.journal_entry_id = entry and l.account_id = bank returning *;
  end loop;
  update bank_transactions set is_reconciled = true, reconciled_at = now(), ledger_entry_id = entry, is_pay = false where id = line.id;
end $$;

/* Files lines under categories, and answers how many changed. Rows are {id, category} or {id, ai_category, ai_confidence}. */
create or replace function categorize_bank_transactions(p_workspace_id uuid, p_rows jsonb) returns int
language plpgsql security definer set search_path = public as $$
declare changed int;
begin
  perform internal.require_bookkeeper(p_workspace_id);
  update bank_transactions t set category = coalesce(r.category, t.category), ai_category = coalesce(r.ai_category, t.ai_category),
    ai_confidence = coalesce(r.ai_confidence, t.ai_confidence)
  from jsonb_to_recordset(p_rows) r (id uuid, category text, ai_category text, ai_confidence numeric)
  where t.id = r.id and t.workspace_id = p_workspace_id
    and (r.category is distinct from t.category and r.category is not null or r.ai_category is not null);
  get diagnostics changed = row_count;
  return changed;
end $$;

/* Where money that comes from an account, or goes to it, stands in the cash flow statement. Accounts without a role are those that
   somebody has added: what is owed there was lent, and what is held there was bought to keep. */
create or replace function internal.cash_section(a chart_of_accounts) returns text language sql stable as $$
  select case
    when a.account_type = 'equity' or a.account_type = 'liability' and coalesce(a.role, 'loans') = 'loans' then 'financing'
    when a.account_type = 'asset' and coalesce(a.role, 'equipment') in ('equipment', 'accumulated_depreciation') and not exists (
      select from bank_accounts b where b.workspace_id = a.workspace_id and b.metadata ->> 'gl_account_id' = a.id::text) then 'investing'
    else 'operating' end
$$;

/* What the bank moved to pay people, for whoever may not see each of them: a sum a month. */
create or replace function internal.closed_pay_moves(workspace uuid, company uuid, first_day date, last_day date)
returns table (id uuid, day date, amount numeric, currency text) language plpgsql stable security definer set search_path = public rows 10 as $$
begin
  if is_backend() or workspace in (select my_pay_workspaces()) or not internal.reads_books(workspace) then return; end if;
  return query select (array_agg(t.id order by t.id))[1], max(t.transaction_date), sum(t.amount), t.currency from bank_transactions t
  where t.workspace_id = workspace and t.is_pay and t.transaction_date between first_day and last_day and (company is null or t.entity_id = company)
  group by t.currency, date_trunc('month', t.transaction_date);
end $$;

/* What the bank moved between two days, with its section: by the accounts of its entry, else by the one of its rule, else by the one that
   AI proposes. Money that went to several, as the repayment of a loan with its interest does, has a row for each. Their name is the category of
   what nobody filed. */
create or replace function get_cash_moves(p_workspace_id uuid, p_start_date date, p_end_date date, p_entity_id uuid default null)
returns table (id uuid, transaction_date date, amount numeric, currency text, category text, merchant_name text, description text, section text,
  is_proposed boolean) language sql stable as $$
  select t.id, t.transaction_date, coalesce(booked.amount, t.amount), t.currency,
    coalesce(nullif(t.category, ''), booked.account, proposed.account), t.merchant_name, t.description,
    coalesce(booked.section, ruled.section, proposed.section, 'operating'),
    not t.is_reconciled and ruled.section is null and proposed.section is not null
  from bank_transactions t
  left join lateral (
    select shares.section, shares.account, so_far - lag(so_far, 1, 0::numeric) over (order by shares.section, shares.account) as amount
    from (
      select moved.section, moved.account, round(t.amount * sum(moved.amount) over (order by moved.section, moved.account)
        / sum(moved.amount) over (), coin_digits(t.currency)) as so_far
      from (
        -- What was held back on the way, such as the tax of a salary, moved nothing.
        select internal.cash_section(a) as section, a.name as account, sum(case when t.amount > 0 then l.credit_amount else l.debit_amount end) as amount
        from reconciliation_matches m
        join journal_entry_lines l on l.journal_entry_id = m.ledger_entry_id and l.id is distinct from m.ledger_line_id
        join chart_of_accounts a on a.id = l.account_id and coalesce(a.role, '') not in ('bank', 'tax_paid', 'tax_collected')
        where m.bank_transaction_id = t.id group by 1, 2
      ) moved where moved.amount > 0
    ) shares
  ) booked on t.is_reconciled
  left join lateral (
    select internal.cash_section(a) as section from reconciliation_rules r join chart_of_accounts a on a.id = r.target_account_id
    where r.workspace_id = t.workspace_id and r.name = t.category order by r.priority, r.created_at limit 1
  ) ruled on not t.is_reconciled
  left join lateral (
    select internal.cash_section(a) as section, a.name as account from chart_of_accounts a
    where a.workspace_id = t.workspace_id and t.ai_category in (a.name, a.code || ' ' || a.name) order by a.code limit 1
  ) proposed on not t.is_reconciled
  where t.workspace_id = p_workspace_id and t.transaction_date between p_start_date and p_end_date
    and (p_entity_id is null or t.entity_id = p_entity_id)
  union all
  select p.id, p.day, p.amount, p.currency, (select name from chart_of_accounts where workspace_id = p_workspace_id and role = 'wages'), null, null,
    'operating', false
  from internal.closed_pay_moves(p_workspace_id, p_entity_id, p_start_date, p_end_date) p
$$;

/* The same as one answer. */
create or replace function read_cash_moves(p_workspace_id uuid, p_start_date date, p_end_date date, p_entity_id uuid default null) returns jsonb
language sql stable as $$
  select coalesce(jsonb_agg(m order by transaction_date, id, section, category), '[]')
  from get_cash_moves(p_workspace_id, p_start_date, p_end_date, p_entity_id) m
$$;

-- What was paid before the books kept that apart.
call once('journal_entries: pay', $$
  update journal_entries set is_pay = true where entry_type = 'payroll';
  update bank_transactions t set is_pay = true from reconciliation_matches m join journal_entries e on e.id = m.ledger_entry_id
  where m.bank_transaction_id = t.id and e.is_pay;
  update journal_entries e set is_pay = true from reconciliation_matches m join journal_entries paid on paid.id = m.ledger_entry_id
  where paid.is_pay and e.id in (m.transfer_entry_id, m.difference_entry_id);
  update journal_entries e set is_pay = true from journal_entries former where former.id = e.reversal_of and former.is_pay;
  update journal_entry_lines l set is_pay = true from journal_entries e where e.id = l.journal_entry_id and e.is_pay;
  update bank_transactions t set is_pay = true where not is_reconciled and internal.is_net_pay(t)
$$);
