-- How people begin here: journeys of steps, who is where on them, and who helps whom.
create table if not exists training_quizzes (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  -- Each has `question`, `options` and the place of the right one, which `training-quiz` keeps to itself.
  questions jsonb not null default '[]',
  passing_score int not null default 80,
  proctoring_enabled boolean not null default false
);
call managed_table('training_quizzes', 'hr');
call unrecorded('training_quizzes', 'questions of a course');

create table if not exists onboarding_journeys (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  audience text not null default 'all_members',
  template_kind text,
  -- Whoever is hired gets it.
  auto_assign boolean not null default true,
  completion_required boolean not null default true,
  estimated_duration_hours numeric
);
call managed_table('onboarding_journeys', 'hr', 'members');
call recorded('onboarding_journeys', 'onboarding_plan');

create table if not exists onboarding_steps (
  id uuid primary key default gen_random_uuid(),
  journey_id uuid not null,
  quiz_id uuid,
  -- welcome, meet_team, read_page, sign_document, watch_video, product_lesson, guided_tour, complete_quiz
  step_type text not null,
  title text not null,
  description text,
  video_url text,
  config jsonb,
  sort_order int not null default 0,
  is_required boolean not null default true
);
-- A page of the wiki that is read in this step.
alter table onboarding_steps add column if not exists page_id uuid;
call managed_table('onboarding_steps', 'hr', 'members');
call unrecorded('onboarding_steps', 'the plan tells them');
call reference('onboarding_steps', 'page_id', 'pages');
call reference('onboarding_steps', 'journey_id', 'onboarding_journeys', 'cascade');
call reference('onboarding_steps', 'quiz_id', 'training_quizzes');
create index if not exists onboarding_steps_video on onboarding_steps using hash (video_url);

/* The company's own video goes with the step that showed it. */
create or replace function internal.forget_step_video() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('remove-files', jsonb_build_object('bucket', 'journey-videos', 'names', jsonb_build_array(old.video_url)));
  return null;
end $$;
create or replace trigger forget_video after delete on onboarding_steps for each row
  when (old.video_url like '%/onboarding_steps/%') execute function internal.forget_step_video();
create or replace trigger forget_former_video after update of video_url on onboarding_steps for each row
  when (old.video_url like '%/onboarding_steps/%' and new.video_url is distinct from old.video_url) execute function internal.forget_step_video();

create table if not exists employee_onboarding (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  journey_id uuid not null,
  status text not null default 'not_started' check (status in ('not_started', 'in_progress', 'completed')),
  started_at timestamptz,
  completed_at timestamptz,
  due_date date
);
call managed_table('employee_onboarding', 'hr');
call unrecorded('employee_onboarding', 'the log of HR tells the end');
call reference('employee_onboarding', 'employee_id', 'employees', 'cascade');
call reference('employee_onboarding', 'journey_id', 'onboarding_journeys', 'cascade');
call allow_also('employee_onboarding', 'select', $$employee_id in (select my_records())$$);
create unique index if not exists employee_onboarding_once on employee_onboarding (employee_id, journey_id);

create table if not exists employee_onboarding_progress (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  journey_id uuid not null,
  step_id uuid not null,
  status text not null default 'in_progress' check (status in ('in_progress', 'completed')),
  time_seconds int not null default 0,
  score int,
  completed_at timestamptz
);
-- What somebody signed, with the words as they stood, and of a test whether a face was in view at which time.
-- How much of its film was watched or of its text came into view, in percent.
alter table employee_onboarding_progress add column if not exists signature jsonb, add column if not exists camera_checks jsonb,
  add column if not exists seen int;
call managed_table('employee_onboarding_progress', 'hr');
call unrecorded('employee_onboarding_progress', 'ticks of a list');
call reference('employee_onboarding_progress', 'employee_id', 'employees', 'cascade');
call reference('employee_onboarding_progress', 'journey_id', 'onboarding_journeys', 'cascade');
call reference('employee_onboarding_progress', 'step_id', 'onboarding_steps', 'cascade');
call allow_also('employee_onboarding_progress', 'select', $$employee_id in (select my_records())$$);
create unique index if not exists employee_onboarding_progress_once on employee_onboarding_progress (employee_id, step_id);

-- What others prepare for somebody who begins.
create table if not exists onboarding_tasks (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  title text not null,
  is_completed boolean not null default false
);
call managed_table('onboarding_tasks', 'hr');
call unrecorded('onboarding_tasks', 'ticks of a list');
call reference('onboarding_tasks', 'employee_id', 'employees', 'cascade');

create table if not exists buddy_assignments (
  id uuid primary key default gen_random_uuid(),
  new_hire_id uuid not null,
  buddy_id uuid not null
);
call managed_table('buddy_assignments', 'hr');
call unrecorded('buddy_assignments', 'a part of the first weeks, which their plan tells');
call reference('buddy_assignments', 'new_hire_id', 'employees', 'cascade');
call reference('buddy_assignments', 'buddy_id', 'employees', 'cascade');
call allow_also('buddy_assignments', 'select', $$new_hire_id in (select my_records()) or buddy_id in (select my_records())$$);
create unique index if not exists buddy_assignments_once on buddy_assignments (new_hire_id);

create table if not exists employee_goals (
  id uuid primary key default gen_random_uuid(),
  employee_id uuid not null,
  title text not null,
  description text,
  goal_type text not null default 'performance',
  target_value numeric,
  unit text,
  due_date date
);
alter table employee_goals add column if not exists category text, add column if not exists target_date date,
  add column if not exists status text not null default 'active', add column if not exists progress numeric not null default 0;
call managed_table('employee_goals', 'hr');
call recorded('employee_goals', 'employee_goal', 'title');
call reference('employee_goals', 'employee_id', 'employees', 'cascade');
call allow_also('employee_goals', 'select', $$employee_id in (select my_records())$$);

/* Whoever is to reach a goal, those above them and HR say that it is reached, or not yet. */
create or replace function reach_goal(p_goal_id uuid, p_is_reached boolean default true) returns void
language plpgsql security definer set search_path = public as $$
begin
  update employee_goals set status = case when p_is_reached then 'completed' else 'active' end
  where id = p_goal_id and (employee_id in (select my_records()) or employee_id in (select employee_id from my_people())
    or workspace_id in (select my_workspaces('hr', 'manage')));
  if not found then raise exception 'This goal is not yours to change' using errcode = '42501'; end if;
end $$;

/* The membership knows whether its person has done all of theirs. */
create or replace function follow_onboarding() returns trigger language plpgsql security definer set search_path = public as $$
declare is_done boolean := not exists (select from employee_onboarding where employee_id = new.employee_id and status <> 'completed');
begin
  update memberships m set member_onboarding_completed = is_done from employees e
  where e.id = new.employee_id and m.workspace_id = e.workspace_id and m.user_id = e.user_id and m.member_onboarding_completed is distinct from is_done;
  return null;
end $$;
create or replace trigger follow_onboarding after insert or update of status on employee_onboarding for each row execute function follow_onboarding();

/* A journey with its steps and the questions at its end, or nothing of it. */
create or replace function create_journey(p_workspace_id uuid, p_id uuid, p_journey jsonb, p_steps jsonb, p_questions jsonb default '[]') returns void
language plpgsql set search_path = public as $$
declare quiz uuid;
begin
  insert into onboarding_journeys (id, workspace_id, name, description, template_kind, estimated_duration_hours)
  values (p_id, p_workspace_id, p_journey ->> 'name', p_journey ->> 'description', p_journey ->> 'template_kind', (p_journey ->> 'estimated_duration_hours')::numeric);
  if jsonb_array_length(p_questions) > 0 then
    insert into training_quizzes (workspace_id, title, questions) values (p_workspace_id, p_journey ->> 'name', p_questions) returning id into quiz;
  end if;
  insert into onboarding_steps (workspace_id, journey_id, quiz_id, step_type, title, description, video_url, config, sort_order, is_required)
  select p_workspace_id, p_id, case s ->> 'step_type' when 'complete_quiz' then quiz end, s ->> 'step_type', s ->> 'title', s ->> 'description', s ->> 'video_url',
    s -> 'config', place - 1, coalesce((s ->> 'is_required')::boolean, true)
  from jsonb_array_elements(p_steps) with ordinality step(s, place);
end $$;

/* Writes a journey anew with all its steps. Those that it no longer has go, with what people did there. */
create or replace function save_journey(p_id uuid, p_journey jsonb, p_steps jsonb) returns void language plpgsql set search_path = public as $$
declare
  workspace uuid;
  s jsonb;
  place int := 0;
  quiz uuid;
begin
  update onboarding_journeys set name = p_journey ->> 'name', description = nullif(p_journey ->> 'description', ''),
    estimated_duration_hours = (p_journey ->> 'estimated_duration_hours')::numeric, auto_assign = (p_journey ->> 'auto_assign')::boolean
  where id = p_id returning workspace_id into workspace;
  if not found then raise exception 'Only HR can change journeys' using errcode = '42501'; end if;
  delete from onboarding_steps where journey_id = p_id and id not in (select (step ->> 'id')::uuid from jsonb_array_elements(p_steps) step);
  for s in select value from jsonb_array_elements(p_steps) loop
    quiz := null;
    if s ->> 'step_type' = 'complete_quiz' then
      quiz := coalesce((select quiz_id from onboarding_steps where id = (s ->> 'id')::uuid and journey_id = p_id), gen_random_uuid());
      insert into training_quizzes (id, workspace_id, title, questions, passing_score, proctoring_enabled)
      values (quiz, workspace, s ->> 'title', s -> 'questions', (s ->> 'passing_score')::int, (s ->> 'proctoring_enabled')::boolean)
      on conflict (id) do update set title = excluded.title, questions = excluded.questions, passing_score = excluded.passing_score,
        proctoring_enabled = excluded.proctoring_enabled;
    end if;
    insert into onboarding_steps (id, workspace_id, journey_id, quiz_id, page_id, step_type, title, video_url, config, sort_order, is_required)
    values ((s ->> 'id')::uuid, workspace, p_id, quiz, (s ->> 'page_id')::uuid, s ->> 'step_type', s ->> 'title', s ->> 'video_url', s -> 'config', place,
      coalesce((s ->> 'is_required')::boolean, true))
    on conflict (id) do update set quiz_id = excluded.quiz_id, page_id = excluded.page_id, step_type = excluded.step_type, title = excluded.title,
      description = null, video_url = excluded.video_url, config = excluded.config, sort_order = excluded.sort_order, is_required = excluded.is_required
      where onboarding_steps.journey_id = p_id;
    place := place + 1;
  end loop;
  -- Who lacked only what is gone has done all of it.
  update employee_onboarding o set status = 'completed', completed_at = now() where journey_id = p_id and status = 'in_progress'
    and not exists (select from onboarding_steps st where st.journey_id = p_id and st.is_required and not exists (
      select from employee_onboarding_progress p where p.step_id = st.id and p.employee_id = o.employee_id and p.status = 'completed'));
end $$;

/* Whoever is hired, or comes back, gets the journeys for everybody, with thirty days for them. */
create or replace function hand_out_journeys() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not loads_samples() then
    insert into employee_onboarding (workspace_id, employee_id, journey_id, due_date)
    select new.workspace_id, new.id, id, coalesce(new.start_date, current_date) + 30 from onboarding_journeys
    where workspace_id = new.workspace_id and auto_assign on conflict (employee_id, journey_id) do nothing;
  end if;
  return null;
end $$;
create or replace trigger hand_out_journeys after insert on employees for each row
  when (new.employment_status is distinct from 'terminated') execute function hand_out_journeys();
create or replace trigger hand_out_journeys_again after update of employment_status on employees for each row
  when (new.employment_status = 'active' and old.employment_status is distinct from 'active') execute function hand_out_journeys();

/* A journey for everybody reaches those, too, whose thirty days have not passed yet. */
create or replace function hand_out_journey() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if not loads_samples() then
    insert into employee_onboarding (workspace_id, employee_id, journey_id, due_date)
    select workspace_id, id, new.id, coalesce(start_date, created_at::date) + 30 from employees
    where workspace_id = new.workspace_id and employment_status is distinct from 'terminated' and coalesce(start_date, created_at::date) + 30 >= current_date
    on conflict (employee_id, journey_id) do nothing;
  end if;
  return null;
end $$;
create or replace trigger hand_out_journey after insert or update of auto_assign on onboarding_journeys for each row
  when (new.auto_assign) execute function hand_out_journey();

/* Keeps how far somebody is, and ends their journey with its last step. */
create or replace function internal.keep_step(employee employees, step onboarding_steps, seconds int, is_done boolean, result int default null) returns void
language plpgsql security definer set search_path = public as $$
begin
  insert into employee_onboarding_progress (workspace_id, employee_id, journey_id, step_id, status, time_seconds, score, completed_at)
  values (step.workspace_id, employee.id, step.journey_id, step.id, case when is_done then 'completed' else 'in_progress' end, seconds, result, case when is_done then now() end)
  on conflict (employee_id, step_id) do update set time_seconds = employee_onboarding_progress.time_seconds + excluded.time_seconds,
    score = greatest(employee_onboarding_progress.score, excluded.score),
    status = case when employee_onboarding_progress.status = 'completed' then 'completed' else excluded.status end,
    completed_at = coalesce(employee_onboarding_progress.completed_at, excluded.completed_at);
  insert into employee_onboarding (workspace_id, employee_id, journey_id, status, started_at)
  values (step.workspace_id, employee.id, step.journey_id, 'in_progress', now())
  on conflict (employee_id, journey_id) do update set status = 'in_progress', started_at = coalesce(employee_onboarding.started_at, now())
    where employee_onboarding.status = 'not_started';
  if is_done and not exists (select from onboarding_steps s where s.journey_id = step.journey_id and s.is_required and not exists (
      select from employee_onboarding_progress p where p.step_id = s.id and p.employee_id = employee.id and p.status = 'completed')) then
    update employee_onboarding set status = 'completed', completed_at = now() where employee_id = employee.id and journey_id = step.journey_id and status <> 'completed';
    if found then
      perform internal.note_hr(step.workspace_id, 'ONBOARDING_COMPLETED', employee.id, 'onboarding_journey', step.journey_id);
    end if;
  end if;
end $$;
revoke execute on function internal.keep_step from public;
grant execute on function internal.keep_step to service_role;

/* People go on in their own name. A quiz is passed by its answers alone, and what is to be signed by a signature. */
drop function if exists record_step(uuid, int, boolean), record_step(uuid, int, boolean, text);
create or replace function record_step(p_step_id uuid, p_seconds int default 0, p_is_done boolean default false, p_signature text default null,
  p_seen int default null) returns void
language plpgsql security definer set search_path = public as $$
declare step onboarding_steps; me employees;
begin
  select * into step from onboarding_steps where id = p_step_id and workspace_id in (select my_workspaces());
  select * into me from employees where workspace_id = step.workspace_id and user_id = auth.uid();
  if me.id is null then raise exception 'You have no record in HR yet' using errcode = '42501'; end if;
  if p_is_done and step.step_type = 'sign_document' and (coalesce(p_signature, '') not like 'data:image/png;base64,%' or length(p_signature) > 500000)
    and not exists (select from employee_onboarding_progress where employee_id = me.id and step_id = step.id and signature is not null) then
    raise exception 'Sign it first';
  end if;
  perform internal.keep_step(me, step, greatest(0, least(3600, p_seconds)), p_is_done and step.step_type <> 'complete_quiz');
  update employee_onboarding_progress set seen = p_seen
  where employee_id = me.id and step_id = step.id and p_seen between coalesce(seen + 1, 0) and 100;
  if p_is_done and step.step_type = 'sign_document' then
    update employee_onboarding_progress set signature = jsonb_build_object('image', p_signature, 'title', step.title, 'text',
      concat_ws(E'\n\n', step.config ->> 'markdown', (select plain_text from pages where id = step.page_id)))
    where employee_id = me.id and step_id = step.id and signature is null;
  end if;
end $$;
