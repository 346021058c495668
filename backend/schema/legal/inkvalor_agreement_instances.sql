-- One for each envelope with a linked record.
create table if not exists inkvalor_agreement_instances (
  id uuid primary key default gen_random_uuid(),
  status text,
  envelope_id uuid,
  tenant_id uuid,
  metadata jsonb
);
call workspace_table('inkvalor_agreement_instances', 'esignature');
call no_reference('inkvalor_agreement_instances', 'tenant_id');
create or replace trigger stamp_tenant before insert or update on inkvalor_agreement_instances for each row execute function stamp_tenant();
call reference('inkvalor_agreement_instances', 'envelope_id', 'inkvalor_envelopes', 'cascade');
call channel('auto-invoice-agreement-instances', 'true', 'false');
