-- Money that investors gave for shares of a later round. The line of the ledger with which it became some is `transaction_id`.
create table if not exists equity_convertibles (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  instrument_type text not null default 'safe',
  instrument_name text,
  stakeholder_id uuid not null,
  principal_amount numeric(18,4) not null,
  issue_date date not null,
  maturity_date date,
  interest_rate numeric not null default 0,
  valuation_cap numeric(18,4),
  discount_rate numeric not null default 0,
  pro_rata_rights boolean not null default false,
  mfn_clause boolean not null default false,
  status text not null default 'outstanding',
  converted_shares numeric,
  converted_class_id uuid,
  conversion_date date,
  conversion_price numeric,
  document_url text,
  notes text,
  metadata jsonb not null default '{}'
);
alter table equity_convertibles add column if not exists transaction_id uuid;
call managed_table('equity_convertibles', 'finance', 'finance');
call reference('equity_convertibles', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_convertibles', 'stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_convertibles', 'converted_class_id', 'equity_share_classes', 'restrict');
call reference('equity_convertibles', 'transaction_id', 'equity_transactions');
call kept('equity_convertibles', '{transaction_id,converted_shares,converted_class_id,conversion_date,conversion_price}', also_new => true);
call recorded('equity_convertibles', 'convertible', 'instrument_name',
  without => '{transaction_id,converted_shares,converted_class_id,conversion_date,conversion_price}', log => 'equity');

/* The ledger alone says what became shares, and takes that back. */
create or replace function keep_convertible_state() returns trigger language plpgsql as $$
begin
  if tg_op = 'UPDATE' and old.transaction_id is not null then
    raise exception 'This became shares. Take their line in the ledger back first' using errcode = '23514';
  end if;
  if new.status not in ('outstanding', 'repaid', 'cancelled') then raise exception 'Choose the shares that it became' using errcode = '23514'; end if;
  return new;
end $$;
create or replace trigger keep_convertible_state before insert or update of status on equity_convertibles
  for each row when (is_from_page()) execute function keep_convertible_state();
