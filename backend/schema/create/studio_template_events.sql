-- What people do with projects and templates, in the names that Insights counts: "template_used" (its pages were added to an open
-- project), "project_created_from_template", "project_created_blank", "template_created", "template_edited" and so on.
create table if not exists studio_template_events (
  id uuid primary key default gen_random_uuid(),
  action text not null,
  user_id uuid,
  template_id uuid,
  project_id uuid,
  metadata jsonb
);
call log_table('studio_template_events', 'user_id', 'create');
call reference('studio_template_events', 'user_id', 'profiles');
call reference('studio_template_events', 'template_id', 'design_templates', elsewhere => 'in_catalogue(scope, status, workspace_id)');
call reference('studio_template_events', 'project_id', 'studio_projects');

-- They used to be called by their verb alone.
call once('studio_template_events: names', $$
  update studio_template_events set action = case
    when action = 'created' and (template_id is not null or metadata ? 'original_template_id') then 'project_created_from_template'
    when action = 'created' then 'project_created_blank'
    when action = 'imported' and (template_id is not null or metadata ? 'original_template_id') then 'template_imported'
    else 'project_' || action end
  where action in ('created', 'duplicated', 'imported', 'deleted');
  update analytics_events set action = case
    when entity_type = 'template' and action = 'used' then 'project_created_from_template'
    when entity_type = 'template' then 'template_' || action
    when action = 'created' then 'project_created_blank'
    else 'project_' || action end
  where module = 'studio' and entity_type in ('template', 'project') and action in ('used', 'created', 'duplicated', 'imported', 'deleted')
$$);

/* Notes what the signed-in person does. What the server does by itself is nobody's. */
create or replace function internal.note_studio_act(workspace uuid, act text, template uuid, project uuid default null, facts jsonb default '{}')
returns void language sql security definer set search_path = public as $$
  insert into studio_template_events (workspace_id, action, user_id, template_id, project_id, metadata)
  select workspace, act, auth.uid(), t.id, project,
    facts || case when t.id is null and template is not null then jsonb_build_object('original_template_id', template) else '{}' end
  from (select template as wanted) w left join design_templates t on t.id = w.wanted
  where auth.uid() is not null and not loads_samples()
$$;

grant execute on function internal.note_studio_act to authenticated;

/* A project leaves as a file, on paper or by a link: "downloaded", "printed", "shared". So does the template from which it began. */
create or replace function note_project_act(project uuid, act text) returns void language sql as $$
  insert into studio_template_events (workspace_id, action, user_id, template_id, project_id)
  select p.workspace_id, case when t.id is null then 'project_' else 'template_' end || act, auth.uid(), t.id, p.id
  from studio_projects p left join design_templates t on t.id = case when p.is_template then p.id else p.source_template_id end
  where p.id = project and act in ('downloaded', 'printed', 'shared') and p.workspace_id in (select my_workspaces())
$$;

/* What an editor did and no table tells by itself, in the log of the workspace whose project it is. Guests of a single project write
   there by this alone. */
create or replace function log_project_act(project uuid, act text, facts jsonb) returns void language sql as $$
  select internal.log_project_act(workspace_id, act, facts) from studio_projects where id = project
$$;
create or replace function internal.log_project_act(workspace uuid, act text, facts jsonb) returns void
language sql security definer set search_path = public as $$
  insert into activity_log (workspace_id, user_id, action, details)
  select workspace, auth.uid(), act, facts || '{"category": "create"}' where auth.uid() is not null and length(act || facts::text) < 10000
$$;
grant execute on function internal.log_project_act to authenticated;

/* Each act stands among the figures of the workspace, and a template knows how often it was used. */
create or replace function count_studio_act() returns trigger language plpgsql security definer set search_path = public as $$
declare template text := coalesce(new.template_id::text, new.metadata ->> 'original_template_id');
begin
  insert into analytics_events (workspace_id, module, entity_type, entity_id, action, source, actor_user_id, created_at, metadata)
  values (new.workspace_id, 'studio', case when template is null then 'project' else 'template' end, coalesce(template, new.project_id::text),
    new.action, coalesce(new.metadata ->> 'source', 'app'), new.user_id, new.created_at, coalesce(new.metadata, '{}')
      || jsonb_strip_nulls(jsonb_build_object('template_name',
        (select internal.open_template_name(t) from design_templates t where t.id = new.template_id))));
  -- The templates of the sample know their number.
  if new.action in ('template_used', 'project_created_from_template') and not loads_samples() then
    update design_templates set use_count = use_count + 1 where id = new.template_id;
  end if;
  return null;
end $$;
drop trigger if exists count_begun_template on studio_template_events;
drop function if exists count_begun_template();
create or replace trigger count_studio_act after insert on studio_template_events for each row execute function count_studio_act();

/* What becomes of the templates of a workspace. Several saves in an hour are one change. */
create or replace function note_template_change() returns trigger language plpgsql security definer set search_path = public as $$
declare
  template design_templates := case tg_op when 'DELETE' then old else new end;
  facts jsonb := jsonb_strip_nulls(jsonb_build_object('template_name', internal.open_template_name(template)));
begin
  if template.scope <> 'tenant' or auth.uid() is null or loads_samples() then return null; end if;
  if tg_op = 'INSERT' then
    perform internal.note_studio_act(template.workspace_id, 'template_created', template.id, facts => facts);
  elsif tg_op = 'DELETE' or new.status = 'binned' and old.status is distinct from 'binned' then
    -- All of it goes with its workspace.
    if not exists (select from workspaces where id = template.workspace_id) or old.status = 'binned' then return null; end if;
    perform internal.note_studio_act(template.workspace_id, 'template_archived', template.id, facts => facts);
  elsif new.status is distinct from 'binned' and not exists (
    select from studio_template_events where template_id = new.id and user_id = auth.uid() and created_at > now() - interval '1 hour'
      and action in ('template_created', 'template_edited'))
    -- Whoever publishes it has not changed it.
    and (new.name, new.description, new.pages, new.project_data, new.parsed_data, new.html_content, new.content_storage_key, new.permissions,
      new.translations) is distinct from (old.name, old.description, old.pages, old.project_data, old.parsed_data, old.html_content,
      old.content_storage_key, old.permissions, old.translations) then
    perform internal.note_studio_act(template.workspace_id, 'template_edited', template.id, facts => facts);
  end if;
  return null;
end $$;
create or replace trigger note_template_change after insert or delete or update of status, name, description, pages, project_data, parsed_data,
  html_content, content_storage_key, permissions, translations on design_templates for each row execute function note_template_change();
