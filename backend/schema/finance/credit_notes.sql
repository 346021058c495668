-- What a customer need not pay, and the invoices from which it was taken off.
create table if not exists credit_notes (
  id uuid primary key default gen_random_uuid(),
  credit_number text,
  status text not null default 'approved',
  reason text,
  invoice_id uuid,
  subtotal numeric(18,4) not null default 0,
  tax_amount numeric(18,4) not null default 0,
  total numeric(18,4) not null default 0,
  amount_applied numeric(18,4) not null default 0,
  remaining_credit numeric(18,4) not null default 0
);
call paper_table('credit_notes', 'credit', '{approved,applied,voided}', 'A credit note cannot be changed. Delete it, and write a new one');
alter table credit_notes alter column subtotal set default 0, alter column total set default 0,
  drop constraint if exists credit_notes_status_check, drop constraint if exists credit_notes_state;
alter table credit_notes add constraint credit_notes_state check (status in ('approved', 'applied', 'voided'));
alter table credit_notes drop constraint if exists credit_notes_total_check;
alter table credit_notes add constraint credit_notes_total_check check (total > 0 or coalesce(items, '[]') = '[]');
comment on column credit_notes.tax_rate is 'Without one it is a mere sum, as those from before: its tax counts where it is used, as that of the invoice';
-- When its customer got it by mail, the last time.
alter table credit_notes add column if not exists sent_at timestamptz, add column if not exists language text;
-- When its goods were taken back into stock.
alter table credit_notes add column if not exists goods_back_at timestamptz;
-- Since when it is voided, with its invoice.
alter table credit_notes add column if not exists voided_on date;
create index if not exists credit_notes_voided on credit_notes (workspace_id, voided_on) where voided_on is not null;
call kept('credit_notes', '{sent_at,language,goods_back_at,voided_on}');
-- Whoever got one reads there, too, that it was voided.
call linked('credit_notes', 'credit_note', copied_by => 'readers');
call recorded('credit_notes', 'credit_note', 'credit_number', without => '{language,voided_on}');
call reference('credit_notes', 'invoice_id', 'invoices');
call allow_also('credit_notes', 'select', rows_of('sales', 'view'));
-- What its customer has stays.
call set_rule('credit_notes', 'delete', 'amount_applied = 0 and sent_at is null and ' || rows_of('finance', 'contribute'));
call once('credit_notes: day', $$
  update credit_notes set issue_date = (created_at at time zone internal.zone_of(workspace_id))::date where issue_date is null
$$);

create table if not exists credit_applications (
  id uuid primary key default gen_random_uuid(),
  credit_note_id uuid not null,
  invoice_id uuid not null,
  amount numeric(18,4) not null check (amount > 0)
);
call part_table('credit_applications', 'credit_note_id', 'credit_notes');
call unrecorded('credit_applications', 'the credit note tells them');
call reference('credit_applications', 'invoice_id', 'invoices', 'cascade');
call read_only('credit_applications');

-- What of a credit was paid back to its customer.
create table if not exists credit_refunds (
  id uuid primary key default gen_random_uuid(),
  credit_note_id uuid not null,
  amount numeric(18,4) not null check (amount > 0),
  paid_on date not null,
  journal_entry_id uuid
);
call part_table('credit_refunds', 'credit_note_id', 'credit_notes');
call unrecorded('credit_refunds', 'the credit note tells them');
call reference('credit_refunds', 'journal_entry_id', 'journal_entries');
call read_only('credit_refunds');

/* A credit is for the customer of its invoice, from the same company and in its currency. */
create or replace function begin_credit_note() returns trigger language plpgsql security definer set search_path = public as $$
declare state text;
begin
  new.issue_date := coalesce(new.issue_date, internal.today_in(new.workspace_id));
  if new.invoice_id is null then return new; end if;
  select status, contact_id, company_id, deal_id, entity_id, currency
  into state, new.contact_id, new.company_id, new.deal_id, new.entity_id, new.currency
  from invoices where id = new.invoice_id and workspace_id = new.workspace_id for update;
  if state in ('voided', 'cancelled') then
    raise exception 'This invoice is voided. There is nothing to pay' using errcode = '23514', hint = 'voided';
  end if;
  return new;
end $$;
-- Before its number and sums.
create or replace trigger begin_credit_note before insert on credit_notes for each row execute function begin_credit_note();

/* Keeps what is left of a credit. All credits of an invoice together come to no more than the invoice: the last one takes what rounding leaves. */
create or replace function keep_credit_note() returns trigger language plpgsql security definer set search_path = public as $$
declare
  invoice invoices;
  coin numeric := 10.0 ^ -coin_digits(new.currency);
  open numeric;
  open_net numeric;
begin
  if tg_op = 'INSERT' and new.invoice_id is not null then
    select * into invoice from invoices where id = new.invoice_id;
    select invoice.total - coalesce(sum(total), 0),
      invoice.subtotal - coalesce(invoice.discount_amount, 0) - coalesce(sum(subtotal - coalesce(discount_amount, 0)), 0)
    into open, open_net from credit_notes where invoice_id = new.invoice_id and id <> new.id;
    if new.tax_rate is not null and open > 0 and abs(new.total - open) <= 10 * coin
      and abs(new.subtotal - coalesce(new.discount_amount, 0) - open_net) <= coin then
      new.tax_amount := new.tax_amount + open - new.total;
      new.total := open;
    end if;
    if new.total > open then
      raise exception 'That is more than the invoice comes to, less what was credited before' using errcode = '23514', hint = 'too_much';
    end if;
  end if;
  new.amount_applied := (select coalesce(sum(amount), 0) from credit_applications where credit_note_id = new.id)
    + (select coalesce(sum(amount), 0) from credit_refunds where credit_note_id = new.id);
  new.remaining_credit := case when new.status = 'voided' then 0 else new.total - new.amount_applied end;
  if new.remaining_credit < 0 and new.total > 0 then
    raise exception 'More than that has been used already' using errcode = '23514', hint = 'applied';
  end if;
  if new.status <> 'voided' then new.status := case when round(new.remaining_credit, coin_digits(new.currency)) <= 0 then 'applied' else 'approved' end; end if;
  return new;
end $$;
create or replace trigger keep_credit_note before insert or update on credit_notes for each row execute function keep_credit_note();
call once('credit_notes: voided invoices', $$
  update credit_notes set status = 'voided' where invoice_id in (select id from invoices where status in ('voided', 'cancelled'))
$$);

/* Credit that is free again can be used for another invoice. */
create or replace function free_credit() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update credit_notes set id = id where id = old.credit_note_id;
  if tg_table_name = 'credit_applications' then update invoices set id = id where id = old.invoice_id; end if;
  return null;
end $$;
create or replace trigger free_credit after delete on credit_applications for each row execute function free_credit();
create or replace trigger free_credit after delete on credit_refunds for each row execute function free_credit();

/* Takes a credit off what is still owed for an invoice from the same company to the same customer: as much as there is, or the amount that is asked
   for. Answers how much it was. Repeated with the same id it changes nothing. */
create or replace function apply_credit(p_credit_note_id uuid, p_invoice_id uuid, p_amount numeric default null, p_id uuid default null)
returns numeric language plpgsql security definer set search_path = public as $$
declare
  note credit_notes;
  invoice invoices;
  applied numeric;
begin
  select * into note from credit_notes where id = p_credit_note_id for update;
  perform internal.require_bookkeeper(note.workspace_id);
  select amount into applied from credit_applications where id = p_id and credit_note_id = note.id;
  if applied is not null then return applied; end if;
  select * into invoice from invoices where id = p_invoice_id and workspace_id = note.workspace_id for update;
  if invoice.id is null or invoice.currency is distinct from note.currency or invoice.entity_id is distinct from note.entity_id
    or coalesce(invoice.company_id, invoice.contact_id) is distinct from coalesce(note.company_id, note.contact_id) then
    raise exception 'This credit is for another company, customer or currency' using errcode = '23514', hint = 'other_customer';
  end if;
  if round(note.remaining_credit, coin_digits(note.currency)) <= 0 then
    raise exception 'Nothing is left of this credit' using errcode = '23514', hint = 'no_credit';
  end if;
  if coalesce(invoice.amount_due, 0) <= 0 then raise exception 'Nothing is owed for this invoice' using errcode = '23514', hint = 'nothing_due'; end if;
  applied := round(least(note.remaining_credit, invoice.amount_due, greatest(coalesce(p_amount, note.remaining_credit), 0)),
    coin_digits(note.currency));
  if applied <= 0 then return 0; end if;
  p_id := coalesce(p_id, gen_random_uuid());
  insert into credit_applications (id, workspace_id, credit_note_id, invoice_id, amount, created_by)
  values (p_id, note.workspace_id, note.id, invoice.id, applied, auth.uid());
  update credit_notes set id = id where id = note.id;
  -- With nothing left to pay it is settled.
  update invoices set status = case when status <> 'draft' and amount_due <= applied then 'paid' else status end,
    paid_at = case when status <> 'draft' and amount_due <= applied then now() else paid_at end
  where id = invoice.id;
  if invoice.amount_due <= applied then perform internal.even_out_invoice(invoice, p_id); end if;
  return applied;
end $$;

/* What of a credit belongs to which account, of the part that one use of it took. */
create or replace function internal.credit_shares(note credit_notes, use uuid) returns jsonb language sql set search_path = public as $$
  with uses as (
    select id, amount, created_at from credit_applications where credit_note_id = note.id
    union all select id, amount, created_at from credit_refunds where credit_note_id = note.id
  ), counted as (
    select id, amount, sum(amount) over (order by created_at, id) as so_far from uses
  )
  select internal.less_shares(internal.split_shares(shares, so_far, coin_digits(note.currency)),
    internal.split_shares(shares, so_far - amount, coin_digits(note.currency)))
  from counted, internal.paper_shares(note.workspace_id, note.items, note.total - note.tax_amount, note.tax_amount, coin_digits(note.currency)) shares
  where id = use
$$;

/* Pays a credit back to its customer, in whole or in part, and posts it by its lines. Those of a mere sum are those of its invoice. */
create or replace function internal.pay_back_credit(note credit_notes, amount numeric, day date, refund_id uuid, bank uuid) returns uuid
language plpgsql set search_path = public as $$
declare
  entry journal_entries;
  invoice invoices;
  shares jsonb;
begin
  insert into credit_refunds (id, workspace_id, credit_note_id, amount, paid_on, created_by)
  values (refund_id, note.workspace_id, note.id, amount, day, auth.uid());
  shares := internal.credit_shares(note, refund_id);
  if note.tax_rate is null and note.invoice_id is not null then
    select * into invoice from invoices where id = note.invoice_id;
    shares := internal.split_shares(internal.paper_shares(invoice.workspace_id, invoice.items, invoice.total - coalesce(invoice.tax_amount, 0),
      coalesce(invoice.tax_amount, 0), coin_digits(invoice.currency)), amount, coin_digits(invoice.currency));
  end if;
  entry.workspace_id := note.workspace_id;
  entry.entity_id := note.entity_id;
  entry.entry_date := day;
  entry.description := concat_ws(', ', note.credit_number, company_name(note.company_id));
  entry.entry_type := 'credit';
  entry.source_type := 'credit';
  entry.source_id := note.id;
  entry.source_part := refund_id;
  entry.id := internal.write_journal_entry(entry, internal.lines_of_shares(note.workspace_id, shares, note.currency, -1)
    || jsonb_build_array(jsonb_build_object('account_id', bank, 'credit_amount', amount, 'currency', note.currency)));
  update credit_refunds set journal_entry_id = entry.id where id = refund_id;
  update credit_notes set id = id where id = note.id;
  return entry.id;
end $$;

/* Notes what was paid back to the customer of a credit, all that is left or a part, from the usual account. Repeated with the same id it changes
   nothing. */
create or replace function refund_credit(p_credit_note_id uuid, p_amount numeric, p_id uuid, p_paid_on date default null) returns void
language plpgsql security definer set search_path = public as $$
declare note credit_notes;
begin
  select * into note from credit_notes where id = p_credit_note_id for update;
  perform internal.require_bookkeeper(note.workspace_id);
  if exists (select from credit_refunds where id = p_id and credit_note_id = note.id) then return; end if;
  p_amount := round(p_amount, coin_digits(note.currency));
  if note.status <> 'approved' or p_amount > note.remaining_credit then
    raise exception 'Less than that is left of this credit' using errcode = '23514', hint = 'no_credit';
  end if;
  perform internal.pay_back_credit(note, p_amount, coalesce(p_paid_on, my_today()), p_id,
    internal.account_for(note.workspace_id, 'bank', note.entity_id, note.currency));
end $$;

-- Those for an invoice are told with it.
call touches('credit_notes', $$'credit_note'$$, actor => 'created_by', direction => $$'outbound'$$, title => 'credit_number',
  description => $$concat_ws(', ', round(total, coin_digits(currency)) || ' ' || currency, nullif(reason, ''))$$,
  link => $$'/ops/finance/credit-notes'$$,
  condition => 'invoice_id is null', is_talk => 'false');
call when_forgotten('credit_notes', 'kept');
