create table if not exists inkvalor_agreement_templates (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  status text default 'draft',
  tenant_id uuid,
  content jsonb
);
call workspace_table('inkvalor_agreement_templates', 'esignature');
call shows_files('inkvalor_agreement_templates', '{content}');
call no_reference('inkvalor_agreement_templates', 'tenant_id');
create or replace trigger stamp_tenant before insert or update on inkvalor_agreement_templates for each row execute function stamp_tenant();
