-- A week in which somebody looks for a time with people outside. Its link leads them to a page where they mark their hours.
create table if not exists mail_scheduling_sessions (
  id uuid primary key default gen_random_uuid(),
  title text not null default '',
  first_day date not null,
  timezone text not null default 'UTC',
  -- Whom the organiser has asked. Others may have the link, too.
  invited text[] not null default '{}',
  -- Who comes from the company: they are in the meeting that is planned in the end.
  colleagues uuid[] not null default '{}'
);
-- What the organiser had already written about the event.
alter table mail_scheduling_sessions add column if not exists event_form jsonb not null default '{}';
call workspace_table('mail_scheduling_sessions', 'everyone');
call allow_only('mail_scheduling_sessions', 'created_by = (select auth.uid())');
-- Answers can change until the week is over.
call when_forgotten('mail_scheduling_sessions', 'nameless',
  link => $$select s.id, c.id from hub_contacts c join mail_scheduling_sessions s on s.workspace_id = c.workspace_id
    and mail_key(c.email) in (select mail_key(one) from unnest(invited) one)$$,
  clears => $$invited = array(select one from unnest(invited) one where mail_key(one) <> all (select mail_key(word) from unnest(found.words) word))$$);
call linked('mail_scheduling_sessions', 'times', condition => 'first_day > current_date - 7');

-- The hours that suit somebody: a list of `start` and `end`, one hour each. One answer for each address.
create table if not exists mail_group_participants (
  id uuid primary key default gen_random_uuid(),
  session_id uuid not null,
  name text not null,
  email text not null,
  timezone text not null default 'UTC',
  available_slots jsonb not null default '[]'
);
call part_table('mail_group_participants', 'session_id', 'mail_scheduling_sessions');
call read_only('mail_group_participants');
call when_forgotten('mail_group_participants', 'gone', address => 'mail_key(email)', name => 'name');
create unique index if not exists mail_group_participants_once on mail_group_participants (session_id, lower(email));
