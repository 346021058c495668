-- Business documents of all kinds.
create table if not exists hub_proposal_templates (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  html_content text,
  category text,
  template_type text,
  document_type text,
  template_set_id text,
  is_default boolean default false,
  is_system boolean default false,
  json_content jsonb
);
call workspace_table('hub_proposal_templates', 'sales');
