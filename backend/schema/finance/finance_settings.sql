-- How a workspace keeps its books: one row.
create table if not exists finance_settings (
  id uuid primary key default gen_random_uuid(),
  journal_prefix text not null default 'JE',
  chart_region text
);
call workspace_table('finance_settings', 'finance');
create unique index if not exists finance_settings_once on finance_settings (workspace_id);
