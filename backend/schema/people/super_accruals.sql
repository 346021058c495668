-- Superannuation: what is owed to the funds of employees, and how it is paid.

-- The company and the person who stand for its payments: one for each workspace.
create table if not exists super_payment_registrations (
  id uuid primary key default gen_random_uuid(),
  business_number text,
  legal_name text,
  authoriser_name text,
  authoriser_email text,
  authoriser_mobile_country text,
  authoriser_mobile text,
  bank_account_name text,
  bank_branch_code text,
  bank_account_number text,
  -- Which of the documents were opened.
  viewed_documents text[] not null default '{}',
  declaration_text text,
  declared_at timestamptz,
  declared_by uuid,
  status text not null default 'draft' check (status in ('draft', 'active')),
  needs_review_reason text
);
call managed_table('super_payment_registrations', 'hr');
call recorded('super_payment_registrations', 'pension_registration', 'legal_name');
call no_reference('super_payment_registrations', 'declared_by');
call set_rule('super_payment_registrations', 'insert', $$status = 'draft' and $$ || rows_of('hr', 'manage'));
call kept('super_payment_registrations', '{declaration_text,declared_at,declared_by,status,needs_review_reason}');
create unique index if not exists super_payment_registrations_once on super_payment_registrations (workspace_id);

/* What was declared holds for the account and the person that were named then. */
create or replace function review_registration() returns trigger language plpgsql as $$
begin
  new.status := 'draft';
  new.needs_review_reason := 'changed';
  return new;
end $$;
create or replace trigger review_registration before update on super_payment_registrations for each row
  when (old.status = 'active' and (old.business_number, old.authoriser_email, old.authoriser_mobile_country, old.authoriser_mobile, old.bank_branch_code, old.bank_account_number)
    is distinct from (new.business_number, new.authoriser_email, new.authoriser_mobile_country, new.authoriser_mobile, new.bank_branch_code, new.bank_account_number))
  execute function review_registration();

/* Declares that the registration is right. From then on payments can be made. */
create or replace function declare_super_registration(p_workspace_id uuid, p_declaration text) returns super_payment_registrations
language plpgsql security definer set search_path = public as $$
declare registration super_payment_registrations;
begin
  select * into registration from super_payment_registrations where workspace_id = p_workspace_id and p_workspace_id in (select my_workspaces('hr', 'manage')) for update;
  if registration.id is null then raise exception 'No registration to record against' using errcode = '23514'; end if;
  if not registration.viewed_documents @> '{payments,authority}' then raise exception 'All documents must be viewed first' using errcode = '23514'; end if;
  if '' in (coalesce(registration.business_number, ''), coalesce(registration.authoriser_email, ''), coalesce(registration.bank_account_number, '')) then
    raise exception 'Complete the registration first' using errcode = '23514';
  end if;
  update super_payment_registrations set declaration_text = p_declaration, declared_at = now(), declared_by = auth.uid(), status = 'active', needs_review_reason = null
  where id = registration.id returning * into registration;
  return registration;
end $$;

create table if not exists super_remittance_batches (
  id uuid primary key default gen_random_uuid(),
  status text not null default 'draft' check (status in ('draft', 'pending_approval', 'approved', 'submitted', 'withdrawn')),
  registration_id uuid,
  clearing_house text not null default 'manual',
  period_code text,
  paid_from jsonb,
  approved_at timestamptz,
  approved_by uuid,
  submitted_at timestamptz,
  -- Why the last try to submit it failed.
  problem text
);
call managed_table('super_remittance_batches', 'hr');
call unrecorded('super_remittance_batches', 'written by functions, each with its state');
call reference('super_remittance_batches', 'registration_id', 'super_payment_registrations');
call no_reference('super_remittance_batches', 'approved_by');
call read_only('super_remittance_batches');

create table if not exists super_accruals (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  pay_run_id uuid,
  super_fund_id uuid,
  gross_pay numeric(18,4) not null,
  super_rate numeric not null,
  super_amount numeric(18,4) not null,
  status text not null default 'pending' check (status in ('pending', 'batched', 'remitted')),
  remittance_batch_id uuid,
  remitted_at timestamptz,
  remitted_via text
);
call managed_table('super_accruals', 'hr');
call unrecorded('super_accruals', 'written by the pay run');
call reference('super_accruals', 'employee_id', 'employees', 'cascade');
call reference('super_accruals', 'pay_run_id', 'pay_runs');
call reference('super_accruals', 'super_fund_id', 'super_funds');
call reference('super_accruals', 'remittance_batch_id', 'super_remittance_batches');
call read_only('super_accruals');
create unique index if not exists super_accruals_once on super_accruals (pay_run_id, employee_id);

/* Puts contributions that wait into one payment: those that are named, or all. Only contributions of approved runs are owed.
   Answers nothing where none of them waits any more. */
create or replace function create_super_remittance(p_workspace_id uuid, p_clearing_house text default 'manual', p_period_code text default null,
  p_accrual_ids uuid[] default null) returns uuid language plpgsql security definer set search_path = public as $$
declare
  registration super_payment_registrations;
  chosen uuid[];
  batch uuid;
begin
  if p_workspace_id not in (select my_workspaces('hr', 'manage')) then raise exception 'You may not pay superannuation here' using errcode = '42501'; end if;
  select * into registration from super_payment_registrations where workspace_id = p_workspace_id for update;
  if registration.status is distinct from 'active' then raise exception 'Registration must be active before making payments' using errcode = '23514'; end if;
  select array_agg(a.id) into chosen from super_accruals a join pay_runs r on r.id = a.pay_run_id
  where a.workspace_id = p_workspace_id and a.status = 'pending' and r.status in ('approved', 'processing', 'paid') and (p_accrual_ids is null or a.id = any (p_accrual_ids));
  if chosen is null then return null; end if;
  if (select count(distinct r.currency) from super_accruals a join pay_runs r on r.id = a.pay_run_id where a.id = any (chosen)) > 1 then
    raise exception 'Pay contributions of each currency on their own' using errcode = '23514';
  end if;
  insert into super_remittance_batches (workspace_id, status, registration_id, clearing_house, period_code, paid_from, created_by)
  values (p_workspace_id, 'pending_approval', registration.id, coalesce(p_clearing_house, 'manual'), p_period_code,
    jsonb_build_object('account_name', registration.bank_account_name, 'branch_code', registration.bank_branch_code,
      'account_number_masked', coalesce('****' || right(nullif(registration.bank_account_number, ''), 4), '')), auth.uid())
  returning id into batch;
  update super_accruals set status = 'batched', remittance_batch_id = batch where id = any (chosen);
  return batch;
end $$;

/* Takes a payment back that was not submitted yet; its contributions wait again. Answers whether it was. */
create or replace function withdraw_super_remittance(p_batch_id uuid) returns boolean language plpgsql security definer set search_path = public as $$
begin
  update super_remittance_batches set status = 'withdrawn' where id = p_batch_id and workspace_id in (select my_workspaces('hr', 'manage'))
    and status in ('draft', 'pending_approval', 'approved');
  if not found then return false; end if;
  update super_accruals set status = 'pending', remittance_batch_id = null, remitted_at = null, remitted_via = null where remittance_batch_id = p_batch_id;
  return true;
end $$;

-- The code by which the person who was named allows one payment.
create table if not exists super_payment_codes (
  id uuid primary key default gen_random_uuid(),
  batch_id uuid not null,
  code_hash text not null,
  expires_at timestamptz not null,
  tries int not null default 0
);
call closed_table('super_payment_codes');
call reference('super_payment_codes', 'batch_id', 'super_remittance_batches', 'cascade');
create unique index if not exists super_payment_codes_once on super_payment_codes (batch_id);

/* Contributions that wait go to the fund that somebody has now. */
create or replace function follow_super_fund() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update super_accruals set super_fund_id = new.super_fund_id where employee_id = new.id and status = 'pending';
  return null;
end $$;
create or replace trigger follow_super_fund after update of super_fund_id on employees for each row execute function follow_super_fund();
