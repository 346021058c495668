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
-- When people were last asked to renew it.
alter table domain_purchases add column if not exists reminded_at timestamptz;

/* Whether somebody has to be asked to renew a domain: 30 days before its end, and once more in its last week. */
create or replace function internal.wants_renewal(d domain_purchases) returns boolean language sql stable as $$
  select d.status = 'active' and d.renews is null and d.website_id is not null and exists (
    select from unnest('{30,7}'::int[]) days
    where now() between d.expires_at - make_interval(days => days) and d.expires_at
      and coalesce(d.reminded_at, '-infinity') < d.expires_at - make_interval(days => days))
$$;

/* Asks whoever bought a domain, and whoever runs the websites, to renew it. */
create or replace function internal.remind_of_domain(p_id uuid) returns void language plpgsql security definer set search_path = public as $$
declare d domain_purchases;
begin
  select * into d from domain_purchases where id = p_id for update;
  if internal.wants_renewal(d) is not true then return; end if;
  update domain_purchases set reminded_at = now() where id = d.id;
  insert into notifications (workspace_id, user_id, type, priority, title, link)
  select d.workspace_id, told, 'website_domain', 'high', format('Renew %s before %s', d.domain, (d.expires_at at time zone 'UTC')::date),
    format('/customers/websites/%s?tab=domain', d.website_id)
  from (select internal.managers_of(d.workspace_id, 'website')
    union select user_id from memberships m where workspace_id = d.workspace_id and user_id = d.created_by and is_live(m)) people (told);
end $$;
revoke execute on function internal.wants_renewal, internal.remind_of_domain from public, anon, authenticated;
grant execute on function internal.wants_renewal, internal.remind_of_domain to service_role;
-- Nobody waits for ever for what they paid.
call given_up('settle-domain-purchase', 'id', $$
  select internal.run_later('refund-domain-purchase', jsonb_build_object('id', id), now(), id::text)
  from domain_purchases where id = $1 and status = 'processing'$$);
