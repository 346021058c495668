-- Texts from which the papers of a company's shares are written. Gaps such as {{employee_name}} are filled then.
create table if not exists equity_document_templates (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  name text not null,
  description text,
  document_type text not null,
  jurisdiction text,
  html_content text not null default '',
  placeholders jsonb not null default '[]'
);
call managed_table('equity_document_templates', 'finance', 'finance');
call recorded('equity_document_templates', 'equity_template', log => 'equity');
call reference('equity_document_templates', 'entity_id', 'equity_entities', 'cascade');
call shows_files('equity_document_templates', '{html_content}');
