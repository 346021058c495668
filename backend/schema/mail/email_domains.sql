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

-- Signs the mail of a domain, sealed with a key that the database does not hold.
create table if not exists email_domain_keys (
  domain_id uuid primary key,
  sealed text not null
);
call closed_table('email_domain_keys');
call reference('email_domain_keys', 'domain_id', 'email_domains', 'cascade');
