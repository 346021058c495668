-- What a customer need not pay, and the invoices from which it was taken off.
create table if not exists credit_notes (
  id uuid primary key default gen_random_uuid(),
  credit_number text,
  status text not null default 'approved' check (status in ('approved', 'applied')),
  currency text,
  reason text,
  notes text,
  contact_id uuid,
  company_id uuid,
  invoice_id uuid,
  entity_id uuid,
  subtotal numeric(18,4) not null,
  tax_amount numeric(18,4) not null default 0,
  total numeric(18,4) not null check (total > 0),
  amount_applied numeric(18,4) not null default 0,
  remaining_credit numeric(18,4) not null default 0,
  items jsonb
);
alter table credit_notes add column if not exists entity_id uuid;
call workspace_table('credit_notes', 'finance');
call reference('credit_notes', 'contact_id', 'hub_contacts');
call reference('credit_notes', 'company_id', 'hub_companies');
call reference('credit_notes', 'invoice_id', 'invoices');
call reference('credit_notes', 'entity_id', 'equity_entities', 'restrict');
create unique index if not exists credit_notes_once on credit_notes (workspace_id, credit_number);
call allow_also('credit_notes', 'select', rows_of('sales', 'view'));
call set_rule('credit_notes', 'delete', 'amount_applied = 0 and ' || rows_of('finance', 'contribute'));

create table if not exists credit_applications (
  id uuid primary key default gen_random_uuid(),
  credit_note_id uuid not null,
  invoice_id uuid not null,
  amount numeric(18,4) not null check (amount > 0)
);
call part_table('credit_applications', 'credit_note_id', 'credit_notes');
call reference('credit_applications', 'invoice_id', 'invoices', 'cascade');
call read_only('credit_applications');

/* Numbers a new credit note, and keeps what is left of it. It stands in the currency of its invoice, and for its customer. */
create or replace function keep_credit_note() returns trigger language plpgsql security definer set search_path = public as $$
declare billed numeric;
begin
  if tg_op = 'INSERT' then
    if new.credit_number is null and not exists (select from credit_notes where id = new.id) then
      new.credit_number := next_document_number(new.workspace_id, 'CN');
    end if;
    if new.invoice_id is not null then
      select contact_id, company_id, entity_id, currency, total into new.contact_id, new.company_id, new.entity_id, new.currency, billed
      from invoices where id = new.invoice_id and workspace_id = new.workspace_id for update;
      if new.total > billed - (select coalesce(sum(total), 0) from credit_notes where invoice_id = new.invoice_id and id <> new.id) then
        raise exception 'That is more than the invoice comes to, less what was credited before' using errcode = '23514', hint = 'too_much';
      end if;
    end if;
  end if;
  new.amount_applied := (select coalesce(sum(amount), 0) from credit_applications where credit_note_id = new.id);
  new.remaining_credit := new.total - new.amount_applied;
  if new.remaining_credit < 0 then
    raise exception 'More than that was taken off already' using errcode = '23514', hint = 'applied';
  end if;
  new.status := case when new.remaining_credit <= 0.005 then 'applied' else 'approved' end;
  return new;
end $$;
create or replace trigger keep_credit_note before insert or update on credit_notes for each row execute function keep_credit_note();

/* Credit that is free again can be used for another invoice. */
create or replace function free_credit() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update credit_notes set id = id where id = old.credit_note_id;
  update invoices set id = id where id = old.invoice_id;
  return null;
end $$;
create or replace trigger free_credit after delete on credit_applications for each row execute function free_credit();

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
  if note.remaining_credit <= 0.005 then raise exception 'Nothing is left of this credit' using errcode = '23514', hint = 'no_credit'; end if;
  if coalesce(invoice.amount_due, 0) <= 0 then raise exception 'Nothing is owed for this invoice' using errcode = '23514', hint = 'nothing_due'; end if;
  applied := round(least(note.remaining_credit, invoice.amount_due, greatest(coalesce(p_amount, note.remaining_credit), 0)),
    coin_digits(note.currency));
  if applied <= 0 then return 0; end if;
  insert into credit_applications (id, workspace_id, credit_note_id, invoice_id, amount, created_by)
  values (coalesce(p_id, gen_random_uuid()), note.workspace_id, note.id, invoice.id, applied, auth.uid());
  update credit_notes set id = id where id = note.id;
  -- With nothing left to pay it is settled.
  update invoices set status = case when status <> 'draft' and amount_due <= applied then 'paid' else status end,
    paid_at = case when status <> 'draft' and amount_due <= applied then now() else paid_at end
  where id = invoice.id;
  return applied;
end $$;
