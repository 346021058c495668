-- The papers that say who holds shares.
create table if not exists share_certificates (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  stakeholder_id uuid,
  share_class_id uuid,
  certificate_number text,
  holder_name text,
  holder_email text,
  shares numeric not null default 0,
  status text not null default 'pending_issuance' check (status in ('pending_payment', 'pending_issuance', 'issued', 'revoked', 'cancelled')),
  issued_at timestamptz
);
call managed_table('share_certificates', 'finance', 'finance');
call reference('share_certificates', 'entity_id', 'equity_entities', 'restrict');
call reference('share_certificates', 'stakeholder_id', 'equity_stakeholders', 'restrict');
call reference('share_certificates', 'share_class_id', 'equity_share_classes', 'restrict');
call allow_also('share_certificates', 'select', 'stakeholder_id in (select my_holdings())');
