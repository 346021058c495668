-- Tickets that report the same. How many there are, how urgent that is and whether it is a warning follows from the tickets.
create table if not exists ticket_groups (
  id uuid primary key default gen_random_uuid(),
  status text not null default 'active' check (status in ('active', 'resolved')),
  is_workspace_warning boolean not null default false,
  ticket_count int not null default 0,
  escalated_priority text
);
call workspace_table('ticket_groups', 'support');
call set_rule('ticket_groups', 'insert', 'false');
call set_rule('ticket_groups', 'delete', 'false');

-- When tickets count as alike, from how many on their group is more urgent than each of them, and from how many on it warns.
create table if not exists ticket_grouping_settings (
  id uuid primary key default gen_random_uuid(),
  similarity_threshold numeric not null default 0.3 check (similarity_threshold between 0.1 and 0.9),
  escalate_from int not null default 5 check (escalate_from >= 2),
  warn_from int not null default 10 check (warn_from >= 2)
);
call workspace_table('ticket_grouping_settings', 'support');
call set_rule('ticket_grouping_settings', 'insert', rows_of('support', 'manage'));
call set_rule('ticket_grouping_settings', 'update', rows_of('support', 'manage'));
call set_rule('ticket_grouping_settings', 'delete', rows_of('support', 'manage'));
create unique index if not exists ticket_grouping_settings_once on ticket_grouping_settings (workspace_id);
