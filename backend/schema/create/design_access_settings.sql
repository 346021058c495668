-- One a project.
create table if not exists design_access_settings (
  id uuid primary key default gen_random_uuid(),
  who_can_access text,
  default_role text,
  design_id uuid not null,
  discoverable_via_search boolean default false,
  viewers_can_export boolean default false
);
call workspace_table('design_access_settings', 'create');
create unique index if not exists design_access_settings_once on design_access_settings (design_id);
