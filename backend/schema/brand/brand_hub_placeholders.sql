create table if not exists brand_hub_placeholders (
  id uuid primary key default gen_random_uuid(),
  kind text,
  name text not null,
  variable_key text,
  source_type text,
  state text,
  binding jsonb,
  metadata jsonb
);
call workspace_table('brand_hub_placeholders', 'members', 'assets');

/* The key by which designs and films name a field: of its name, once in a workspace. */
create or replace function key_placeholder() returns trigger language plpgsql security definer set search_path = public as $$
declare
  stem text := coalesce(nullif(trim('_' from regexp_replace(lower(coalesce(nullif(new.variable_key, ''), new.name)), '[^[:alnum:]]+', '_', 'g')), ''), 'field');
  place int := 1;
begin
  perform pg_advisory_xact_lock(hashtext('placeholder key'), hashtext(new.workspace_id::text));
  new.variable_key := stem;
  while exists (select from brand_hub_placeholders where workspace_id = new.workspace_id and variable_key = new.variable_key and id <> new.id) loop
    place := place + 1;
    new.variable_key := stem || '_' || place;
  end loop;
  return new;
end $$;
create or replace trigger key_placeholder before insert or update of variable_key, workspace_id on brand_hub_placeholders
  for each row execute function key_placeholder();
call once('brand_hub_placeholders: keys', $$
  update brand_hub_placeholders p set variable_key = variable_key where coalesce(variable_key, '') = '' or exists (
    select from brand_hub_placeholders o where o.workspace_id = p.workspace_id and o.variable_key = p.variable_key and o.id < p.id)
$$);
create unique index if not exists brand_hub_placeholders_key on brand_hub_placeholders (workspace_id, variable_key);
