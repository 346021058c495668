-- Ideas for content, and by when somebody makes them.
create table if not exists content_calendar_items (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  content_type text not null default 'general',
  status text not null default 'idea',
  priority text not null default 'medium',
  due_date date,
  notes text
);
call workspace_table('content_calendar_items', 'marketing');
call fills_page('content_calendar_items', '/create/content-planner');
create index if not exists content_calendar_items_due on content_calendar_items (workspace_id, due_date);
