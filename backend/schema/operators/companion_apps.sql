-- Where the data of companion apps lies: in a schema of this database, or in one of their own, whose address is sealed.
create table if not exists companion_apps (
  slug text primary key,
  schema_name text not null default 'public',
  sealed text,
  -- Of the key that sealed it.
  key_mark text
);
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

/* The companion apps, and whether their database can be reached. */
create or replace function companion_apps_connected() returns table (slug text, is_connected boolean)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('functions.view');
  return query select a.master_slug, c.slug is not null from app_registry a left join companion_apps c on c.slug = a.master_slug
    where a.master_slug is not null;
end $$;
