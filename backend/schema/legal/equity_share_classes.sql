create table if not exists equity_share_classes (
  id uuid primary key default gen_random_uuid(),
  entity_id uuid not null,
  class_name text not null default '',
  class_type text not null default 'common',
  authorized_shares numeric not null default 0,
  issued_shares numeric not null default 0,
  shares_granted numeric not null default 0,
  price_per_share numeric,
  voting_rights boolean not null default true,
  votes_per_share numeric not null default 1,
  liquidation_preference numeric not null default 1,
  participation_cap numeric,
  dividend_rate numeric,
  anti_dilution_type text not null default 'none',
  conversion_ratio numeric not null default 1,
  board_seats int not null default 0,
  pro_rata_rights boolean not null default false,
  drag_along boolean not null default false,
  tag_along boolean not null default false,
  seniority_order int not null default 0,
  metadata jsonb not null default '{}'
);
call workspace_table('equity_share_classes', 'finance');
call reference('equity_share_classes', 'entity_id', 'equity_entities', 'restrict');
