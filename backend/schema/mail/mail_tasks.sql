-- What somebody has to do about their mail: a private list, apart from the tasks of projects.
create table if not exists mail_tasks (
  id uuid primary key default gen_random_uuid(),
  title text not null check (btrim(title) <> ''),
  description text,
  completed boolean not null default false,
  due_date timestamptz,
  priority text check (priority in ('low', 'medium', 'high')),
  linked_email_id uuid,
  sort_order int not null default 0
);
call own_table('mail_tasks');
call reference('mail_tasks', 'linked_email_id', 'mail_messages');
create index if not exists mail_tasks_order on mail_tasks (workspace_id, user_id, sort_order);

/* Puts the caller's tasks into this order. */
create or replace function order_mail_tasks(p_ids uuid[]) returns void language sql as $$
  update mail_tasks t set sort_order = place from unnest(p_ids) with ordinality wanted (id, place)
  where t.id = wanted.id and t.sort_order <> place
$$;
