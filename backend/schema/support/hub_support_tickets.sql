-- Feedback, error reports and support requests about the product are tickets too, with the channel "application".
create table if not exists hub_support_tickets (
  id uuid primary key default gen_random_uuid(),
  ticket_number text,
  subject text not null,
  description text,
  status text not null default 'open',
  priority text default 'medium',
  category text,
  channel text,
  source text,
  customer_email text,
  customer_name text,
  contact_id uuid,
  company_id uuid,
  assigned_to uuid,
  support_pipeline_id uuid,
  support_pipeline_stage_id uuid,
  ticket_group_id uuid,
  first_response_at timestamptz,
  resolved_at timestamptz,
  tags text[],
  custom_fields jsonb,
  attachments jsonb
);
call workspace_table('hub_support_tickets', 'support');
call no_reference('hub_support_tickets', 'support_pipeline_id', 'support_pipeline_stage_id', 'ticket_group_id');
-- A request about the product stands in the workspace of those who answer it; whoever made it follows it all the same.
call allow_also('hub_support_tickets', 'select', 'created_by = (select auth.uid())');
call allow_also('hub_support_tickets', 'insert', is_mine('created_by'));
call reference('hub_support_tickets', 'contact_id', 'hub_contacts');
call reference('hub_support_tickets', 'company_id', 'hub_companies');
create unique index if not exists hub_support_tickets_once on hub_support_tickets (workspace_id, ticket_number);
call searchable('hub_support_tickets', 'ticket', 'subject', 'ticket_number', found_by => '{company_id, contact_id}');
call second_name('support_tickets', 'hub_support_tickets');

create index if not exists hub_support_tickets_files on hub_support_tickets using gin (attachments jsonb_path_ops);

/* Whether the caller sees a ticket to which this person has attached the file. */
create or replace function is_in_seen_ticket(storage_key text, owner text) returns boolean language sql stable as $$
  select exists (
    select from hub_support_tickets
    where attachments @> jsonb_build_array(jsonb_build_object('storage_key', storage_key)) and created_by::text = owner
  )
$$;
