create table if not exists currencies (
  id uuid primary key default gen_random_uuid(),
  code text not null,
  name text,
  symbol text,
  is_base_currency boolean default false,
  is_active boolean default true
);
call workspace_table('currencies', 'members', 'finance');
call unrecorded('currencies', 'a list of what exists');
create unique index if not exists currencies_once on currencies (workspace_id, code);
