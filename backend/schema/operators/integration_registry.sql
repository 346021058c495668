-- The outside services that workspaces can connect, as operators describe them. A new release adds those that it brings.
create table if not exists integration_registry (
  id uuid primary key default gen_random_uuid(),
  key text not null,
  name text not null,
  category text not null,
  icon text,
  description text,
  oauth_function text,
  docs_url text,
  is_default boolean not null default false,
  is_enabled boolean not null default true,
  service_name text,
  -- The steps by which people connect it: {"steps": [{"title": …, "text": …}]}.
  wizard_config jsonb,
  display_order int not null default 1
);
-- Whether this server knows how it is connected.
alter table integration_registry add column if not exists is_built boolean not null default false;
call platform_table('integration_registry', area => 'functions', log => 'integration');
call kept('integration_registry', '{is_built}');
create unique index if not exists integration_registry_once on integration_registry (key);
