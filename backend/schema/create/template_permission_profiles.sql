-- Rules that templates can take over. Each save is a version of its own, which the log of uses names.
create table if not exists template_permission_profiles (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  project_perms jsonb,
  default_element_perms jsonb,
  page_perms jsonb,
  element_rules jsonb,
  applies_to text[],
  version int not null default 1
);
call workspace_table('template_permission_profiles', 'create');

create or replace function count_profile_version() returns trigger language plpgsql as $$
begin
  new.version := case tg_op when 'INSERT' then 1 else old.version + 1 end;
  return new;
end $$;
create or replace trigger count_profile_version before insert or update on template_permission_profiles
  for each row execute function count_profile_version();
