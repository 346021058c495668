-- A domain from which the workspace sends mail, with the DNS records that its owner publishes: a list of `type`, `name`,
-- `value` and `purpose`. Functions write here; who may send in its name is looked up in the DNS, and not claimed.
create table if not exists email_domains (
  id uuid primary key default gen_random_uuid(),
  domain text not null,
  status text not null default 'pending',
  dns_records jsonb not null default '[]',
  spf_verified boolean not null default false,
  dkim_verified boolean not null default false,
  dmarc_verified boolean not null default false,
  mx_verified boolean not null default false,
  checked_at timestamptz
);
call workspace_table('email_domains', 'members');
call set_rule('email_domains', 'insert', 'false');
call set_rule('email_domains', 'update', 'false');
create unique index if not exists email_domains_once on email_domains (workspace_id, domain);
-- Its mail arrives here, and not where it was read before.
alter table email_domains add column if not exists receives_mail boolean not null default false;
call once('email_domains: incoming mail', $$
  update email_domains d set dns_records = dns_records || (
    select jsonb_build_array(jsonb_build_object('type', 'MX', 'name', d.domain, 'value', regexp_replace(r ->> 'value', '^return\.', ''),
      'purpose', 'Incoming mail'))
    from jsonb_array_elements(dns_records) r where r ->> 'purpose' = 'Return-Path' limit 1)
  where dns_records @> '[{"purpose": "Return-Path"}]' and not dns_records @> '[{"type": "MX"}]'
$$);

-- Signs the mail of a domain, sealed with a key that the database does not hold.
create table if not exists email_domain_keys (
  domain_id uuid primary key,
  sealed text not null
);
call closed_table('email_domain_keys');
call reference('email_domain_keys', 'domain_id', 'email_domains', 'cascade');
