-- A document sent for signature.
create table if not exists inkvalor_envelopes (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  reference_number text,
  content_format text,
  signing_order text,
  import_mode text,
  status text not null default 'draft',
  scheduled_timezone text,
  final_document_url text,
  certificate_url text,
  email_subject text,
  email_message text,
  signer_instructions text,
  pdf_url text,
  content_html text,
  template_id uuid,
  tenant_id uuid,
  is_bulk_send boolean default false,
  sent_at timestamptz,
  expires_at timestamptz,
  completed_at timestamptz,
  scheduled_send_at timestamptz,
  bulk_recipients jsonb,
  pdf_pages jsonb,
  fields jsonb,
  styling jsonb,
  metadata jsonb
);
call workspace_table('inkvalor_envelopes', 'esignature');
call no_reference('inkvalor_envelopes', 'tenant_id');
create or replace trigger stamp_tenant before insert or update on inkvalor_envelopes for each row execute function stamp_tenant();
call reference('inkvalor_envelopes', 'template_id', 'inkvalor_agreement_templates');
call searchable('inkvalor_envelopes', 'envelope');

create table if not exists inkvalor_envelope_signers (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  email text,
  phone text,
  recipient_type text,
  status text not null default 'pending',
  access_token text,
  envelope_id uuid not null,
  order_index int,
  require_sms_verification boolean default false,
  signed_at timestamptz
);
call part_table('inkvalor_envelope_signers', 'envelope_id', 'inkvalor_envelopes');
