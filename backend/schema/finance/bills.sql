-- What we owe, by the papers of our suppliers.
create table if not exists bills (
  id uuid primary key default gen_random_uuid(),
  bill_number text,
  reference text,
  status text not null default 'draft' check (status in ('draft', 'approved', 'awaiting_payment', 'paid', 'voided')),
  issue_date date not null default current_date,
  due_date date,
  currency text not null default 'USD',
  subtotal numeric(18,4) not null default 0,
  tax_rate numeric not null default 0,
  tax_amount numeric(18,4) not null default 0,
  total numeric(18,4) not null default 0,
  amount_paid numeric(18,4) not null default 0,
  amount_due numeric(18,4) not null default 0,
  items jsonb not null default '[]',
  notes text,
  paid_at timestamptz,
  approved_at timestamptz,
  approved_by uuid,
  entity_id uuid,
  supplier_id uuid,
  company_id uuid,
  -- The paper itself, in the bucket `transaction-attachments`.
  document_path text,
  document_name text,
  recurring_bill_id uuid,
  recurring_match_meta jsonb,
  suggested_recurring_bill_id uuid,
  -- Whether it was compared with the earlier bills of its supplier.
  is_compared boolean not null default false,
  constraint bills_due_in_time check (due_date >= issue_date)
);
-- Since when it is voided, if it was approved by then. Its tax counted until that day.
alter table bills add column if not exists voided_on date;
call workspace_table('bills', 'finance');
call kept('bills', '{voided_on}', also_new => true);
create index if not exists bills_voided on bills (workspace_id, voided_on) where voided_on is not null;
call reference('bills', 'entity_id', 'equity_entities', 'restrict');
call reference('bills', 'supplier_id', 'suppliers');
call reference('bills', 'company_id', 'hub_companies');
call reference('bills', 'recurring_bill_id', 'recurring_bills');
call reference('bills', 'suggested_recurring_bill_id', 'recurring_bills');
call no_reference('bills', 'approved_by');
call searchable('bills', 'bill', 'bill_number', 'company_name(company_id)', found_by => '{company_id, supplier_id}');
call recorded('bills', 'bill', 'bill_number', facts => '{total,currency}', in_words => '{status}', without => $${items,subtotal,tax_amount,amount_due,
  amount_paid,paid_at,approved_at,approved_by,recurring_match_meta,suggested_recurring_bill_id,is_compared,document_path,planned_for,awaits_paper,voided_on}$$);
call fills_page('bills', '/finance/bills');
call fills_app('bills', 'finance');
call names_file('bills', 'document_path', 'transaction-attachments');
call tells('bills', 'bill', 'status_changed', '{bill_number,status,total,currency}', 'new.status <> old.status', log => 'finance');
call set_rule('bills', 'delete', $$status = 'draft' and $$ || rows_of('finance', 'contribute'));
-- A supplier's paper is entered once.
create unique index if not exists bills_once on bills (workspace_id, supplier_id, lower(bill_number)) where status <> 'voided';
create index if not exists bills_newest on bills (workspace_id, issue_date desc, id);
create index if not exists bills_due on bills (workspace_id, due_date, id) where status in ('approved', 'awaiting_payment');
create index if not exists bills_not_compared on bills (id) where not is_compared;

create table if not exists bill_payments (
  id uuid primary key default gen_random_uuid(),
  bill_id uuid not null,
  amount numeric(18,4) not null check (amount > 0),
  paid_on date not null,
  journal_entry_id uuid
);
-- What a supplier credits is a bill below nothing, and its payment the money that comes back.
alter table bill_payments drop constraint if exists bill_payments_amount_check, drop constraint if exists bill_payments_moved;
alter table bill_payments add constraint bill_payments_moved check (amount <> 0);
call part_table('bill_payments', 'bill_id', 'bills');
call unrecorded('bill_payments', 'the bill tells them');
call reference('bill_payments', 'journal_entry_id', 'journal_entries');
call read_only('bill_payments');

/* Pages write what stands on the paper. Approving, paying and voiding have procedures. */
create or replace function guard_bill() returns trigger language plpgsql as $$
begin
  if is_from_page() and (new.status, new.amount_paid, new.paid_at, new.approved_at, new.approved_by) is distinct from (
    case tg_op when 'UPDATE' then old.status else 'draft' end, case tg_op when 'UPDATE' then old.amount_paid else 0 end,
    case tg_op when 'UPDATE' then old.paid_at end, case tg_op when 'UPDATE' then old.approved_at end, case tg_op when 'UPDATE' then old.approved_by end) then
    raise exception 'A bill is approved, paid and voided by its own steps' using errcode = '42501';
  end if;
  return new;
end $$;

/* Where the last bill of a supplier was booked, if somebody chose an account for it. The next one begins there. */
create or replace function usual_bill_account(p_company_id uuid) returns uuid language sql stable as $$
  select a.id from bills b cross join lateral jsonb_array_elements(b.items) with ordinality given (line, place)
  join chart_of_accounts a on a.workspace_id = b.workspace_id and a.id::text = line ->> 'account_id' and a.is_active
  where b.company_id = p_company_id and b.status <> 'voided'
  order by b.created_at desc, place limit 1
$$;

/* By when a supplier is to be paid whose paper names no day: by the terms that we have with them, else in thirty days. */
create or replace function internal.bill_due_day(supplier uuid, issued date) returns date language sql stable set search_path = public as $$
  select coalesce((select internal.due_by(payment_terms, issued) from suppliers where id = supplier), issued + 30)
$$;

/* Numbers a bill that comes without a number, finds its supplier by the company and the other way round, and adds it up. One whose
   amounts change has to be approved again. */
create or replace function keep_bill() returns trigger language plpgsql security definer set search_path = public as $$
declare
  sums record;
  is_new boolean := tg_op = 'INSERT';
  usual uuid;
begin
  if is_new and exists (select from bills where id = new.id) then return new; end if;
  if new.supplier_id is not null and (is_new or new.supplier_id is distinct from old.supplier_id) and (is_new and new.company_id is null
    or not is_new and new.company_id is not distinct from old.company_id) then
    new.company_id := (select company_id from suppliers where id = new.supplier_id and workspace_id = new.workspace_id);
  elsif new.company_id is not null and (new.supplier_id is null or not is_new and new.company_id is distinct from old.company_id
    and new.supplier_id is not distinct from old.supplier_id)
    and exists (select from hub_companies where id = new.company_id and workspace_id = new.workspace_id) then
    new.supplier_id := internal.supplier_of(new.company_id);
  end if;
  new.bill_number := nullif(btrim(new.bill_number), '');
  if new.bill_number is null and not is_new then new.bill_number := old.bill_number; end if;
  if new.bill_number is null then
    new.bill_number := next_document_number(new.workspace_id, internal.number_prefix(new.workspace_id, 'bill', new.entity_id));
  end if;
  if is_new then usual := usual_bill_account(new.company_id); end if;
  -- Goods that were ordered have an account of their own.
  if usual is not null then
    new.items := (select coalesce(jsonb_agg(case when coalesce(line ->> 'account_id', line ->> 'item_id') is null
      then line || jsonb_build_object('account_id', usual) else line end order by place), '[]')
      from jsonb_array_elements(new.items) with ordinality given (line, place));
  end if;
  -- One without lines keeps the amounts that it came with.
  if new.items <> '[]' and internal.has_other_sums(to_jsonb(new), to_jsonb(old)) then
    new.items := internal.with_taxes(new.items, new.tax_rate,
      internal.named_taxes(new.workspace_id, new.entity_id, new.company_id, are_ours => false));
    select * into sums from add_up(new.items, 0, false, new.tax_rate, new.currency);
    new.items := sums.lines;
    new.subtotal := sums.subtotal;
    new.tax_amount := sums.tax_amount;
    new.total := sums.total;
  end if;
  if not is_new and (new.items, new.tax_rate, new.currency, new.total) is distinct from (old.items, old.tax_rate, old.currency, old.total)
    and old.status <> 'draft' then
    if old.status in ('paid', 'voided') or old.amount_paid <> 0 then
      raise exception 'This bill is paid or closed, and stays as it is' using errcode = '23514', hint = 'closed';
    elsif exists (select from payment_run_lines where bill_id = new.id and paid_at is null) then
      raise exception 'This bill is in a payment run, and cannot be changed' using errcode = '23514', hint = 'in_run';
    end if;
    new.status := 'draft';
    new.approved_at := null;
    new.approved_by := null;
  end if;
  -- What was paid is in the books of that company.
  if not is_new and old.amount_paid <> 0 and new.entity_id is distinct from old.entity_id then
    raise exception 'This bill is paid or closed, and stays as it is' using errcode = '23514', hint = 'closed';
  end if;
  if new.status = 'approved' and new.total = 0 and new.items <> '[]' then
    new.status := 'paid';
    new.paid_at := now();
  end if;
  new.amount_due := case when new.status in ('paid', 'voided') then 0 when new.total < 0 then least(new.total - new.amount_paid, 0)
    else greatest(new.total - new.amount_paid, 0) end;
  return new;
end $$;
create or replace trigger guard_bill before insert or update on bills for each row execute function guard_bill();
create or replace trigger keep_bill before insert or update on bills for each row execute function keep_bill();
create or replace trigger take_primary_company before insert on bills
  for each row when (new.entity_id is null) execute function take_primary_company();

-- Nobody is asked any more whether to pay what is paid or voided.
create or replace trigger end_questions after update of status on bills for each row
  when (new.status in ('paid', 'voided') and old.status not in ('paid', 'voided')) execute function internal.settle_record('bill');

/* Approves a bill that asks for no more than was received. Answers what `erp_validate_3way_match` says: one that is `blocked` stays a
   draft. */
create or replace function internal.approve_received(bill bills, person uuid) returns jsonb language plpgsql set search_path = public as $$
declare outcome jsonb := erp_validate_3way_match(bill.id);
begin
  if bill.status = 'draft' and not (outcome ->> 'blocked')::boolean then
    update bills set status = 'approved', approved_by = person, approved_at = now() where id = bill.id;
  end if;
  return outcome;
end $$;

create or replace function approve_bill(p_bill_id uuid) returns jsonb language plpgsql security definer set search_path = public as $$
declare bill bills;
begin
  select * into bill from bills where id = p_bill_id for update;
  perform internal.require_bookkeeper(bill.workspace_id);
  if bill.status in ('paid', 'voided') then raise exception 'This bill is closed' using errcode = '23514', hint = 'closed'; end if;
  perform internal.require_free_bill(bill);
  return internal.approve_received(bill, auth.uid());
end $$;

/* What of a bill belongs to which account once so much of it is paid: its lines by their share, and tax. The last account takes what
   rounding leaves. */
create or replace function internal.bill_shares(bill bills, paid numeric) returns table (account uuid, amount numeric)
language plpgsql set search_path = public as $$
declare
  digits int := coin_digits(bill.currency);
  tax numeric := round(bill.tax_amount * paid / bill.total, digits);
  usual uuid := internal.account_for(bill.workspace_id, 'expense');
  goods uuid := internal.account_for(bill.workspace_id, 'cost_of_sales');
begin
  return query with costs as (
    select coalesce(a.id, case when l ->> 'item_id' is null then usual else goods end) as account, sum((l ->> 'amount')::numeric) as cost
    from jsonb_array_elements(bill.items) l left join chart_of_accounts a on a.workspace_id = bill.workspace_id and a.id::text = l ->> 'account_id'
    group by 1 having sum((l ->> 'amount')::numeric) <> 0
  ), ordered as (
    select c.account, round((paid - tax) * sum(cost) over (order by c.account) / nullif(sum(cost) over (), 0), digits) as so_far from costs c
  )
  select o.account, so_far - lag(so_far, 1, 0::numeric) over (order by o.account) from ordered o
  union all select usual, paid - tax where not exists (select from costs)
  union all select internal.account_for(bill.workspace_id, 'tax_paid'), tax where tax <> 0;
end $$;

/* What the posted payments of a bill were for, as their entries say, else by their share. */
create or replace function internal.posted_bill_shares(bill bills) returns table (account uuid, amount numeric) language sql set search_path = public as $$
  with parts as materialized (
    select p.amount, internal.posted_shares(p.journal_entry_id, array(select b.account from internal.bill_shares(bill, bill.total) b), p.amount, 1) as shares
    from bill_payments p where p.bill_id = bill.id and p.journal_entry_id is not null
  )
  select key::uuid, value::numeric from parts, jsonb_each_text(shares) where not exists (select from parts where shares is null)
  union all
  select b.* from internal.bill_shares(bill, (select sum(p.amount) from parts p)) b where exists (select from parts where shares is null)
$$;

/* Posts a payment: the money leaves the bank for the accounts of the bill. Repeated, it answers the same entry. */
drop function if exists internal.post_bill_payment(bill_payments);
create or replace function internal.post_bill_payment(payment bill_payments, bank uuid default null) returns uuid
language plpgsql set search_path = public as $$
declare
  bill bills;
  entry journal_entries;
  before numeric;
begin
  if payment.journal_entry_id is not null then return payment.journal_entry_id; end if;
  select * into bill from bills where id = payment.bill_id;
  before := (select coalesce(sum(amount), 0) from bill_payments where bill_id = bill.id and journal_entry_id is not null);
  entry.workspace_id := bill.workspace_id;
  entry.entity_id := bill.entity_id;
  entry.entry_date := payment.paid_on;
  entry.description := concat_ws(', ', bill.bill_number, (select name from suppliers where id = bill.supplier_id));
  entry.entry_type := 'bill';
  entry.source_type := 'bill';
  entry.source_id := bill.id;
  entry.source_part := payment.id;
  entry.id := internal.write_journal_entry(entry, (
    select jsonb_agg(jsonb_build_object('account_id', account, 'debit_amount', amount, 'currency', bill.currency)) from (
      select account, sum(amount) as amount from (
        select * from internal.bill_shares(bill, before + payment.amount)
        union all select account, -amount from internal.posted_bill_shares(bill)) parts group by account) shares
  ) || jsonb_build_array(jsonb_build_object('account_id', coalesce(bank,
    internal.account_for(bill.workspace_id, 'bank', bill.entity_id, bill.currency)), 'credit_amount', payment.amount,
    'currency', bill.currency)));
  update bill_payments set journal_entry_id = entry.id, waits_for_rate = false where id = payment.id;
  return entry.id;
end $$;

/* Notes that money went to a supplier, or came back from one. */
create or replace function internal.make_payment(bill bills, amount numeric, day date, payment_id uuid) returns bill_payments
language plpgsql set search_path = public as $$
declare
  payment bill_payments;
  is_settled boolean := abs(bill.amount_paid + amount) >= abs(bill.total);
begin
  insert into bill_payments (id, workspace_id, bill_id, amount, paid_on, created_by)
  values (payment_id, bill.workspace_id, bill.id, amount, day, auth.uid()) returning * into payment;
  update bills set amount_paid = bill.amount_paid + payment.amount, status = case when is_settled then 'paid' else 'awaiting_payment' end,
    paid_at = case when is_settled then now() end
  where id = bill.id;
  return payment;
end $$;

/* Records a payment once, however often it is sent with the same id. `p_owed` is what its sender saw: a colleague may have recorded one
   since. It stands even if the books refuse it, for a missing exchange rate or a closed month: sent again, it is posted then. */
drop function if exists post_bill_to_gl(uuid, numeric);
drop function if exists post_bill_to_gl(uuid, numeric, uuid, date);
create or replace function post_bill_to_gl(
  p_bill_id uuid, p_amount numeric, p_payment_id uuid default gen_random_uuid(), p_paid_on date default null, p_owed numeric default null,
  out amount_paid numeric, out total numeric, out is_posted boolean, out problem text
) language plpgsql security definer set search_path = public as $$
#variable_conflict use_column
declare
  bill bills;
  payment bill_payments;
begin
  select * into bill from bills where id = p_bill_id for update;
  perform internal.require_bookkeeper(bill.workspace_id);
  select * into payment from bill_payments where id = p_payment_id and bill_id = bill.id;
  if payment.id is null then
    if bill.status not in ('approved', 'awaiting_payment') then
      raise exception 'Only an approved bill can be paid' using errcode = '23514', hint = bill.status;
    elsif p_owed <> bill.amount_due then
      raise exception 'Another payment came in the meantime' using errcode = '23514', hint = 'changed';
    elsif p_amount * bill.total <= 0 then
      raise exception 'Enter an amount' using errcode = '23514', hint = 'amount';
    end if;
    perform internal.require_free_bill(bill);
    payment := internal.make_payment(bill, round(p_amount, coin_digits(bill.currency)), coalesce(p_paid_on, my_today()), p_payment_id);
  end if;
  begin
    if bill.status <> 'voided' then perform internal.post_bill_payment(payment); end if;
    is_posted := true;
  exception when others then
    get stacked diagnostics problem = pg_exception_hint;
    is_posted := false;
    update bill_payments set waits_for_rate = problem like 'no_rate %' where id = payment.id;
    raise warning '% is paid, but not in the books: %', bill.bill_number, sqlerrm;
  end;
  select b.amount_paid, b.total into amount_paid, total from bills b where b.id = bill.id;
end $$;

/* A payment that was taken back in the books is still to be made. */
create or replace function internal.reopen_bill(payment journal_entries) returns void language sql set search_path = public as $$
  with gone as (delete from bill_payments where journal_entry_id = payment.id returning bill_id, amount)
  update bills b set amount_paid = b.amount_paid - gone.amount, paid_at = null,
    status = case when b.amount_paid <> gone.amount then 'awaiting_payment' else 'approved' end
  from gone where b.id = gone.bill_id and b.status <> 'voided'
$$;

/* A bill that should not be: it keeps its number, is owed no more, and its payments are taken back in the books. */
create or replace function void_bill(p_bill_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare
  bill bills;
  posted journal_entries;
begin
  select * into bill from bills where id = p_bill_id for update;
  perform internal.require_bookkeeper(bill.workspace_id);
  if bill.status = 'voided' then return; end if;
  update bills set status = 'voided', voided_on = case when bill.status <> 'draft' then my_today() end where id = bill.id;
  -- Its paper can come again.
  update finance_inbox_items set status = 'rejected' where bill_id = bill.id and status = 'created';
  for posted in
    select * from journal_entries
    where workspace_id = bill.workspace_id and source_type = 'bill' and source_id = bill.id and not is_reversed for update
  loop
    perform internal.reverse_entry(posted, greatest(my_today(), posted.entry_date));
  end loop;
end $$;

/* What a bill counts as on a day. What a supplier owes us is never late for us: its day is left out. */
create or replace function bill_state(status text, due date, today date) returns text language sql immutable as $$
  select case when status in ('approved', 'awaiting_payment') and due < today then 'overdue' else status end
$$;

call filtered('bills', '{bill_number, reference, supplier_id}', array[
  'state: bill_state(status, case when amount_due >= 0 then due_date end, p_today)', 'entity_id', 'supplier_id', 'currency',
  'issued: issue_date', 'due: due_date',
  $$ledger: status <> 'voided' and id in (select bill_id from bill_payments where journal_entry_id is null)$$]);

/* What the bills of each state come to, each currency by itself. */
create or replace function get_bill_sums(p_workspace_id uuid, p_today date, p_entity_id uuid default null)
returns table (state text, currency text, bill_count bigint, total numeric, amount_due numeric) language sql stable as $$
  select bill_state(b.status, case when b.amount_due >= 0 then b.due_date end, p_today), b.currency, count(*), sum(b.total), sum(b.amount_due)
  from bills b where b.workspace_id = p_workspace_id and (p_entity_id is null or b.entity_id = p_entity_id)
  group by 1, 2
$$;

/* What was spent with a supplier, each currency by itself, the largest sum first. Drafts and voided bills are no spending. */
create or replace function get_supplier_spend(p_supplier_id uuid, p_entity_id uuid default null) returns table (currency text, total numeric)
language sql stable as $$
  select b.currency, sum(b.total) from bills b
  where b.supplier_id = p_supplier_id and b.status not in ('draft', 'voided') and (p_entity_id is null or b.entity_id = p_entity_id)
  group by 1 order by 2 desc, 1
$$;

call touches('bills', $$'bill'$$, at => 'created_at', title => 'coalesce(reference, bill_number)',
  description => $$round(total, coin_digits(currency)) || ' ' || currency$$,
  link => $$'/finance/bills/' || id$$, condition => $$status <> 'voided'$$, is_talk => 'false');
