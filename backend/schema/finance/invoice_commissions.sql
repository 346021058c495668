-- Which part of an invoice goes to whom of those who sold it, and when a pay run may pay it.
create table if not exists invoice_commissions (
  id uuid primary key default gen_random_uuid(),
  team_label text,
  currency text,
  payout_trigger text not null default 'invoice_paid' check (payout_trigger in ('invoice_sent', 'invoice_paid')),
  status text not null default 'pending' check (status in ('pending', 'paid')),
  invoice_id uuid not null,
  employee_id uuid not null,
  compensation_plan_id uuid,
  pay_run_id uuid,
  amount numeric(18,4) not null,
  allocation_percent numeric not null
);
-- What it came to in the currency of its run, before credit notes to its invoice.
alter table invoice_commissions add column if not exists paid_amount numeric(18,4);
call workspace_table('invoice_commissions', 'finance');
call recorded('invoice_commissions', 'commission', 'team_label');
call reference('invoice_commissions', 'invoice_id', 'invoices', 'cascade');
call reference('invoice_commissions', 'employee_id', 'employees', 'cascade');
call reference('invoice_commissions', 'pay_run_id', 'pay_runs');
call no_reference('invoice_commissions', 'compensation_plan_id');
call set_rule('invoice_commissions', 'delete', $$status = 'pending' and $$ || rows_of('finance', 'contribute'));

-- The rules by which a workspace pays them: one row.
create table if not exists commission_settings (
  id uuid primary key default gen_random_uuid(),
  default_percent numeric not null default 10,
  payout_trigger text not null default 'invoice_paid' check (payout_trigger in ('invoice_sent', 'invoice_paid'))
);
call workspace_table('commission_settings', 'finance');
call recorded('commission_settings', 'commission_rules');
create unique index if not exists commission_settings_once on commission_settings (workspace_id);

/* Puts another trigger on all commissions that nobody has paid yet, and answers how many those are. */
create or replace function apply_commission_payout_trigger(p_workspace_id uuid, p_trigger text) returns int language plpgsql as $$
declare changed int;
begin
  update invoice_commissions set payout_trigger = p_trigger where workspace_id = p_workspace_id and status = 'pending';
  get diagnostics changed = row_count;
  return changed;
end $$;

/* Who can be given a commission, for people who keep the books and see nothing else of the staff. */
create or replace function list_commission_staff(p_workspace_id uuid) returns table (id uuid, name text, department text)
language sql stable security definer set search_path = public as $$
  select e.id, e.legal_name, e.department from employees e
  where e.workspace_id = p_workspace_id and p_workspace_id in (select my_workspaces('finance', 'view'))
    and coalesce(e.employment_status, 'active') = 'active' order by e.legal_name
$$;

/* Which run pays a commission says the run. From its approval on the commission stays as it is; before, the run is calculated again. */
call kept('invoice_commissions', '{pay_run_id,paid_amount}');
create or replace function keep_paid_commission() returns trigger language plpgsql security definer set search_path = public as $$
declare run pay_runs;
begin
  select * into run from pay_runs where id = old.pay_run_id;
  if run.status in ('approved', 'processing', 'paid') then
    raise exception 'This commission is paid with a pay run, and stays as it is' using errcode = '23514';
  end if;
  update pay_runs set needs_calculation = true where id = run.id and status = 'pending_approval';
  return case tg_op when 'DELETE' then old else new end;
end $$;
create or replace trigger keep_paid_commission before update or delete on invoice_commissions for each row
  when (old.pay_run_id is not null and is_from_page()) execute function keep_paid_commission();

/* A run that waits for its approval pays what its invoices come to then: one that was voided, opened again or credited since brought nothing. */
create or replace function follow_billed_commission() returns trigger language plpgsql security definer set search_path = public as $$
declare
  paper jsonb := to_jsonb(coalesce(new, old));
  billed uuid := coalesce(paper ->> 'invoice_id', paper ->> 'id')::uuid;
begin
  update pay_runs r set needs_calculation = true where r.status = 'pending_approval' and not r.needs_calculation
    and exists (select from invoice_commissions where invoice_id = billed and pay_run_id = r.id);
  return null;
end $$;
create or replace trigger follow_billed_commission after update of status on invoices
  for each row when (new.status <> old.status) execute function follow_billed_commission();
create or replace trigger follow_credited_commission after insert or update of status on credit_notes
  for each row when (new.invoice_id is not null) execute function follow_billed_commission();
create or replace trigger follow_uncredited_commission after delete on credit_notes
  for each row when (old.invoice_id is not null) execute function follow_billed_commission();
