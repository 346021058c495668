-- What a meeting asks of those who come by its link. Only who may change the meeting reads it; all others are asked for it.
create table if not exists meeting_passcodes (
  meeting_id uuid primary key,
  passcode text not null
);
call part_table('meeting_passcodes', 'meeting_id', 'meetings');
call read_only('meeting_passcodes');
call allow_only('meeting_passcodes', $$workspace_id in (select my_workspaces('members', 'contribute')) or (
  select true from meetings m where m.id = meeting_id and (select auth.uid()) in (m.host_id, m.created_by))$$);

-- Everybody in the workspace reads the settings.
call once('meeting_passcodes: out of the settings', $$
  insert into meeting_passcodes (meeting_id, workspace_id, passcode)
  select id, workspace_id, settings ->> 'passcode' from meetings where settings ->> 'passcode' <> '' on conflict do nothing;
  update meetings set settings = settings - 'passcode' where settings ? 'passcode'
$$);
alter table meetings drop constraint if exists meetings_open_settings,
  add constraint meetings_open_settings check (not settings ? 'passcode');
