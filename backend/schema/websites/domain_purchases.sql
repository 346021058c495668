-- Domains that workspaces have bought for their sites. A renewal is a purchase of its own, which names the first one. Only functions
-- write here: what is paid and what the registrar says decides.
create table if not exists domain_purchases (
  id uuid primary key default gen_random_uuid(),
  website_id uuid,
  domain text not null check (domain = lower(domain)),
  status text not null default 'pending',
  years int not null default 1 check (years between 1 and 10),
  price_cents int not null,
  currency text not null,
  renews uuid,
  expires_at timestamptz,
  payment_session text,
  payment_url text,
  paid_at timestamptz,
  failure text
);
call workspace_table('domain_purchases', 'website');
call reference('domain_purchases', 'website_id', 'websites');
call reference('domain_purchases', 'renews', 'domain_purchases', 'cascade');
call read_only('domain_purchases');
create index if not exists domain_purchases_by_domain on domain_purchases (domain) where status = 'active';
-- Nobody waits for ever for what they paid.
call given_up('settle-domain-purchase', 'id', $$
  select internal.run_later('refund-domain-purchase', jsonb_build_object('id', id), now(), id::text)
  from domain_purchases where id = $1 and status = 'processing'$$);
