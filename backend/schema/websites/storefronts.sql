-- The shop of a website: what it sells, by its own prices, and who ordered.
create table if not exists storefronts (
  id uuid primary key default gen_random_uuid(),
  name text not null default '',
  currency text not null default 'USD' check (currency ~ '^[A-Z]{3}$')
);
call workspace_table('storefronts', 'website');
