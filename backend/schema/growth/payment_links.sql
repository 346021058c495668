-- Addresses at which anybody can pay a fixed amount by card. Functions write here: the service that takes the money comes first.
create table if not exists payment_links (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  amount numeric(18,4) not null,
  currency text not null,
  is_active boolean not null default true,
  url text not null,
  stripe_payment_link_id text not null
);
call workspace_table('payment_links', 'sales');
call read_only('payment_links');
call fills_page('payment_links', '/customers/payment-links');
