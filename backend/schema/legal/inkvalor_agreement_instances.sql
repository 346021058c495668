-- One for each envelope with a linked record.
create table if not exists inkvalor_agreement_instances (
  id uuid primary key default gen_random_uuid(),
  status text,
  envelope_id uuid,
  tenant_id uuid,
  metadata jsonb
);
call workspace_table('inkvalor_agreement_instances', 'esignature');
call fills_app('inkvalor_agreement_instances', 'sign');
call no_reference('inkvalor_agreement_instances', 'tenant_id');
create or replace trigger stamp_tenant before insert or update on inkvalor_agreement_instances for each row execute function stamp_tenant();
call reference('inkvalor_agreement_instances', 'envelope_id', 'inkvalor_envelopes', 'cascade');
call channel('auto-invoice-agreement-instances', 'true', 'false');

-- Written by the database alone.
call read_only('inkvalor_agreement_instances');
create unique index if not exists inkvalor_agreement_instances_once on inkvalor_agreement_instances (envelope_id);

/* Follows the envelope of a deal or a proposal, with what is billed once all have signed. */
create or replace function internal.keep_agreement() returns trigger language plpgsql security definer set search_path = public as $$
declare
  facts jsonb;
begin
  if coalesce(new.metadata ->> 'deal_id', new.metadata ->> 'proposal_id') is null or new.is_bulk_send then
    delete from inkvalor_agreement_instances where envelope_id = new.id;
    return null;
  end if;
  select jsonb_build_object('total', p.total, 'invoice_items', p.items, 'currency', p.currency, 'contact_id', p.contact_id,
    'company_id', p.company_id, 'deal_id', p.deal_id) into facts
  from hub_proposals p where p.workspace_id = new.workspace_id and p.id::text = new.metadata ->> 'proposal_id';
  if facts is null then
    select jsonb_build_object('total', d.value, 'currency', d.currency, 'contact_id', d.contact_id, 'company_id', d.company_id) into facts
    from hub_deals d where d.workspace_id = new.workspace_id and d.id::text = new.metadata ->> 'deal_id';
  end if;
  insert into inkvalor_agreement_instances (workspace_id, envelope_id, status, metadata, created_by)
  values (new.workspace_id, new.id, new.status, jsonb_strip_nulls(coalesce(facts, '{}')) || jsonb_strip_nulls(new.metadata), new.created_by)
  on conflict (envelope_id) do update set status = excluded.status, metadata = excluded.metadata;
  return null;
end $$;
create or replace trigger keep_agreement after insert or update of status, metadata, is_bulk_send on inkvalor_envelopes
  for each row execute function internal.keep_agreement();

-- Envelopes from before there were such rows.
call once('inkvalor_agreement_instances: older envelopes', $$
  update inkvalor_envelopes e set metadata = metadata
  where (metadata ? 'deal_id' or metadata ? 'proposal_id') and is_bulk_send is not true
    and not exists (select from inkvalor_agreement_instances where envelope_id = e.id)
$$);
