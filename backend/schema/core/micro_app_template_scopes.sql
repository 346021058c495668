-- Which templates a phone application offers: those of the listed collections, or all with an empty list.
create table if not exists micro_app_template_scopes (
  id uuid primary key default gen_random_uuid(),
  mobrigator_app_id text not null unique,
  collection_id_allowlist text[] not null default '{}',
  templates_disabled boolean not null default false,
  scope jsonb not null default '{}'
);
call platform_table('micro_app_template_scopes', log => 'template');
