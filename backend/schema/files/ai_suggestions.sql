-- Analyses that people start. The page that started one asks about one file after the other and writes down how far it is:
-- one that has not moved for two minutes was left.
create table if not exists analysis_runs (
  id uuid primary key default gen_random_uuid(),
  run_type text not null default 'manual',
  status text not null default 'running' check (status in ('running', 'completed', 'cancelled')),
  error_message text,
  folder_id uuid,
  total_assets int not null default 0,
  processed_assets int not null default 0,
  failed_assets int not null default 0,
  suggestions_created int not null default 0,
  completed_at timestamptz
);
-- Which files, in their order: a run that was left goes on with the rest of these.
alter table analysis_runs add column if not exists asset_ids uuid[];
call workspace_table('analysis_runs', 'assets');
call reference('analysis_runs', 'folder_id', 'folders', 'cascade');
call allow_only('analysis_runs', 'folder_id is null or folder_id not in (select my_hidden_folders())');

-- What AI proposes for a file: tags, or a folder, where none means the top.
create table if not exists ai_suggestions (
  id uuid primary key default gen_random_uuid(),
  asset_id uuid not null,
  suggestion_type text not null check (suggestion_type in ('auto_tag', 'folder_move')),
  suggested_tags text[],
  suggested_folder_id uuid,
  details jsonb,
  status text not null default 'pending' check (status in ('pending', 'approved', 'dismissed')),
  reviewed_at timestamptz,
  reviewed_by uuid
);
call part_table('ai_suggestions', 'asset_id', 'assets');
call reference('ai_suggestions', 'suggested_folder_id', 'folders', 'cascade');
call no_reference('ai_suggestions', 'reviewed_by');
call kept('ai_suggestions', '{asset_id,suggestion_type,suggested_tags,suggested_folder_id,details}');
create index if not exists ai_suggestions_pending on ai_suggestions (workspace_id, created_at desc) where status = 'pending';

/* Whoever decides is known from the session. */
create or replace function note_reviewer() returns trigger language plpgsql as $$
begin
  new.reviewed_at := case when new.status <> 'pending' then now() end;
  new.reviewed_by := case when new.status <> 'pending' then auth.uid() end;
  return new;
end $$;
create or replace trigger note_reviewer before update on ai_suggestions for each row
  when (old.status <> new.status) execute function note_reviewer();

-- Which files were looked at, also where nothing was proposed.
create table if not exists asset_analyses (
  id uuid primary key default gen_random_uuid(),
  asset_id uuid not null
);
call part_table('asset_analyses', 'asset_id', 'assets');
create unique index if not exists asset_analyses_once on asset_analyses (asset_id);

/* What an analysis of a folder, or of the whole library, looks at: files that none has seen come first. */
create or replace function get_assets_to_analyse(p_workspace_id uuid, p_folder_id uuid default null, p_limit int default 50)
returns table (id uuid) language sql stable as $$
  select a.id from assets a left join asset_analyses n on n.asset_id = a.id
  where a.workspace_id = p_workspace_id and a.state = 'active' and a.design_id is null and a.web_edit_url is null
    and (p_folder_id is null or a.folder_id in (select folders_below(p_folder_id)))
    and (a.folder_id is null or a.folder_id not in (select binned_folders(p_workspace_id)))
  order by n.updated_at nulls first, a.created_at desc, a.id limit p_limit
$$;

/* The first of some words in the details of a suggestion: they go by several names. */
create or replace function internal.proposed(details jsonb, variadic names text[]) returns text language sql immutable as $$
  select details ->> name from unnest(names) with ordinality given (name, place) where details ->> name <> '' order by place limit 1
$$;

/* Does what was proposed, or what somebody made of it: `tags`, `title`, `description`, and `folderId`, which may be null for
   the top. A proposed title or description goes only to a file that has none. All of it happens, or nothing. */
create or replace function approve_ai_suggestion(p_suggestion_id uuid, p_overrides jsonb default '{}') returns void language plpgsql as $$
declare
  s ai_suggestions;
  tags text[];
  folder uuid;
begin
  select * into s from ai_suggestions where id = p_suggestion_id for update;
  if s.id is null or not exists (select from assets where id = s.asset_id and state <> 'deleted') then
    raise exception 'Suggestion not found' using errcode = 'P0002';
  end if;
  if s.status = 'approved' then return; end if;
  update ai_suggestions set status = 'approved' where id = s.id;
  if not found then raise exception 'You may not change this' using errcode = '42501'; end if;
  if s.suggestion_type = 'auto_tag' then
    tags := case when p_overrides ? 'tags' then texts_of(p_overrides -> 'tags') else s.suggested_tags end;
    perform change_asset_tags(s.workspace_id, array[s.asset_id], coalesce(tags, '{}'), '{}');
    insert into workspace_tags (workspace_id, name) select s.workspace_id, unnest(tags) on conflict do nothing;
  else
    folder := case when p_overrides ? 'folderId' then (p_overrides ->> 'folderId')::uuid else s.suggested_folder_id end;
    if folder is not null and not exists (select from folders where id = folder and deleted_at is null) then
      raise exception 'This folder was deleted' using errcode = '23503';
    end if;
    update assets set folder_id = folder where id = s.asset_id;
  end if;
  update assets set
    title = coalesce(nullif(p_overrides ->> 'title', ''), nullif(title, ''),
      internal.proposed(s.details, 'suggested_title', 'new_title', 'proposed_name')),
    description = coalesce(nullif(p_overrides ->> 'description', ''), nullif(description, ''),
      internal.proposed(s.details, 'suggested_description', 'new_description', 'proposed_description'))
  where id = s.asset_id;
end $$;
