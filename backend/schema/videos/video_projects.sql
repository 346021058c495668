call project_table('video_projects', 'video');
call fills_app('video_projects', 'video');
alter table video_projects
  add column if not exists mode text,
  add column if not exists thumbnail text,
  add column if not exists short_id text,
  add column if not exists user_id uuid,
  add column if not exists resolution_width int,
  add column if not exists resolution_height int,
  add column if not exists deleted_at timestamptz,
  add column if not exists project_data jsonb;
alter table video_projects
  -- "template" while others can begin from it, "restricted_design" where its own template holds it.
  add column if not exists book_type text,
  add column if not exists restrictions jsonb,
  add column if not exists template_rules jsonb,
  add column if not exists is_sharing_denied boolean not null default false,
  -- The file that links to the film play.
  add column if not exists shared_film text,
  add column if not exists shared_film_at timestamptz;
call shows_files('video_projects', '{project_data,shared_film}');
alter table video_projects add column if not exists omnar_tenant_id uuid generated always as (workspace_id) stored;
call reference('video_projects', 'user_id', 'profiles');
call channel('video-upload:<id>', 'channel_id() in (select id from video_projects)');
call searchable('video_projects', 'video', 'name', condition => 'trashed_at is null and deleted_at is null');

/* What a template allows comes with a film that begins from it, and stays as it was then. `template_rules` says to lists, links
   and approvals what it says about handing the film out. */
create or replace function note_film_restrictions() returns trigger language plpgsql security definer set search_path = public as $$
declare uses jsonb;
begin
  if tg_op = 'UPDATE' and not is_backend() then
    new.restrictions := old.restrictions;
    new.template_rules := old.template_rules;
    new.is_sharing_denied := old.is_sharing_denied;
    new.book_type := old.book_type;
    -- A template that is deleted leaves the film its rules.
    if new.source_template_id is not null then new.source_template_id := old.source_template_id; end if;
    return new;
  end if;
  if new.book_type = 'template' then
    new.restrictions := null;
  elsif tg_op = 'INSERT' and new.source_template_id is not null then
    select nullif(permissions, '{}') into new.restrictions from design_templates where id = new.source_template_id and project_type = 'video';
  end if;
  if new.book_type is distinct from 'template' then
    new.book_type := case when new.restrictions is null then 'design' else 'restricted_design' end;
  end if;
  uses := new.restrictions #> '{defaults,usage}';
  new.template_rules := (select jsonb_object_agg('design_' || key, case value #>> '{}' when 'disabled' then 'deny' when 'restricted' then 'restricted' else 'allow' end)
    from jsonb_each(uses) where key in ('download', 'share', 'distribute', 'duplicate'));
  -- An empty list limits nothing.
  if jsonb_typeof(uses -> 'allowedExportFormats') = 'array' and uses -> 'allowedExportFormats' <> '[]' then
    new.template_rules := coalesce(new.template_rules, '{}') || jsonb_build_object('formats', uses -> 'allowedExportFormats');
  end if;
  new.is_sharing_denied := coalesce(uses ->> 'share', '') = 'disabled';
  return new;
end $$;
create or replace trigger note_film_restrictions before insert or update of restrictions, template_rules, is_sharing_denied, book_type,
  source_template_id on video_projects for each row execute function note_film_restrictions();

/* The film for visitors is a file that leaves. */
create or replace function internal.ask_before_showing() returns trigger language plpgsql as $$
begin
  if not may_hand_out(new.id, 'share') then
    raise exception 'This template does not allow sharing' using errcode = '42501';
  end if;
  return new;
end $$;
create or replace trigger ask_before_showing before update of shared_film on video_projects for each row
  when (new.shared_film is not null and new.shared_film is distinct from old.shared_film and is_from_page())
  execute function internal.ask_before_showing();

-- A template is edited as a film with the same id.
create or replace trigger follow_template_design after update of name, thumbnail_url, trashed_at, status on video_projects
  for each row when (new.book_type = 'template') execute function follow_template_design();
create or replace trigger forget_template after delete on video_projects
  for each row when (old.book_type = 'template') execute function follow_template_design();
create or replace trigger join_template before insert on video_projects
  for each row when (new.book_type = 'template' and new.status is null) execute function join_template();
