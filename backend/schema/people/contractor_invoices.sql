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
call managed_table('contractor_invoices', 'hr');
call no_reference('contractor_invoices', 'approved_by');
call set_rule('contractor_invoices', 'delete', $$status in ('submitted', 'rejected') and $$ || rows_of('hr', 'manage'));

/* What a contractor gets follows from the invoice, and each invoice is approved before it is paid. */
create or replace function keep_contractor_invoice() returns trigger language plpgsql security definer set search_path = public as $$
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
