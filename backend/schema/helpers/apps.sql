-- When a workspace uses an app: a choice of apps then leaves it on. The tables whose records are made on its pages say so:
--   call fills_app('time_entries', 'time-attendance');
create schema if not exists internal;
create table if not exists internal.app_tables (source text, app_id text, condition text not null, primary key (source, app_id));

/* Only rows of the table that meet the condition count. */
create or replace procedure fills_app(t text, app text, condition text default 'true') language sql as $$
  insert into internal.app_tables values (t, app, condition)
  on conflict on constraint app_tables_pkey do update set condition = excluded.condition
$$;
