create table if not exists equity_transactions (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  transaction_type text not null,
  transaction_date date not null,
  from_stakeholder_id uuid,
  to_stakeholder_id uuid,
  share_class_id uuid,
  shares numeric not null,
  price_per_share numeric,
  total_consideration numeric(18,4),
  grant_id uuid,
  financing_round_id uuid,
  document_envelope_id uuid,
  certificate_number text,
  board_approval_date date,
  notes text,
  metadata jsonb not null default '{}'
);
call workspace_table('equity_transactions', 'finance');
call reference('equity_transactions', 'entity_id', 'equity_entities', 'restrict');
call reference('equity_transactions', 'from_stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_transactions', 'to_stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('equity_transactions', 'share_class_id', 'equity_share_classes', 'restrict');
call reference('equity_transactions', 'document_envelope_id', 'inkvalor_envelopes');
call no_reference('equity_transactions', 'grant_id', 'financing_round_id');
