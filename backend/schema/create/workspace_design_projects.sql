-- Designs, presentations and whiteboards.
call project_table('workspace_design_projects', 'design');
call fills_app('workspace_design_projects', 'design');
alter table workspace_design_projects
  add column if not exists width numeric,
  add column if not exists height numeric,
  add column if not exists book_type text,
  add column if not exists is_pdf_import boolean default false,
  add column if not exists content jsonb,
  add column if not exists pages_json jsonb,
  add column if not exists is_sharing_denied boolean not null default false,
  add column if not exists template_rules jsonb,
  -- The design was changed where nobody could draw it.
  add column if not exists has_old_picture boolean not null default false;
call shows_files('workspace_design_projects', '{content,pages_json}');
-- A template in a collection that is for others is as closed in the editor.
call allow_only('workspace_design_projects', $$book_type is distinct from 'template' or id not in (select my_hidden_templates())$$);
call second_name('canvas_designs_v', 'workspace_design_projects', '{deleted_at=trashed_at}');

create or replace function renew_picture() returns trigger language plpgsql as $$
begin
  new.has_old_picture := false;
  return new;
end $$;
create or replace trigger renew_picture before update of thumbnail_url on workspace_design_projects for each row
  when (new.thumbnail_url is distinct from old.thumbnail_url) execute function renew_picture();

/* A design stands among the files of its workspace too. There it has the same name and picture, and shares its bin and its
   archive. It follows into folders, and out of them back to those of whoever listed it. */
create or replace function mirror_design() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update assets set name = new.name, thumbnail_url = coalesce(new.thumbnail_url, thumbnail_url), state = case
    when new.trashed_at is not null then 'deleted'
    when state <> 'deleted' and new.is_archived is not distinct from old.is_archived then state
    -- Back from the trash it is what it was there before.
    when new.is_archived then 'archived' else coalesce(nullif(state_before, 'archived'), 'active') end,
    folder_id = case
      when new.folder_id is null and not new.is_for_team then
        case when internal.is_personal_place(folder_id) then folder_id else internal.personal_folder(workspace_id, new.created_by) end
      when new.folder_id is not distinct from old.folder_id
      -- Moved among the files, it lies where somebody has put it.
      or new.folder_id is null and folder_id is distinct from old.folder_id then folder_id
      else coalesce(new.folder_id, internal.personal_folder(workspace_id, user_id)) end
  where workspace_id = new.workspace_id and source_id = new.id::text
    and project_of_file(source_integration) = 'workspace_design_projects';
  -- Editors list what they save. What was made without one, such as a copy, is listed once it lies in a folder.
  if not found and new.folder_id is distinct from old.folder_id and new.folder_id is not null and new.trashed_at is null
    and new.book_type is distinct from 'template' then
    insert into assets (workspace_id, user_id, folder_id, name, type, url, web_edit_url, thumbnail_url, size, source_id, source_integration)
    select new.workspace_id, new.created_by, new.folder_id, new.name, 'document', address, address, new.thumbnail_url, 0, new.id::text,
      case new.product_mode when 'presentation' then 'presentation_editor' else 'design_editor' end
    from (values ('/create/editor?design=' || new.id)) place (address)
    on conflict do nothing;
  end if;
  return null;
end $$;
create or replace trigger mirror_design after update of name, thumbnail_url, trashed_at, is_archived, folder_id, is_for_team on workspace_design_projects
  for each row execute function mirror_design();

/* What is renamed, moved, archived, binned or restored among the files is the design itself: so may do who may change it. */
create or replace function follow_file() returns trigger language plpgsql security definer set search_path = public as $$
declare
  design workspace_design_projects := (select d from workspace_design_projects d where d.id = new.source_id::uuid and d.workspace_id = new.workspace_id);
  place uuid := design.folder_id;
  -- What somebody puts at the top of the files is for everybody.
  opens boolean := new.folder_id is null and old.folder_id is not null and not design.is_for_team;
  archived boolean := coalesce(case when 'archived' in (old.state, new.state) and new.state <> 'deleted' then new.state = 'archived' end,
    design.is_archived, false);
begin
  if new.folder_id is distinct from old.folder_id and new.folder_id is distinct from design.folder_id then
    place := (select id from folders where id = new.folder_id and not is_personal);
  end if;
  if design.id is null or (design.name, design.trashed_at is not null, coalesce(design.is_archived, false)) =
    (new.name, new.state = 'deleted', archived) and place is not distinct from design.folder_id and not opens then return null; end if;
  if not is_backend() and not may_edit_project(design.id) then
    raise exception 'Only those who may change this design can do this' using errcode = '42501';
  end if;
  update workspace_design_projects set name = new.name, folder_id = place, is_archived = archived, is_for_team = is_for_team or opens,
    trashed_at = case when new.state = 'deleted' then coalesce(trashed_at, now()) end
  where id = design.id;
  return null;
end $$;
create or replace trigger follow_file after update of name, state, folder_id on assets for each row
  when (project_of_file(new.source_integration) = 'workspace_design_projects'
    and (old.name, old.state, old.folder_id) is distinct from (new.name, new.state, new.folder_id))
  execute function follow_file();

/* Whether a template holds those who use it in any way. */
create or replace function has_rules(template design_templates) returns boolean language sql immutable as $$
  select coalesce(template.permissions, '{}') <> '{}' or exists (
    select from unnest('{template_permission,element_permissions,defaultElementPermissions,template_export_settings,legacyElementPermissions}'::text[]) kind
    where coalesce(template.project_data -> kind, 'null') not in ('null', '{}', '[]'))
$$;

/* The formats in which the designs of a template leave; null where it names none, or only proposes them. */
create or replace function internal.formats_of(settings jsonb) returns jsonb language sql immutable as $$
  select settings -> 'allowedFormats' where jsonb_typeof(settings -> 'allowedFormats') = 'array'
    and settings -> 'allowedFormats' <> '[]' and coalesce(settings #>> '{enforced,allowedFormats}', 'true') = 'true'
$$;

/* What the template of a design says about handing it out, for lists and for links. The rules come with its first pages, which
   later saves put into a file, or with another template that takes the place of the first. Nobody writes them by themselves. */
create or replace function note_template_rules() returns trigger language plpgsql security definer set search_path = public as $$
declare
  rules jsonb := coalesce(new.content, new.pages_json) #> '{designMetadata,template_permission}';
  formats jsonb := internal.formats_of(coalesce(new.content, new.pages_json) #> '{designMetadata,template_export_settings}');
  sharing text;
begin
  if tg_op = 'UPDATE' and not is_backend() then
    new.template_rules := old.template_rules;
    new.is_sharing_denied := old.is_sharing_denied;
    new.book_type := old.book_type;
    if old.template_rules is not null then rules := null; end if;
    -- Given up, not deleted.
    if new.source_template_id is null and old.book_type is distinct from 'template'
      and exists (select from design_templates where id = old.source_template_id) then
      new.book_type := 'design';
      rules := '{}';
    end if;
  end if;
  if tg_op = 'UPDATE' and new.source_template_id is distinct from old.source_template_id and new.source_template_id is not null then
    select coalesce(t.permissions, '{}'), internal.formats_of(t.project_data -> 'template_export_settings'),
      case when new.book_type = 'template' then 'template' when has_rules(t) then 'restricted_design' else 'design' end
    into rules, formats, new.book_type from design_templates t where t.id = new.source_template_id;
  end if;
  if new.book_type = 'template' then
    rules := '{}';
    formats := null;
  end if;
  if rules is null then return new; end if;
  new.template_rules := (select jsonb_object_agg(key, value) from (
    select * from jsonb_each(rules) where key in ('locked', 'design_download', 'design_print', 'design_share', 'download', 'print', 'share')
    union all select 'formats', formats where formats is not null) said);
  sharing := coalesce(rules ->> 'design_share', rules ->> 'share', '');
  new.is_sharing_denied := sharing = 'deny'
    or sharing not in ('allow', 'restricted', 'restrict') and coalesce(rules ->> 'locked', '') = 'true';
  return new;
end $$;
drop trigger if exists note_sharing_rule on workspace_design_projects;
call once('workspace_design_projects: refused sharing', $$
  update workspace_design_projects set template_rules = '{"design_share": "deny"}' where is_sharing_denied and template_rules is null
$$);
-- Designs used to keep the type that their first template gave them.
call once('workspace_design_projects: types', $$
  update workspace_design_projects set book_type = 'restricted_design'
  where coalesce(book_type, 'design') = 'design' and template_rules <> '{}' and source_template_id is not null;
  update workspace_design_projects d set book_type = 'design' from design_templates t
  where d.book_type = 'restricted_design' and d.template_rules is null and t.id = d.source_template_id and not has_rules(t)
$$);
create or replace trigger note_template_rules before insert or update of content, pages_json, book_type, source_template_id,
  template_rules, is_sharing_denied on workspace_design_projects for each row execute function note_template_rules();

/* Before its first save a design lies in its row, and visitors are shown what they find there. */
create or replace trigger save_first_pages_by_rules before update of content, pages_json on workspace_design_projects for each row
  when (is_from_page() and coalesce(current_setting('zorvex.saves', true), '') <> old.id::text
    and (coalesce(old.content, old.pages_json) is not null or old.content_storage_key is not null)
    and (new.content, new.pages_json) is distinct from (old.content, old.pages_json))
  execute function internal.save_by_rules();

/* Whoever made the template decides about what it allows only with a yes, else administrators. Nobody chooses who answers
   their own wish. */
create or replace function ask_template_author() returns trigger language plpgsql security definer set search_path = public as $$
begin
  select array_agg(m.user_id) into new.approver_ids
  from (select id, workspace_id, source_template_id from workspace_design_projects
    union all select id, workspace_id, source_template_id from video_projects
    union all select id, workspace_id, (restrictions ->> 'template')::uuid from workspace_website_projects) d
  join design_templates t on t.id = d.source_template_id
  join memberships m on m.workspace_id = d.workspace_id and m.user_id = t.created_by and is_live(m)
  where d.id = internal.id_in(new.entity_id) and d.workspace_id = new.workspace_id and m.user_id <> auth.uid();
  return new;
end $$;
create or replace trigger ask_template_author before insert on workflow_approvals for each row
  when (new.entity_type in ('design_download', 'design_share', 'design_print', 'design_distribute', 'design_duplicate') and not is_backend())
  execute function ask_template_author();

/* A template is edited as a design with the same id. A draft follows it at once, what is published waits for the next time. */
create or replace function follow_template_design() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'DELETE' then
    delete from design_templates where id = old.id and workspace_id = old.workspace_id;
    return null;
  end if;
  update design_templates t set
    name = case when new.status = 'published' then t.name else new.name end,
    -- One that nobody has saved yet keeps the picture with which it was made.
    thumbnail_url = case when new.status = 'published' then t.thumbnail_url else coalesce(new.thumbnail_url, t.thumbnail_url) end,
    status = case when new.trashed_at is null then coalesce(new.status, t.status) else 'binned' end
  where id = new.id and workspace_id = new.workspace_id;
  return null;
end $$;
create or replace trigger follow_template_design after update of name, thumbnail_url, trashed_at, status on workspace_design_projects
  for each row when (new.book_type = 'template') execute function follow_template_design();
create or replace trigger forget_template after delete on workspace_design_projects
  for each row when (old.book_type = 'template') execute function follow_template_design();

/* The design of a template that was made in another way is as far as the template. */
create or replace function join_template() returns trigger language plpgsql security definer set search_path = public as $$
begin
  select case t.status when 'draft' then 'draft' else 'published' end into new.status
  from design_templates t where t.id = new.id and t.workspace_id = new.workspace_id;
  return new;
end $$;
create or replace trigger join_template before insert on workspace_design_projects
  for each row when (new.book_type = 'template' and new.status is null) execute function join_template();

-- Files once moved without their designs. Where that would close a design to colleagues, it stays where it is.
call once('workspace_design_projects: folders', $$
  update workspace_design_projects d set folder_id = a.folder_id from assets a
  where a.workspace_id = d.workspace_id and a.source_id = d.id::text and project_of_file(a.source_integration) = 'workspace_design_projects'
    and a.folder_id is distinct from d.folder_id and exists (select from folders where id = a.folder_id and not is_personal)
    and internal.opens_folder('00000000-0000-0000-0000-000000000000', a.folder_id)
$$);
