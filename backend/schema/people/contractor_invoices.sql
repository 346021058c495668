create table if not exists contractor_invoices (
  id uuid primary key default gen_random_uuid(),
  contractor_name text not null,
  contractor_email text,
  company text,
  invoice_number text not null,
  description text,
  amount numeric(18,4) not null check (amount > 0),
  currency text not null default 'USD',
  tax_withholding numeric(18,4) not null default 0 check (tax_withholding >= 0 and tax_withholding <= amount),
  net_amount numeric(18,4) not null,
  issue_date date not null default current_date,
  due_date date,
  status text not null default 'submitted' check (status in ('submitted', 'approved', 'paid', 'rejected')),
  approved_by uuid,
  approved_at timestamptz,
  paid_at timestamptz
);
-- Whose books pay it, and why they don't have it yet: the hint of what refused it.
alter table contractor_invoices add column if not exists entity_id uuid, add column if not exists books_problem text;
call managed_table('contractor_invoices', 'hr');
call recorded('contractor_invoices', 'contractor_invoice', 'contractor_name');
call reference('contractor_invoices', 'entity_id', 'equity_entities');
call kept('contractor_invoices', '{books_problem}');
call fills_page('contractor_invoices', '/ops/payroll');
call fills_app('contractor_invoices', 'payroll');
create or replace trigger take_primary_company before insert on contractor_invoices
  for each row when (new.entity_id is null) execute function take_primary_company();
call no_reference('contractor_invoices', 'approved_by');
call set_rule('contractor_invoices', 'delete', $$status in ('submitted', 'rejected') and $$ || rows_of('hr', 'manage'));

/* What a contractor gets follows from the invoice, and each invoice is approved before it is paid. */
create or replace function keep_contractor_invoice() returns trigger language plpgsql as $$
begin
  new.amount := round(new.amount, coin_digits(new.currency));
  new.tax_withholding := round(new.tax_withholding, coin_digits(new.currency));
  new.net_amount := new.amount - new.tax_withholding;
  if loads_samples() then return new; end if;
  if tg_op = 'INSERT' then
    new.status := 'submitted';
    return new;
  end if;
  if old.status <> 'submitted' and (new.amount, new.currency, new.tax_withholding) is distinct from (old.amount, old.currency, old.tax_withholding) then
    raise exception 'This invoice is approved, and stays as it is' using errcode = '23514';
  end if;
  new.approved_by := old.approved_by;
  new.approved_at := old.approved_at;
  new.paid_at := old.paid_at;
  if new.status = old.status then return new; end if;
  -- Only the books take a payment back.
  if old.status = 'paid' and new.status = 'approved' and not is_from_page() then
    new.paid_at := null;
    return new;
  end if;
  if (old.status, new.status) not in (('submitted', 'approved'), ('submitted', 'rejected'), ('approved', 'paid'), ('approved', 'rejected'), ('rejected', 'submitted')) then
    raise exception 'This invoice has moved on. It is “%” now', old.status using errcode = '23514';
  end if;
  if new.status = 'approved' then
    new.approved_by := auth.uid();
    new.approved_at := now();
  elsif new.status = 'paid' then new.paid_at := now();
  end if;
  return new;
end $$;
create or replace trigger keep_contractor_invoice before insert or update on contractor_invoices for each row execute function keep_contractor_invoice();

/* What happens to an invoice stands in the log of payroll, and once it is paid in the books. */
create or replace function follow_contractor_invoice() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if loads_samples() then return null; end if;
  perform internal.note_payroll(new.workspace_id, 'contractor_invoice', case tg_op when 'INSERT' then 'created' else new.status end, new.id,
    new.contractor_name, jsonb_build_object('invoice_number', new.invoice_number, 'amount', new.amount, 'currency', new.currency));
  if tg_op = 'UPDATE' and new.status = 'paid' then
    perform internal.run_later('post-contractor-invoice', jsonb_build_object('invoice_id', new.id), now(), new.id::text);
  end if;
  return null;
end $$;
create or replace trigger begin_contractor_invoice after insert on contractor_invoices for each row execute function follow_contractor_invoice();
create or replace trigger follow_contractor_invoice after update of status on contractor_invoices for each row when (new.status <> old.status)
  execute function follow_contractor_invoice();

/* Writes a paid invoice into the books: its cost, the tax that is owed for it, and what left the bank. */
create or replace function internal.post_contractor_invoice(invoice_id uuid) returns uuid language plpgsql set search_path = public as $$
declare
  invoice contractor_invoices;
  entry journal_entries;
  lines jsonb;
  reason text;
begin
  select * into invoice from contractor_invoices where id = invoice_id for update;
  if invoice.status is distinct from 'paid' or exists (select from journal_entries where workspace_id = invoice.workspace_id
    and source_type = 'contractor_invoice' and source_id = invoice.id and not is_reversed) then return null; end if;
  select jsonb_agg(jsonb_build_object('account_id', internal.account_for(invoice.workspace_id, purpose, invoice.entity_id,
    invoice.currency), 'currency', invoice.currency,
    'debit_amount', debit, 'credit_amount', credit, 'sort_order', place)) into lines
  from (values (1, 'expense', invoice.amount, 0), (2, 'payroll_tax', 0, invoice.tax_withholding), (3, 'bank', 0, invoice.net_amount))
    line (place, purpose, debit, credit) where debit + credit > 0;
  entry.workspace_id := invoice.workspace_id;
  entry.entity_id := invoice.entity_id;
  entry.entry_date := coalesce(internal.day_of(invoice.paid_at, invoice.approved_by), current_date);
  entry.description := concat_ws(', ', invoice.contractor_name, invoice.invoice_number);
  entry.source_type := 'contractor_invoice';
  entry.source_id := invoice.id;
  entry.entry_type := 'payroll';
  entry.created_by := invoice.approved_by;
  entry.id := internal.write_journal_entry(entry, lines);
  update contractor_invoices set books_problem = null where id = invoice.id and books_problem is not null;
  return entry.id;
exception when check_violation then
  get stacked diagnostics reason = pg_exception_hint;
  if reason not like 'no_rate %' then raise; end if;
  update contractor_invoices set books_problem = reason where id = invoice_id;
  return null;
end $$;
revoke execute on function internal.post_contractor_invoice from public;
grant execute on function internal.post_contractor_invoice to service_role;

/* A payment that was taken back in the books is still to be made. */
create or replace function reopen_contractor_invoice() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update contractor_invoices set status = 'approved' where id = new.source_id and status = 'paid';
  return null;
end $$;
create or replace trigger reopen_contractor_invoice after update of is_reversed on journal_entries for each row
  when (new.is_reversed and not old.is_reversed and new.source_type = 'contractor_invoice') execute function reopen_contractor_invoice();
