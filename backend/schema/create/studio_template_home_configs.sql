-- How the first view of the templates is arranged: as somebody is changing it, and as everybody has it.
create table if not exists studio_template_home_configs (
  id uuid primary key default gen_random_uuid(),
  draft_config jsonb,
  published_config jsonb
);
call workspace_table('studio_template_home_configs', 'create');
call shows_files('studio_template_home_configs', '{draft_config,published_config}');
create unique index if not exists studio_template_home_configs_once on studio_template_home_configs (workspace_id);
-- What is not published yet is for those who arrange it. Everybody else has `read_template_home`.
do $$ declare command text; begin
  foreach command in array array['select', 'insert', 'update', 'delete'] loop
    call set_rule('studio_template_home_configs', command, 'workspace_id in (select my_template_workspaces())');
  end loop;
end $$;

/* The first view as the workspace has published it, or else the one that keeps the catalogue. Collections that are not for the caller
   are not named. */
create or replace function read_template_home(p_workspace_id uuid) returns jsonb
language sql stable security definer set search_path = public as $$
  select case when jsonb_typeof(home #> '{featured_collections,items}') = 'array' then jsonb_set(home, '{featured_collections,items}', (
    select coalesce(jsonb_agg(item order by place), '[]') from jsonb_array_elements(home #> '{featured_collections,items}') with ordinality one(item, place)
    where item ->> 'collection_id' not in (select h.id::text from internal.my_hidden_template_collections() h))) else home end
  from (
    select published_config as home from studio_template_home_configs
    where workspace_id in (p_workspace_id, (select internal.catalogue_owner())) and published_config is not null
      and p_workspace_id in (select my_workspaces('create', 'view'))
    order by workspace_id = p_workspace_id desc limit 1
  ) published
$$;

/* Puts parts of the first view into the draft, beside those that others are arranging. `p_start` is what it begins with where nothing is
   stored. */
create or replace function arrange_template_home(p_workspace_id uuid, p_parts jsonb, p_start jsonb) returns jsonb language sql as $$
  insert into studio_template_home_configs as h (workspace_id, draft_config) values (p_workspace_id, p_start || p_parts)
  on conflict (workspace_id) do update set draft_config = coalesce(h.draft_config, h.published_config, p_start) || p_parts
  returning draft_config
$$;

/* Everybody sees the draft from now on, with all that was arranged in it. */
create or replace function publish_template_home(p_workspace_id uuid, p_start jsonb) returns jsonb language sql as $$
  insert into studio_template_home_configs as h (workspace_id, published_config) values (p_workspace_id, p_start)
  on conflict (workspace_id) do update set published_config = coalesce(h.draft_config, h.published_config, p_start), draft_config = null
  returning published_config
$$;

/* The figures of that view, as far as the caller sees what they count. */
create or replace function template_home_figures(p_workspace_id uuid)
returns table (projects_created int, templates_used int, total_templates int, draft_count int, most_used text) language sql stable as $$
  select (select coalesce(sum(p.count), 0)::int from count_projects(p_workspace_id) p where p.kind not in ('bin', 'unused')),
    (select count(*)::int from studio_template_events
      where workspace_id = p_workspace_id and action = 'project_created_from_template'),
    count(*)::int, (count(*) filter (where status = 'draft'))::int,
    (array_agg(name order by use_count desc, name) filter (where use_count > 0))[1]
  from design_templates where workspace_id = p_workspace_id and scope = 'tenant' and project_type = 'design' and status is distinct from 'binned'
$$;

/* Pictures and films that somebody took off the page go an hour later, when no open page shows them any more. */
create or replace function internal.remove_former_home_pictures() returns trigger language plpgsql security definer set search_path = public as $$
declare
  former text := concat(old.draft_config, old.published_config);
  present text := concat(new.draft_config, new.published_config);
  names jsonb := (select jsonb_agg(distinct m.part[1]) from regexp_matches(former, '/home-assets/(' || old.workspace_id || '/templates/[^"?]+)', 'g') m(part)
    where position(m.part[1] in present) = 0);
begin
  if names is not null then
    perform internal.run_later('remove-files', jsonb_build_object('bucket', 'home-assets', 'names', names), now() + interval '1 hour');
  end if;
  return null;
end $$;
create or replace trigger remove_former_home_pictures after update of draft_config, published_config on studio_template_home_configs
  for each row execute function internal.remove_former_home_pictures();
