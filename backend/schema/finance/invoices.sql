create table if not exists invoices (
  id uuid primary key default gen_random_uuid(),
  invoice_number text,
  status text not null default 'draft',
  currency text,
  terms text,
  notes text,
  stripe_invoice_id text,
  contact_id uuid,
  company_id uuid,
  deal_id uuid,
  entity_id uuid,
  journal_entry_id uuid,
  subtotal numeric(18,4),
  discount_amount numeric(18,4),
  tax_amount numeric(18,4),
  total numeric(18,4),
  amount_paid numeric(18,4),
  amount_due numeric(18,4),
  tax_rate numeric,
  issue_date date,
  due_date date,
  paid_at timestamptz,
  items jsonb,
  metadata jsonb
);
alter table invoices add column if not exists title text, add column if not exists discount_rate numeric,
  add column if not exists credit_amount numeric(18,4) not null default 0, add column if not exists sent_at timestamptz,
  add column if not exists viewed_at timestamptz;
call workspace_table('invoices', 'finance');
call reference('invoices', 'contact_id', 'hub_contacts');
call reference('invoices', 'company_id', 'hub_companies');
call reference('invoices', 'deal_id', 'hub_deals');
call reference('invoices', 'entity_id', 'equity_entities', 'restrict');
call reference('invoices', 'journal_entry_id', 'journal_entries');
create unique index if not exists invoices_once on invoices (workspace_id, invoice_number);
-- In the order in which the list asks for them.
create index if not exists invoices_newest on invoices (workspace_id, issue_date desc nulls last, invoice_number desc);
call searchable('invoices', 'invoice', 'invoice_number', 'company_name(company_id)', found_by => '{company_id, contact_id}');
-- The books belong to finance. Who sells sees the invoices too, and writes those that nobody has sent yet.
call allow_also('invoices', 'select', rows_of('sales', 'view'));
call allow_also('invoices', 'insert', $$status = 'draft' and $$ || rows_of('sales', 'contribute'));
call allow_also('invoices', 'update', $$status = 'draft' and $$ || rows_of('sales', 'contribute'));
call allow_also('invoices', 'delete', $$status = 'draft' and $$ || rows_of('sales', 'contribute'));

/* Numbers a new invoice, and adds up its lines. One without lines keeps the amounts that it came with. What is paid or voided
   stays as the customer has it. */
create or replace function keep_invoice() returns trigger language plpgsql security definer set search_path = public as $$
declare
  sums record;
  is_reopened boolean := tg_op = 'UPDATE' and old.status = 'paid' and new.status = 'sent' and new.journal_entry_id is null
    and exists (select from journal_entries where id = old.journal_entry_id and is_reversed);
begin
  if tg_op = 'INSERT' and new.invoice_number is null and not exists (select from invoices where id = new.id) then
    new.invoice_number := next_document_number(new.workspace_id, internal.number_prefix(new.workspace_id, 'invoice'));
  end if;
  if tg_op = 'UPDATE' and not is_backend() and old.status in ('paid', 'voided', 'cancelled')
    and ((new.items, new.discount_rate, new.discount_amount, new.tax_rate, new.currency, new.issue_date, new.due_date, new.title, new.terms,
      new.notes, new.invoice_number, case when new.status = 'voided' or is_reopened then old.status else new.status end)
    is distinct from (old.items, old.discount_rate, old.discount_amount, old.tax_rate, old.currency, old.issue_date, old.due_date,
      old.title, old.terms, old.notes, old.invoice_number, old.status)
    or jsonb_typeof(new.items) is distinct from 'array' and new.total is distinct from old.total) then
    raise exception 'This invoice is closed. Duplicate it to begin another' using hint = 'closed';
  end if;
  -- Money that came is noted by those who keep the books.
  if (coalesce(new.amount_paid, 0), new.paid_at, new.journal_entry_id) is distinct from (case tg_op when 'UPDATE'
    then (coalesce(old.amount_paid, 0), old.paid_at, old.journal_entry_id) else (0::numeric, null::timestamptz, null::uuid) end) then
    perform internal.require_bookkeeper(new.workspace_id);
  end if;
  new.credit_amount := (select coalesce(sum(amount), 0) from credit_applications where invoice_id = new.id);
  if jsonb_typeof(new.items) = 'array' and internal.has_other_sums(to_jsonb(new), to_jsonb(old)) then
    select * into sums from add_up(new.items, coalesce(new.discount_rate, new.discount_amount), new.discount_rate is not null,
      new.tax_rate, new.currency);
    new.items := sums.lines;
    new.subtotal := sums.subtotal;
    new.discount_amount := sums.discount_amount;
    new.tax_amount := sums.tax_amount;
    new.total := sums.total;
  end if;
  if new.status in ('paid', 'voided', 'cancelled') then new.amount_due := 0;
  elsif jsonb_typeof(new.items) = 'array' or new.credit_amount > 0 then
    new.amount_due := new.total - coalesce(new.amount_paid, 0) - new.credit_amount;
    if tg_op = 'UPDATE' and coalesce(new.amount_paid, 0) + new.credit_amount > 0
      and (new.currency is distinct from old.currency or (new.total < old.total and new.amount_due < 0)) then
      raise exception 'Part of this invoice is paid or credited already. It keeps its currency, and can''t come to less than that';
    end if;
  end if;
  return new;
end $$;
create or replace trigger take_primary_company before insert on invoices
  for each row when (new.entity_id is null) execute function take_primary_company();
create or replace trigger keep_invoice before insert or update on invoices for each row execute function keep_invoice();

/* What an invoice counts as on a day. One that is not paid in time is overdue, whether or not somebody has marked it. */
create or replace function invoice_state(status text, due date, today date) returns text language sql immutable as $$
  select case
    when status in ('draft', 'paid') then status
    when status in ('voided', 'cancelled') then 'cancelled'
    when status = 'overdue' or due < today then 'overdue'
    else 'sent' end
$$;

/* Whether money came for an invoice that no entry of the books tells of. */
create or replace function awaits_posting(i invoices) returns boolean language sql immutable as $$
  select i.status = 'paid' and i.journal_entry_id is null and coalesce(i.amount_paid, 0) <> 0
$$;

/* The invoices that meet all conditions. A search looks at the number and at the customer. */
create or replace function filter_invoices(
  p_workspace_id uuid, p_today date, p_search text default '', p_criteria jsonb default '{}'
) returns setof invoices language sql stable as $$
  select i.* from invoices i
  where i.workspace_id = p_workspace_id
    and (btrim(p_search) = ''
      or i.invoice_number ilike '%' || literal_pattern(btrim(p_search)) || '%'
      or i.company_id in (
        select id from hub_companies
        where workspace_id = p_workspace_id and name ilike '%' || literal_pattern(btrim(p_search)) || '%')
      or i.contact_id in (
        select id from hub_contacts
        where workspace_id = p_workspace_id and full_name ilike '%' || literal_pattern(btrim(p_search)) || '%'))
    and (p_criteria -> 'state' is null or invoice_state(i.status, i.due_date, p_today) = any (texts_of(p_criteria -> 'state')))
    and (p_criteria -> 'entity_id' is null or i.entity_id = any (texts_of(p_criteria -> 'entity_id')::uuid[]))
    and (p_criteria -> 'ledger' is null or awaits_posting(i))
    and (p_criteria -> 'currency' is null or i.currency = any (texts_of(p_criteria -> 'currency')))
    and (p_criteria -> 'created_by' is null or i.created_by::text = any (texts_of(p_criteria -> 'created_by')))
    and (p_criteria -> 'issued' is null or i.issue_date <@ (p_criteria -> 'issued' ->> 0)::daterange)
    and (p_criteria -> 'due' is null or i.due_date <@ (p_criteria -> 'due' ->> 0)::daterange)
$$;

/* What the invoices of each state come to, and what was paid in each of the last six months; each currency by itself. */
drop function if exists get_invoice_sums(uuid, date);
create or replace function get_invoice_sums(p_workspace_id uuid, p_today date, p_entity_id uuid default null)
returns table (state text, month date, currency text, invoice_count bigint, amount numeric, days_to_pay numeric)
language sql stable as $$
  select invoice_state(i.status, i.due_date, p_today), null::date, coalesce(i.currency, 'USD'), count(*),
    coalesce(sum(i.amount_due), 0), null::numeric
  from invoices i where i.workspace_id = p_workspace_id and (p_entity_id is null or i.entity_id = p_entity_id)
  group by 1, 3
  union all
  select 'paid', date_trunc('month', i.paid_at)::date, coalesce(i.currency, 'USD'), count(*), coalesce(sum(i.total - i.credit_amount), 0),
    sum(i.paid_at::date - i.issue_date)
  from invoices i
  where i.workspace_id = p_workspace_id and i.status = 'paid' and (p_entity_id is null or i.entity_id = p_entity_id)
    and i.paid_at >= date_trunc('month', p_today::timestamp) - interval '5 months'
  group by 2, 3
$$;

-- From before invoices had a company.
update invoices set entity_id = primary_company(workspace_id) where entity_id is null;

call linked('invoices', 'invoice', condition => $$status <> 'draft'$$, copied_by => 'readers');
call recorded('invoices', 'invoice', 'invoice_number', facts => '{total,currency}', in_words => '{status}', without => $${items,subtotal,tax_amount,
  discount_amount,amount_due,amount_paid,credit_amount,paid_at,sent_at,viewed_at,journal_entry_id,stripe_invoice_id,use_count,has_password,metadata}$$);

create or replace function internal.require_seller(workspace uuid) returns void language plpgsql stable set search_path = public as $$
begin
  if not is_backend() and (workspace is null
    or workspace not in (select my_workspaces('finance', 'contribute') union select my_workspaces('sales', 'contribute'))) then
    raise exception 'You may not write invoices in this workspace' using errcode = '42501';
  end if;
end $$;

/* Takes a draft for sent, without a mail. */
create or replace function approve_invoice(p_invoice_id uuid) returns void
language plpgsql security definer set search_path = public as $$
begin
  perform internal.require_seller((select workspace_id from invoices where id = p_invoice_id));
  update invoices set status = 'sent', sent_at = now() where id = p_invoice_id and status = 'draft';
  if not found then raise exception 'This invoice is no draft any more' using hint = 'no_draft'; end if;
end $$;

/* Posts what came for an invoice, to the accounts of its lines and to tax, and marks it as paid: now, or when somebody says that the
   money came. One that is paid already gets the entry that it lacks. Repeated, it answers the same entry. */
drop function if exists post_invoice_to_gl(uuid);
create or replace function post_invoice_to_gl(p_invoice_id uuid, p_paid_at timestamptz default null) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  invoice invoices;
  entry journal_entries;
  digits int;
  received numeric;
  tax numeric;
  lines jsonb;
begin
  select * into invoice from invoices where id = p_invoice_id for update;
  perform internal.require_bookkeeper(invoice.workspace_id);
  if invoice.status in ('voided', 'cancelled') then
    raise exception 'This invoice is voided' using hint = 'voided';
  end if;
  if invoice.journal_entry_id is not null and invoice.status = 'paid' then return invoice.journal_entry_id; end if;
  invoice.paid_at := coalesce(invoice.paid_at, p_paid_at, now());
  -- Parts that came before are in no entry yet.
  received := coalesce(invoice.amount_paid, 0) + case when invoice.status = 'paid' then 0 else invoice.amount_due end;
  digits := coin_digits(invoice.currency);
  -- What was credited took its share of the tax along.
  tax := case when invoice.total = 0 then 0 else
    coalesce(invoice.tax_amount, 0) - round(coalesce(invoice.tax_amount, 0) * (invoice.total - received) / invoice.total, digits) end;
  -- What is left after discounts and credits belongs to the lines by their share. The last account takes what rounding leaves.
  with sales as (
    select coalesce(a.id, internal.account_for(invoice.workspace_id, 'sales')) as account, sum((l ->> 'amount')::numeric) as amount
    from jsonb_array_elements(case jsonb_typeof(invoice.items) when 'array' then invoice.items else '[]' end) l
    left join chart_of_accounts a on a.workspace_id = invoice.workspace_id and a.id::text = l ->> 'account_id'
    group by 1 having sum((l ->> 'amount')::numeric) <> 0
  ), ordered as (
    select account, round((received - tax) * sum(amount) over (order by account) / nullif(sum(amount) over (), 0), digits) as so_far from sales
  )
  select jsonb_agg(jsonb_build_object('account_id', account, 'credit_amount', so_far - former, 'currency', invoice.currency))
  into lines from (select account, so_far, lag(so_far, 1, 0::numeric) over (order by account) as former from ordered) shares;
  lines := jsonb_build_array(
    jsonb_build_object('account_id', internal.account_for(invoice.workspace_id, 'bank'), 'debit_amount', received, 'currency', invoice.currency))
    || coalesce(lines, jsonb_build_array(jsonb_build_object('account_id', internal.account_for(invoice.workspace_id, 'sales'),
      'credit_amount', received - tax, 'currency', invoice.currency)))
    || jsonb_build_array(jsonb_build_object('account_id', internal.account_for(invoice.workspace_id, 'tax_collected'),
      'credit_amount', tax, 'currency', invoice.currency));
  entry.workspace_id := invoice.workspace_id;
  entry.entity_id := invoice.entity_id;
  -- Where nobody marks it as paid, because a card did, it is the day of the company.
  entry.entry_date := case when auth.uid() is null
    then (invoice.paid_at at time zone internal.zone_of(invoice.workspace_id))::date
    else internal.day_of(invoice.paid_at, auth.uid()) end;
  entry.description := concat_ws(', ', invoice.invoice_number, company_name(invoice.company_id));
  entry.entry_type := 'invoice';
  entry.source_type := 'invoice';
  entry.source_id := invoice.id;
  entry.id := internal.write_journal_entry(entry, lines);
  update invoices set status = 'paid', amount_paid = received,
    paid_at = invoice.paid_at, journal_entry_id = entry.id
  where id = invoice.id;
  return entry.id;
end $$;

/* An invoice whose payment was taken back in the books is owed again. What came by card did come: it waits to be posted anew. */
create or replace function internal.reopen_invoice(payment journal_entries) returns void language sql set search_path = public as $$
  update invoices set journal_entry_id = null, status = 'sent', paid_at = null, amount_paid = 0, amount_due = total - credit_amount
  where id = payment.source_id and journal_entry_id = payment.id and status = 'paid' and not coalesce(metadata ? 'card_payments', false);
  update invoices set journal_entry_id = null where id = payment.source_id and journal_entry_id = payment.id and status = 'paid';
$$;

/* An invoice keeps its number and is owed no more. */
create or replace function void_invoice(p_invoice_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare invoice invoices;
begin
  select * into invoice from invoices where id = p_invoice_id for update;
  perform internal.require_bookkeeper(invoice.workspace_id);
  update invoices set status = 'voided' where id = invoice.id and status <> 'voided';
end $$;

create or replace function internal.reverse_invoice(invoice invoices) returns void language plpgsql set search_path = public as $$
declare posted journal_entries;
begin
  for posted in
    select * from journal_entries
    where workspace_id = invoice.workspace_id and source_type = 'invoice' and source_id = invoice.id and not is_reversed for update
  loop
    perform internal.reverse_entry(posted, greatest(my_today(), posted.entry_date));
  end loop;
end $$;

/* What was posted for a voided invoice is taken back, and its credits are free again. */
create or replace function end_voided_invoice() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.reverse_invoice(new);
  delete from credit_applications where invoice_id = new.id;
  return null;
end $$;
create or replace trigger end_voided_invoice after update on invoices
  for each row when (new.status = 'voided' and old.status <> 'voided') execute function end_voided_invoice();

/* The books don't go on speaking of an invoice that is gone. */
create or replace function reverse_deleted_invoice() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from workspaces where id = old.workspace_id) then perform internal.reverse_invoice(old); end if;
  return old;
end $$;
create or replace trigger reverse_deleted_invoice before delete on invoices for each row execute function reverse_deleted_invoice();

/* Books money that came by card, once for each invoice of the service that took it. As with "Mark as paid" the payment stands
   even if the books refuse it, for a month that is closed or an account that is missing. What is left below the `smallest`
   amount that the service can ask for is let go. Whether money for a closed invoice is too much is for a person to say. */
drop function if exists internal.take_card_payment(uuid, text, numeric);
create or replace function internal.take_card_payment(workspace uuid, service_invoice_id text, received numeric, smallest numeric)
returns void language plpgsql security definer set search_path = public as $$
declare
  invoice invoices;
  is_closed boolean;
  is_settled boolean;
begin
  select * into invoice from invoices where workspace_id = workspace and stripe_invoice_id = service_invoice_id for update;
  if invoice.id is null or invoice.metadata -> 'card_payments' ? service_invoice_id then return; end if;
  is_closed := invoice.status in ('paid', 'voided', 'cancelled');
  is_settled := not is_closed and invoice.amount_due - received < smallest;
  update invoices set status = case when is_closed then status when is_settled then 'paid' else 'partial' end,
    amount_paid = coalesce(amount_paid, 0) + case status when 'paid' then 0 else received end,
    paid_at = case when is_settled then now() else paid_at end,
    metadata = coalesce(metadata, '{}') || jsonb_build_object('card_payments',
      coalesce(metadata -> 'card_payments', '[]') || to_jsonb(service_invoice_id))
  where id = invoice.id;
  if is_closed then
    insert into notifications (workspace_id, user_id, type, priority, title, message, link, dedupe_key)
    select workspace, invoice.created_by, 'invoice', 'high',
      format('%s %s came by card for %s, which was closed already', trim_scale(received), invoice.currency, invoice.invoice_number),
      'If that is too much, pay it back at Stripe', '/customers/invoices/' || invoice.id, 'card_payment ' || service_invoice_id
    where invoice.created_by is not null on conflict do nothing;
  elsif is_settled then
    begin
      perform post_invoice_to_gl(invoice.id);
    exception when others then
      raise warning '% is paid, but not in the books: %', invoice.invoice_number, sqlerrm;
    end;
  end if;
end $$;
create index if not exists invoices_by_card on invoices (workspace_id, stripe_invoice_id) where stripe_invoice_id is not null;

/* What is paid in another way, voided or gone must not be paid by card as well, and no more than is still owed. */
create or replace function end_card_invoice() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('end-stripe-invoice', jsonb_build_object('workspace_id', old.workspace_id,
    'stripe_invoice_id', old.stripe_invoice_id), now(), old.stripe_invoice_id);
  return null;
end $$;
create or replace trigger end_card_invoice after update on invoices for each row
  when (old.stripe_invoice_id is not null and (new.status in ('paid', 'voided', 'cancelled') and old.status <> new.status
    or (new.amount_due, new.currency) is distinct from (old.amount_due, old.currency)))
  execute function end_card_invoice();
create or replace trigger end_deleted_card_invoice after delete on invoices for each row
  when (old.stripe_invoice_id is not null) execute function end_card_invoice();
revoke execute on function internal.take_card_payment from public, anon, authenticated;
grant execute on function internal.take_card_payment to service_role;
