-- The jobs that a workspace has to give, with their ads and the stages through which candidates go.
create table if not exists pipeline_templates (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  stages text[] not null default '{}'
);
call managed_table('pipeline_templates', 'hr');
call unrecorded('pipeline_templates', 'stages for a new posting');

create table if not exists job_requisitions (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  department text,
  location text,
  employment_type text not null default 'full_time',
  experience_level text,
  entity_id uuid,
  -- Whose stages it begins with; without one they are the usual ones.
  template_id uuid,
  ad_style text,
  ad_content text,
  description text,
  requirements text,
  benefits text,
  salary_min numeric(18,4),
  salary_max numeric(18,4),
  salary_currency text not null default 'USD',
  referral_bonus numeric(18,4),
  positions_count int not null default 1 check (positions_count > 0),
  candidate_count int not null default 0,
  -- "open" is another word for "published".
  status text not null default 'draft' check (status in ('draft', 'open', 'published', 'closed'))
);
-- For how long the pay is meant, as with employees.
alter table job_requisitions add column if not exists salary_frequency text not null default 'annual'
  check (salary_frequency in ('annual', 'monthly', 'weekly', 'hourly'));
call managed_table('job_requisitions', 'hr');
call recorded('job_requisitions', 'job_posting', 'title', log => 'recruitment');
call reference('job_requisitions', 'entity_id', 'equity_entities');
call reference('job_requisitions', 'template_id', 'pipeline_templates');
call fills_page('job_requisitions', '/hr/recruitment');
call fills_app('job_requisitions', 'recruitment');

create table if not exists recruitment_pipeline_stages (
  id uuid primary key default gen_random_uuid(),
  requisition_id uuid not null,
  name text not null,
  stage_order int not null
);
call managed_table('recruitment_pipeline_stages', 'hr');
call unrecorded('recruitment_pipeline_stages', 'stages of a posting');
call reference('recruitment_pipeline_stages', 'requisition_id', 'job_requisitions', 'cascade');

create or replace function begin_stages() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if loads_samples() then return null; end if;
  insert into recruitment_pipeline_stages (workspace_id, requisition_id, name, stage_order)
  select new.workspace_id, new.id, name, place
  from unnest(coalesce((select nullif(stages, '{}') from pipeline_templates where id = new.template_id), '{Applied,Screening,Interview,Offer}'))
    with ordinality stage(name, place);
  return null;
end $$;
create or replace trigger begin_stages after insert on job_requisitions for each row execute function begin_stages();

/* One line for the log of the workspace, which those who run HR read. */
create or replace function internal.log_recruitment(workspace uuid, kind text, event text, record uuid, name text, facts jsonb) returns void
language sql security definer set search_path = public as $$
  insert into activity_log (workspace_id, user_id, action, details)
  select workspace, auth.uid(), kind || '_' || event, jsonb_build_object('category', 'recruitment', 'entity_type', kind, 'entity_id', record,
    'entity_name', name) || facts || coalesce((select jsonb_build_object('actor_name', display_name, 'actor_email', email) from profiles where user_id = auth.uid()), '{}')
  where not loads_samples() and exists (select from workspaces where id = workspace)
$$;
revoke execute on function internal.log_recruitment from public;

create or replace function log_job_posting() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if tg_op = 'DELETE' then
    perform internal.log_recruitment(old.workspace_id, 'job_posting', 'deleted', old.id, old.title, jsonb_build_object('status_at_delete', old.status));
  else
    perform internal.log_recruitment(new.workspace_id, 'job_posting', case when new.status = old.status then 'updated'
      when new.status in ('open', 'published') then 'published' when new.status = 'closed' then 'closed' else 'updated' end,
      new.id, new.title, jsonb_build_object('status', new.status));
  end if;
  return null;
end $$;
create or replace trigger log_job_posting after delete or update of title, status, ad_content, salary_min, salary_max, salary_frequency on job_requisitions
  for each row execute function log_job_posting();

-- Where ads are sent. The addresses often hold a key, so only HR reads them.
create table if not exists job_board_settings (
  id uuid primary key default gen_random_uuid(),
  board text not null,
  webhook_url text not null
);
call managed_table('job_board_settings', 'hr');
call unrecorded('job_board_settings', 'where postings appear');
create unique index if not exists job_board_settings_once on job_board_settings (workspace_id, board);

/* What people outside see above the jobs. HR decides that, also without a right to the other settings. */
create or replace function save_careers_page(p_workspace_id uuid, p_page jsonb) returns void language plpgsql security definer set search_path = public as $$
begin
  update workspaces set settings = merged_settings(settings, jsonb_build_object('careers_page', jsonb_build_object(
    'is_open', coalesce((p_page ->> 'is_open')::boolean, false), 'company_name', left(p_page ->> 'company_name', 200),
    'logo_url', left(p_page ->> 'logo_url', 2000), 'intro', left(p_page ->> 'intro', 4000))))
  where id = p_workspace_id and id in (select my_workspaces('hr', 'manage'));
  if not found then raise exception 'Only HR can change the careers page' using errcode = '42501'; end if;
end $$;
