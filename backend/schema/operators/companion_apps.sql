-- Where the data of companion apps lies: in a schema of this database, or in one of their own, whose address is sealed.
create table if not exists companion_apps (
  slug text primary key,
  schema_name text not null default 'public',
  sealed text,
  -- Of the key that sealed it.
  key_mark text
);
-- The steps towards the platform that went well. Each opens the next one.
alter table companion_apps add column if not exists tested_at timestamptz, add column if not exists mapped_at timestamptz,
  add column if not exists matched_at timestamptz;
call stamped_table('companion_apps');

-- What rules and defaults of companion apps said before they were changed, until that is taken back.
create table if not exists companion_app_changes (
  slug text not null,
  kind text not null check (kind in ('rule', 'default')),
  table_name text not null,
  name text not null,
  before jsonb not null,
  after jsonb,
  primary key (slug, kind, table_name, name)
);
call stamped_table('companion_app_changes');

/* How far each companion app is. Nobody reads where its data lies. */
create or replace function companion_steps()
returns table (slug text, is_connected boolean, tested_at timestamptz, mapped_at timestamptz, matched_at timestamptz)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('functions.view');
  return query select a.master_slug, c.slug is not null, c.tested_at, c.mapped_at, c.matched_at
    from app_registry a left join companion_apps c on c.slug = a.master_slug where a.master_slug is not null;
end $$;
