-- What people in a meeting wrote down as agreed, for each time that it was held. It moves into the recording as soon as there is one.
create table if not exists meeting_promises (
  id uuid primary key default gen_random_uuid(),
  meeting_id uuid not null,
  held_at timestamptz not null,
  item jsonb not null
);
call part_table('meeting_promises', 'meeting_id', 'meetings');
call read_only('meeting_promises');
create unique index if not exists meeting_promises_once on meeting_promises (meeting_id, held_at, (item ->> 'id'));
create index if not exists meeting_promises_task on meeting_promises ((item ->> 'taskId'));

/* What was written down where the signed-in person was there at that time, or was the host. */
create or replace function my_noted_promises() returns setof uuid language sql stable security definer set search_path = public rows 100 as $$
  select p.id from internal.visits() v join meeting_promises p using (meeting_id)
  where v.user_id = auth.uid() and coalesce(v.left_at, 'infinity') >= p.held_at and v.joined_at <= p.created_at + interval '4 hours'
  union
  select p.id from meetings m join meeting_promises p on p.meeting_id = m.id where m.host_id = auth.uid()
$$;
call allow_only('meeting_promises', 'id in (select my_noted_promises()) and workspace_id in (select my_workspaces())');

/* A meeting that the signed-in person hosts, or in which they were the last time; it is held until the end of the transaction. */
create or replace function internal.hold_meeting(p_id uuid) returns meetings language plpgsql security definer set search_path = public as $$
declare held meetings;
begin
  select * into held from meetings m where id = p_id and workspace_id in (select my_workspaces()) and (host_id = auth.uid() or exists (
    select from internal.visits() v where v.meeting_id = m.id and v.user_id = auth.uid() and coalesce(v.left_at, 'infinity') >= m.started_at))
  for update;
  if held.id is null then raise exception 'You were not in this meeting' using errcode = '42501'; end if;
  return held;
end $$;

/* Whether a recording is one of its meeting: anybody may say so of theirs, but only who was there or is the host has recorded it. */
create or replace function internal.is_of_meeting(r notetaker_transcriptions) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select from meetings m where m.id = r.meeting_id and m.host_id = r.user_id)
    or exists (select from internal.visits() v where v.meeting_id = r.meeting_id and v.user_id = r.user_id)
$$;

/* The recording of a meeting the last time that it was held, once it is stored. */
create or replace function internal.recording_of(m meetings) returns uuid language sql stable security definer set search_path = public as $$
  select id from notetaker_transcriptions r
  where meeting_id = m.id and coalesce(ended_at, created_at) >= m.started_at and internal.is_of_meeting(r)
  order by created_at desc limit 1
$$;

/* Makes a task of something agreed, for whoever is named there, or else for `author`. Answers the item, which then knows both. */
create or replace function internal.promised_task(item jsonb, workspace uuid, author uuid, recording uuid) returns jsonb
language plpgsql security definer set search_path = public as $$
declare
  person uuid;
  task uuid;
begin
  -- Of two who are called the same nobody knows which one was meant.
  select case when count(*) = 1 then min(user_id::text)::uuid end into person from (
    select m.user_id, lower(item ->> 'assignee') is distinct from lower(p.display_name) as is_first_name,
      bool_or(lower(item ->> 'assignee') = lower(p.display_name)) over () as has_whole_name
    from memberships m join profiles p on p.user_id = m.user_id
    where m.workspace_id = workspace and is_live(m) and (m.user_id::text = item ->> 'assigneeId'
      or coalesce(item ->> 'assigneeId', '') = '' and coalesce(item ->> 'assignee', '') <> ''
        and lower(item ->> 'assignee') in (lower(p.display_name), lower(split_part(p.display_name, ' ', 1))))
  ) named where has_whole_name is not true or not is_first_name;
  insert into hub_tasks (workspace_id, title, priority, due_date, assigned_to, created_by, linked_recording_id, source)
  values (workspace, item ->> 'text', coalesce(item ->> 'priority', 'medium'),
    case when item ->> 'dueDate' ~ '^\d{4}-\d\d-\d\d$' then (item ->> 'dueDate')::date end, coalesce(person, author), author, recording, 'meeting')
  returning id into task;
  return item || jsonb_build_object('taskId', task, 'assigneeId', coalesce(person, author));
end $$;

/* Writes down what was agreed in a meeting. What a colleague is to do is a task of theirs at once. */
create or replace function note_promise(p_meeting_id uuid, p_item jsonb) returns void
language plpgsql security definer set search_path = public as $$
declare
  m meetings := internal.hold_meeting(p_meeting_id);
  recording uuid := internal.recording_of(m);
  noted jsonb := (select jsonb_object_agg(key, value) from jsonb_each(p_item)
    where key in ('id', 'text', 'type', 'priority', 'dueDate', 'assignee', 'assigneeId', 'taskId', 'completed', 'projectId', 'projectName'));
begin
  if coalesce(trim(noted ->> 'text'), '') = '' or length(noted::text) > 4000 or coalesce(noted ->> 'id', '') = '' then
    raise exception 'Write down what was agreed';
  end if;
  if exists (select from promises_of_meeting(m.id) p where p.item ->> 'id' = noted ->> 'id') then return; end if;
  if noted ->> 'assigneeId' is not null and noted ->> 'taskId' is null and m.workspace_id in (select my_workspaces('projects', 'contribute')) then
    noted := internal.promised_task(noted, m.workspace_id, auth.uid(), recording);
  end if;
  if recording is null then
    insert into meeting_promises (workspace_id, meeting_id, held_at, item, created_by)
    values (m.workspace_id, m.id, coalesce(m.started_at, now()), noted, auth.uid());
  else
    update notetaker_transcriptions set action_items = coalesce(action_items, '[]') || jsonb_build_array(noted) where id = recording;
  end if;
end $$;

/* What was agreed the last time that a meeting was held, and in which recording it stands by now. */
create or replace function promises_of_meeting(p_meeting_id uuid) returns table (recording_id uuid, item jsonb)
language sql stable security definer set search_path = public as $$
  with m as (select * from meetings where id = p_meeting_id and workspace_id in (select my_workspaces()))
  (select null::uuid, p.item from m join meeting_promises p on p.meeting_id = m.id and p.held_at = m.started_at
   where p.id in (select my_noted_promises()) order by p.created_at)
  union all
  select r.id, one from m join notetaker_transcriptions r on r.id = internal.recording_of(m)
    cross join lateral jsonb_array_elements(coalesce(r.action_items, '[]')) one
  where r.user_id = auth.uid() or r.id in (select my_heard_recordings())
$$;

/* Changes one of them, wherever it stands by now; without changes it is taken out, with its task. `p_held_at` names a former time. */
create or replace function change_promise(p_meeting_id uuid, p_item text, p_changes jsonb default null, p_held_at timestamptz default null)
returns void language plpgsql security definer set search_path = public as $$
declare
  m meetings := internal.hold_meeting(p_meeting_id);
  changes jsonb := (select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(p_changes)
    where key in ('completed', 'dueDate', 'assignee', 'assigneeId', 'taskId', 'projectId', 'projectName'));
  noted meeting_promises;
  recording notetaker_transcriptions;
  task text;
begin
  select * into noted from meeting_promises
  where meeting_id = m.id and held_at = coalesce(p_held_at, m.started_at) and item ->> 'id' = p_item for update;
  if noted.id is null then
    select * into recording from notetaker_transcriptions
    where id = internal.recording_of(m) and action_items @> jsonb_build_array(jsonb_build_object('id', p_item)) for update;
    if recording.id is null then raise exception 'This item no longer exists' using errcode = 'P0002'; end if;
  end if;
  if p_changes is not null then
    update meeting_promises set item = item || changes where id = noted.id;
    update notetaker_transcriptions set action_items = (
      select jsonb_agg(case when one ->> 'id' = p_item then one || changes else one end order by place)
      from jsonb_array_elements(action_items) with ordinality items (one, place)) where id = recording.id;
    return;
  end if;
  task := coalesce(noted.item ->> 'taskId', (
    select one ->> 'taskId' from jsonb_array_elements(recording.action_items) one where one ->> 'id' = p_item));
  delete from meeting_promises where id = noted.id;
  update notetaker_transcriptions set action_items = (
    select coalesce(jsonb_agg(one order by place), '[]') from jsonb_array_elements(action_items) with ordinality items (one, place)
    where one ->> 'id' <> p_item) where id = recording.id;
  update hub_tasks set deleted_at = now()
  where id = internal.id_in(task) and created_by = auth.uid() and source = 'meeting' and status <> 'done' and deleted_at is null;
end $$;

/* A recording takes over what was written down in its meeting, before anything else is found in it. */
create or replace function internal.take_promises(recording uuid) returns void language plpgsql security definer set search_path = public as $$
declare taken jsonb;
begin
  with moved as (
    delete from meeting_promises p using notetaker_transcriptions r
    where r.id = recording and p.meeting_id = r.meeting_id and internal.is_visit_of(r, p.held_at, p.created_at)
      and internal.is_of_meeting(r)
    returning p.item, p.created_at)
  select jsonb_agg(item order by created_at) into taken from moved;
  if taken is null then return; end if;
  update notetaker_transcriptions r set action_items = taken || coalesce((
    select jsonb_agg(one) from jsonb_array_elements(r.action_items) one
    where not taken @> jsonb_build_array(jsonb_build_object('id', one -> 'id'))), '[]') where id = recording;
  update hub_tasks set linked_recording_id = recording where id in (select internal.id_in(one ->> 'taskId') from jsonb_array_elements(taken) one);
end $$;

/* Where the form of the meeting wants tasks, what was written down becomes some at its end, recorded or not. */
create or replace function internal.end_promises() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if exists (select from mail_calendar_events where meeting_id = new.id and follow_up_task_enabled) then
    update meeting_promises set item = internal.promised_task(item, workspace_id, coalesce(created_by, new.host_id), null)
    where meeting_id = new.id and item ->> 'taskId' is null and item ->> 'type' is distinct from 'decision'
      and item ->> 'completed' is distinct from 'true';
  end if;
  return null;
end $$;
create or replace trigger end_promises after update of status on meetings for each row
  when (old.status = 'live' and new.status <> 'live') execute function internal.end_promises();

create or replace function internal.keep_noted_promise() returns trigger language plpgsql security definer set search_path = public as $$
begin
  update meeting_promises set item = internal.promise_with(item, new) where coalesce(item ->> 'taskId', item ->> 'binnedTaskId') = new.id::text;
  return null;
end $$;
create or replace trigger keep_noted_promise after update on hub_tasks for each row
  when ((new.status = 'done') <> (old.status = 'done') or new.assigned_to is distinct from old.assigned_to
    or (new.deleted_at is null) <> (old.deleted_at is null)) execute function internal.keep_noted_promise();
create index if not exists meeting_promises_task on meeting_promises ((coalesce(item ->> 'taskId', item ->> 'binnedTaskId')));
revoke execute on function internal.is_of_meeting, internal.recording_of, internal.hold_meeting, internal.promised_task, internal.take_promises
  from public, anon, authenticated;
grant execute on function internal.take_promises to service_role;
