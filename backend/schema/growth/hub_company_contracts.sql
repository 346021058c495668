-- What was agreed with a customer for a time, with the signed document. Which contract renews which follows from their days.
create table if not exists hub_company_contracts (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null,
  contract_name text not null,
  contract_start date,
  contract_end date,
  term_months int not null default 12 check (term_months between 0 and 1200),
  auto_renew boolean not null default false,
  renewal_probability numeric check (renewal_probability between 0 and 100),
  annual_value numeric(18,4),
  currency text,
  payment_terms text,
  invoicing_entity text,
  payment_status text not null default 'not_invoiced' check (payment_status in ('not_invoiced', 'invoiced', 'paid', 'overdue')),
  -- A summary, then what was bought and further terms, each below its heading.
  notes text,
  -- In the bucket `contracts`, below the id of the contract.
  contract_document_url text
);
call part_table('hub_company_contracts', 'company_id', 'hub_companies');
-- The folder of a contract's files has this name, so that whoever sees the contract reads them.
call second_name('contracts', 'hub_company_contracts');
call recorded('hub_company_contracts', 'contract', 'contract_name', facts => '{annual_value,currency}',
  without => '{contract_document_url,notes}', seen_with => '{company_id}');

/* Files go with their contracts. */
create or replace function remove_contract_files() returns trigger language plpgsql security definer set search_path = public as $$
declare names text[];
begin
  select array_agg(name) into names from storage.objects
  where bucket_id = 'contracts' and starts_with(name, old.workspace_id || '/contracts/' || old.id || '/');
  if names is not null then
    perform internal.run_later('remove-files', jsonb_build_object('bucket', 'contracts', 'names', names));
  end if;
  return null;
end $$;
create or replace trigger remove_contract_files after delete on hub_company_contracts
  for each row execute function remove_contract_files();
