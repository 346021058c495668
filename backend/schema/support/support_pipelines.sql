-- Ways that tickets go, such as "Returns": each with stages of its own, of which some stand for a status.
create table if not exists support_pipelines (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  sort_order int not null default 0,
  is_default boolean not null default false,
  is_archived boolean not null default false
);
call workspace_table('support_pipelines', 'support');
create unique index if not exists support_pipelines_default on support_pipelines (workspace_id) where is_default;

create table if not exists support_pipeline_stages (
  id uuid primary key default gen_random_uuid(),
  pipeline_id uuid not null,
  name text not null,
  color text not null default '#6b7280',
  icon text,
  sort_order int not null default 0,
  is_terminal boolean not null default false,
  is_closed boolean not null default false,
  maps_to_status text
);
call part_table('support_pipeline_stages', 'pipeline_id', 'support_pipelines');

-- Where new tickets go by themselves. Of those that fit, the first one counts.
create table if not exists support_source_routing_rules (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  is_enabled boolean not null default true,
  match_field text not null check (match_field in ('source', 'source_domain', 'channel', 'subject_keyword')),
  match_operator text not null default 'contains' check (match_operator in ('equals', 'contains', 'starts_with', 'ends_with')),
  match_value text not null,
  auto_create_pipeline boolean not null default false,
  target_pipeline_id uuid,
  target_stage_id uuid,
  target_priority text,
  target_assigned_to uuid,
  default_stages jsonb
);
call workspace_table('support_source_routing_rules', 'support');
call reference('support_source_routing_rules', 'target_pipeline_id', 'support_pipelines');
call reference('support_source_routing_rules', 'target_stage_id', 'support_pipeline_stages');
call reference('support_source_routing_rules', 'target_assigned_to', 'profiles');

-- How a workspace works is set up by few.
do $$
declare t text;
begin
  foreach t in array '{support_pipelines,support_pipeline_stages,support_source_routing_rules}'::text[] loop
    call set_rule(t, 'insert', rows_of('support', 'manage'));
    call set_rule(t, 'update', rows_of('support', 'manage'));
    call set_rule(t, 'delete', rows_of('support', 'manage'));
  end loop;
end $$;

/* A stage that holds tickets stays, except when its whole workspace goes. */
create or replace function keep_used_stage() returns trigger language plpgsql security definer set search_path = public as $$
declare held int := (select count(*) from hub_support_tickets where support_pipeline_stage_id = old.id);
begin
  if held > 0 and exists (select from workspaces where id = old.workspace_id) then
    raise exception 'Cannot delete stage: % ticket(s) are using it. Move them first', held using errcode = '23503';
  end if;
  return old;
end $$;
create or replace trigger keep_used_stage before delete on support_pipeline_stages for each row execute function keep_used_stage();

/* Makes a pipeline the one for all tickets that no rule sends elsewhere. */
create or replace function set_default_support_pipeline(p_pipeline_id uuid) returns void language plpgsql as $$
declare workspace uuid := (select workspace_id from support_pipelines where id = p_pipeline_id);
begin
  update support_pipelines set is_default = false where workspace_id = workspace and is_default and id <> p_pipeline_id;
  update support_pipelines set is_default = true where id = p_pipeline_id;
  if not found then raise exception 'You may not change this pipeline' using errcode = '42501'; end if;
end $$;

/* The status that a stage stands for by its name. */
create or replace function status_of_stage(name text) returns text language sql immutable as $$
  select case lower(btrim(name)) when 'new' then 'new' when 'open' then 'open' when 'in progress' then 'in_progress'
    when 'waiting' then 'pending' when 'pending' then 'pending' when 'on hold' then 'on_hold' when 'resolved' then 'resolved'
    when 'closed' then 'closed' when 'done' then 'closed' end
$$;

/* Gives a pipeline its stages, as a list of {name, color, is_terminal, is_closed}. */
create or replace function internal.add_stages(pipeline support_pipelines, stages jsonb) returns void language sql as $$
  insert into support_pipeline_stages (pipeline_id, workspace_id, name, color, sort_order, is_terminal, is_closed, maps_to_status)
  select pipeline.id, pipeline.workspace_id, s ->> 'name', coalesce(s ->> 'color', '#6b7280'), place - 1,
    coalesce((s ->> 'is_terminal')::boolean, false), coalesce((s ->> 'is_closed')::boolean, false), status_of_stage(s ->> 'name')
  from jsonb_array_elements(stages) with ordinality list (s, place)
$$;

create or replace function internal.usual_stages() returns jsonb language sql immutable as $$
  select '[{"name": "New", "color": "#3b82f6"}, {"name": "Open", "color": "#06b6d4"}, {"name": "In progress", "color": "#f59e0b"},
    {"name": "Waiting", "color": "#a855f7"}, {"name": "Resolved", "color": "#22c55e", "is_terminal": true},
    {"name": "Closed", "color": "#6b7280", "is_terminal": true, "is_closed": true}]'::jsonb
$$;

/* The first pipeline of a workspace, for all tickets that it has. Called twice it makes one. The words are its name and those of
   its stages, as whoever opens it first reads them. */
drop function if exists seed_default_support_pipeline(uuid);
create or replace function seed_default_support_pipeline(p_workspace_id uuid, p_words text[] default null) returns void
language plpgsql security definer set search_path = public as $$
declare made support_pipelines;
begin
  if not is_backend() and p_workspace_id not in (select my_workspaces('support')) then
    raise exception 'You may not see the tickets of this workspace' using errcode = '42501';
  end if;
  perform pg_advisory_xact_lock(hashtext('support pipelines ' || p_workspace_id));
  if exists (select from support_pipelines where workspace_id = p_workspace_id) then return; end if;
  insert into support_pipelines (workspace_id, name, is_default) values (p_workspace_id, coalesce(p_words[1], 'Support'), true)
  returning * into made;
  perform internal.add_stages(made, internal.usual_stages());
  update support_pipeline_stages set name = coalesce(p_words[sort_order + 2], name) where pipeline_id = made.id;
  update hub_support_tickets t set support_pipeline_id = made.id, support_pipeline_stage_id = (
    select id from support_pipeline_stages where pipeline_id = made.id and maps_to_status in (t.status, 'pending')
    order by maps_to_status = t.status desc limit 1)
  where workspace_id = p_workspace_id and support_pipeline_id is null and channel is distinct from 'application' and not is_solved(status);
end $$;

/* Whether a ticket is one of those that a rule speaks of. */
create or replace function matches_routing_rule(r support_source_routing_rules, sender text, way text, subject text)
returns boolean language sql immutable as $$
  select case r.match_operator when 'equals' then told = wanted when 'starts_with' then starts_with(told, wanted)
    when 'ends_with' then right(told, length(wanted)) = wanted else position(wanted in told) > 0 end
  from (select lower(btrim(r.match_value)) as wanted, lower(btrim(nullif(case r.match_field when 'channel' then way
    when 'subject_keyword' then subject else sender end, ''))) as text) given
  cross join lateral (select case r.match_field when 'source_domain' then btrim(split_part(text, '@', 2)) else text end as told) prepared
$$;

/* The pipeline that a rule makes for itself, named after what it looks for. */
create or replace function internal.ensure_routed_pipeline(r support_source_routing_rules) returns support_source_routing_rules
language plpgsql as $$
declare
  title text := upper(left(btrim(r.match_value), 1)) || substr(btrim(r.match_value), 2);
  found_one support_pipelines;
begin
  perform pg_advisory_xact_lock(hashtext('support pipelines ' || r.workspace_id));
  select * into found_one from support_pipelines where workspace_id = r.workspace_id and name = title order by created_at limit 1;
  if found_one.id is null then
    insert into support_pipelines (workspace_id, name, sort_order) values (r.workspace_id, title, 99) returning * into found_one;
    perform internal.add_stages(found_one, coalesce(nullif(r.default_stages, '[]'), internal.usual_stages()));
  end if;
  r.target_pipeline_id := found_one.id;
  r.target_stage_id := (select id from support_pipeline_stages where pipeline_id = found_one.id order by sort_order limit 1);
  update support_source_routing_rules set target_pipeline_id = r.target_pipeline_id, target_stage_id = r.target_stage_id
  where id = r.id and (target_pipeline_id, target_stage_id) is distinct from (r.target_pipeline_id, r.target_stage_id);
  return r;
end $$;

/* Makes a pipeline or changes it, together with its stages in their order. Stages that are left out go. */
create or replace function save_support_pipeline(p_id uuid, p_workspace_id uuid, p_name text, p_description text, p_stages jsonb) returns void
language plpgsql as $$
begin
  insert into support_pipelines (id, workspace_id, name, description, sort_order)
  values (p_id, p_workspace_id, p_name, p_description,
    (select coalesce(max(sort_order) + 1, 0) from support_pipelines where workspace_id = p_workspace_id))
  on conflict (id) do update set name = excluded.name, description = excluded.description;
  delete from support_pipeline_stages where pipeline_id = p_id and id not in (select (s ->> 'id')::uuid from jsonb_array_elements(p_stages) s);
  insert into support_pipeline_stages (id, pipeline_id, workspace_id, name, color, icon, sort_order, is_terminal, is_closed, maps_to_status)
  select (s ->> 'id')::uuid, p_id, p_workspace_id, s ->> 'name', coalesce(s ->> 'color', '#6b7280'), s ->> 'icon', place - 1,
    coalesce((s ->> 'is_terminal')::boolean, false), coalesce((s ->> 'is_closed')::boolean, false), s ->> 'maps_to_status'
  from jsonb_array_elements(p_stages) with ordinality list (s, place)
  on conflict (id) do update set name = excluded.name, color = excluded.color, sort_order = excluded.sort_order,
    is_terminal = excluded.is_terminal, is_closed = excluded.is_closed, maps_to_status = excluded.maps_to_status;
end $$;

-- People typed the names of channels as tickets show them, where these are compared by what is kept.
call once('support_source_routing_rules: channels', $$
  with named (place, kept, words) as (values (1, 'email', 'email e-mail e-post'), (2, 'form', 'form contact form skjema'), (3, 'phone', 'phone telefon'),
    (4, 'whatsapp', 'whatsapp'), (5, 'instagram', 'instagram'), (6, 'messenger', 'messenger'), (7, 'internal', 'internal from the team fra teamet'),
    (8, 'manual', 'manual written by a colleague skrevet av en kollega'), (9, 'widget', 'widget website nettside'), (10, 'api', 'api program'),
    (11, 'chat', 'chat of the team teamets chat')
  ), meant as (
    select distinct on (r.id) r.id, kept from support_source_routing_rules r join named on position(lower(btrim(match_value)) in words) > 0
    where match_field = 'channel' and length(btrim(match_value)) > 2 order by r.id, place)
  update support_source_routing_rules r set match_operator = 'equals', match_value = kept from meant where meant.id = r.id
$$);
