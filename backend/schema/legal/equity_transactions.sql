-- The ledger of shares. Lines are only added: what was wrong is put right by a line that names it in `corrects_id`.
create table if not exists equity_transactions (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  transaction_type text not null,
  transaction_date date not null,
  from_stakeholder_id uuid,
  to_stakeholder_id uuid,
  share_class_id uuid,
  shares numeric not null,
  price_per_share numeric,
  total_consideration numeric(18,4),
  grant_id uuid,
  financing_round_id uuid,
  document_envelope_id uuid,
  certificate_number text,
  board_approval_date date,
  notes text,
  metadata jsonb not null default '{}'
);
alter table equity_transactions add column if not exists corrects_id uuid,
  add column if not exists is_corrected boolean not null default false;
call managed_table('equity_transactions', 'finance', 'finance');
call read_only('equity_transactions');
call reference('equity_transactions', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_transactions', 'from_stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_transactions', 'to_stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_transactions', 'share_class_id', 'equity_share_classes', 'restrict');
call reference('equity_transactions', 'grant_id', 'equity_grants', 'restrict');
call reference('equity_transactions', 'financing_round_id', 'equity_financing_rounds', 'restrict');
call reference('equity_transactions', 'corrects_id', 'equity_transactions', 'restrict');
call reference('equity_transactions', 'document_envelope_id', 'inkvalor_envelopes');
create unique index if not exists equity_transactions_corrected on equity_transactions (corrects_id);
create index if not exists equity_transactions_by_day on equity_transactions (entity_id, transaction_date desc, id);
call tells('equity_transactions', 'equity_transaction', 'created', '{transaction_type,shares}', 'new.grant_id is null', log => 'equity');

create or replace function internal.require_register(workspace uuid) returns void language plpgsql stable as $$
begin
  if not is_backend() and not exists (select from my_workspaces('finance', 'manage') mine where mine = workspace) then
    raise exception 'Only people who manage the finances change who owns the company' using errcode = '42501';
  end if;
end $$;

/* The cap table and the totals follow each line that moves shares. Of a grant only what is exercised does: options are no shares yet. */
create or replace function follow_ledger() returns trigger language plpgsql security definer set search_path = public as $$
begin
  -- One after the other in each class.
  perform from equity_share_classes where id = new.share_class_id for update;
  -- Holders before their lines, as where somebody is renamed, and always in the same order.
  perform from equity_stakeholders where id in (new.from_stakeholder_id, new.to_stakeholder_id) order by id for no key update;
  update equity_stakeholders set shares_owned = shares_owned + case id when new.to_stakeholder_id then new.shares else -new.shares end
  where id in (new.from_stakeholder_id, new.to_stakeholder_id) and new.from_stakeholder_id is distinct from new.to_stakeholder_id;
  if new.to_stakeholder_id is not null then
    insert into cap_table_entries (workspace_id, entity_id, stakeholder_id, share_class_id, shareholder_name, shareholder_type, share_class, shares_owned)
    select new.workspace_id, new.entity_id, s.id, c.id, s.name,
      case when s.stakeholder_type in ('company', 'trust') then 'institution' else s.stakeholder_type end, c.class_name, new.shares
    from equity_stakeholders s, equity_share_classes c where s.id = new.to_stakeholder_id and c.id = new.share_class_id
    on conflict (stakeholder_id, share_class_id) do update
      set shares_owned = cap_table_entries.shares_owned + excluded.shares_owned, is_active = true;
  end if;
  if new.from_stakeholder_id is not null then
    update cap_table_entries set shares_owned = shares_owned - new.shares, is_active = shares_owned > new.shares
    where stakeholder_id = new.from_stakeholder_id and share_class_id = new.share_class_id and shares_owned >= new.shares;
    if not found then
      raise exception 'This holder has only % of these shares', coalesce((select trim_scale(shares_owned) from cap_table_entries
        where stakeholder_id = new.from_stakeholder_id and share_class_id = new.share_class_id), 0) using errcode = '23514', hint = 'insufficient_shares';
    end if;
  end if;
  update equity_share_classes set issued_shares = issued_shares + case when new.to_stakeholder_id is null then 0 else new.shares end
    - case when new.from_stakeholder_id is null then 0 else new.shares end
  where id = new.share_class_id and (new.to_stakeholder_id is null or new.from_stakeholder_id is null);
  return null;
end $$;
create or replace trigger follow_ledger after insert on equity_transactions for each row
  when (new.grant_id is null or new.transaction_type in ('exercise', 'correction')) execute function follow_ledger();

/* Records shares that are issued, transferred, bought back or cancelled. Sent again it is the same line. With `sale_id` it carries out a sale, once. */
create or replace function record_equity_transaction(p_transaction jsonb) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  given equity_transactions := jsonb_populate_record(null::equity_transactions, p_transaction);
  sale uuid := (p_transaction ->> 'sale_id')::uuid;
  class equity_share_classes;
begin
  select * into class from equity_share_classes where id = given.share_class_id for update;
  if class.id is null then raise exception 'Choose a share class' using errcode = '23514'; end if;
  perform internal.require_register(class.workspace_id);
  if exists (select from equity_transactions where id = given.id and workspace_id = class.workspace_id) then return given.id; end if;
  if coalesce(given.shares, 0) <= 0 or given.shares = 'infinity' or given.shares = 'nan' then
    raise exception 'Enter the number of shares' using errcode = '23514', hint = 'invalid_shares';
  end if;
  if given.transaction_type is null or given.transaction_type not in ('issuance', 'transfer', 'repurchase', 'cancellation') then
    raise exception 'This kind of transaction is not recorded by hand' using errcode = '23514';
  end if;
  if given.transaction_type = 'issuance' then given.from_stakeholder_id := null; end if;
  if given.transaction_type in ('repurchase', 'cancellation') then given.to_stakeholder_id := null; end if;
  if given.transaction_type in ('issuance', 'transfer') and given.to_stakeholder_id is null
    or given.transaction_type <> 'issuance' and given.from_stakeholder_id is null then
    raise exception 'Choose whose shares they are' using errcode = '23514';
  end if;
  if given.from_stakeholder_id = given.to_stakeholder_id then
    raise exception 'Shares go from one holder to another' using errcode = '23514';
  end if;
  if exists (select from equity_stakeholders where id in (given.from_stakeholder_id, given.to_stakeholder_id) and entity_id <> class.entity_id) then
    raise exception 'Holder and share class belong to different companies' using errcode = '23514';
  end if;
  insert into equity_transactions (id, workspace_id, created_by, entity_id, transaction_type, transaction_date, from_stakeholder_id, to_stakeholder_id,
    share_class_id, shares, price_per_share, total_consideration, financing_round_id, certificate_number, board_approval_date, notes)
  values (coalesce(given.id, gen_random_uuid()), class.workspace_id, given.created_by, class.entity_id, given.transaction_type,
    coalesce(given.transaction_date, internal.equity_today()), given.from_stakeholder_id, given.to_stakeholder_id, class.id, given.shares,
    nullif(given.price_per_share, 0), given.shares * coalesce(given.price_per_share, 0), given.financing_round_id,
    nullif(btrim(given.certificate_number), ''), given.board_approval_date, nullif(btrim(given.notes), ''))
  returning id into given.id;
  if sale is not null then
    update equity_share_sales set transaction_id = given.id where id = sale and entity_id = class.entity_id and transaction_id is null;
    if not found then raise exception 'These shares were transferred already' using errcode = '23514'; end if;
  end if;
  return given.id;
end $$;

/* Records the lines of a list, one after the other. A refused one takes all back, and `hint` names its row. */
create or replace function record_equity_transactions(p_transactions jsonb) returns void language plpgsql as $$
declare line jsonb;
begin
  for line in select value from jsonb_array_elements(p_transactions) loop
    begin
      perform record_equity_transaction(line);
    exception when check_violation then
      raise exception using message = sqlerrm, errcode = '23514', hint = 'row ' || (line ->> 'row');
    end;
  end loop;
end $$;

/* Takes a line back by another one, once. */
create or replace function correct_equity_transaction(p_id uuid, p_notes text default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  wrong equity_transactions;
  held equity_grants;
  made uuid;
begin
  select * into wrong from equity_transactions where id = p_id for update;
  perform internal.require_register(wrong.workspace_id);
  select id into made from equity_transactions where corrects_id = p_id;
  if made is not null then return made; end if;
  if wrong.transaction_type = 'correction' or wrong.grant_id is not null and wrong.transaction_type <> 'exercise' then
    raise exception 'This line is not taken back here' using errcode = '23514';
  end if;
  if wrong.grant_id is not null then
    update equity_grants set shares_exercised = shares_exercised - wrong.shares,
      status = case when status = 'exercised' then 'fully_vested' else status end where id = wrong.grant_id returning * into held;
    perform internal.tell_grant(held, 'corrected', trim_scale(wrong.shares)::text);
  end if;
  insert into equity_transactions (workspace_id, entity_id, transaction_type, transaction_date, from_stakeholder_id, to_stakeholder_id, share_class_id,
    shares, price_per_share, total_consideration, grant_id, financing_round_id, corrects_id, notes)
  values (wrong.workspace_id, wrong.entity_id, 'correction', internal.equity_today(), wrong.to_stakeholder_id, wrong.from_stakeholder_id,
    wrong.share_class_id, wrong.shares, wrong.price_per_share, -wrong.total_consideration, wrong.grant_id, wrong.financing_round_id, wrong.id,
    nullif(btrim(p_notes), ''))
  returning id into made;
  update equity_transactions set is_corrected = true where id = wrong.id;
  update equity_share_sales set transaction_id = null where transaction_id = wrong.id;
  return made;
end $$;
