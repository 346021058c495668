-- Events of members.
create table if not exists mail_calendar_events (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  timezone text,
  location text,
  color text,
  notes text,
  category text,
  calendar_id text,
  origin text,
  visibility text,
  busy_status text,
  recurrence text,
  meeting_provider text,
  meeting_code text,
  meeting_link text,
  user_id uuid,
  meeting_id uuid,
  project_id uuid,
  crm_contact_id uuid,
  deal_id uuid,
  task_id uuid,
  time_entry_id uuid,
  reminder_minutes int,
  all_day boolean default false,
  track_time boolean default false,
  is_billable boolean default false,
  recording_enabled boolean default false,
  transcript_enabled boolean default false,
  ai_notes_enabled boolean default false,
  summary_enabled boolean default false,
  knowledge_base_sync_enabled boolean default false,
  follow_up_task_enabled boolean default false,
  start_time timestamptz not null,
  end_time timestamptz not null,
  invitee_emails text[],
  optional_invitee_keys text[],
  invited_member_ids uuid[],
  attendees jsonb
);
call own_table('mail_calendar_events');
call allow_also('mail_calendar_events', 'select', '(select auth.uid()) = any (invited_member_ids) and workspace_id in (select my_workspaces())');
call reference('mail_calendar_events', 'meeting_id', 'meetings');
call reference('mail_calendar_events', 'project_id', 'projects');
call reference('mail_calendar_events', 'crm_contact_id', 'hub_contacts');
call reference('mail_calendar_events', 'deal_id', 'hub_deals');
call reference('mail_calendar_events', 'task_id', 'hub_tasks');
call reference('mail_calendar_events', 'time_entry_id', 'time_entries');

create table if not exists mail_calendar_event_invitees (
  id uuid primary key default gen_random_uuid(),
  invitee_email text,
  invitee_name text,
  status text,
  response_token text,
  event_id uuid not null,
  invitee_user_id uuid,
  responded_at timestamptz,
  notified_at timestamptz,
  proposed_start timestamptz,
  proposed_end timestamptz
);
call part_table('mail_calendar_event_invitees', 'event_id', 'mail_calendar_events');
call reference('mail_calendar_event_invitees', 'invitee_user_id', 'profiles', 'cascade');
