/* Who is named in a project that was closed to them then. They hear of it once they may open it, however they were let in. */
create table if not exists internal.waiting_mentions (
  workspace_id uuid not null references workspaces on delete cascade,
  author uuid not null,
  kind text not null,
  record_id uuid not null,
  comment_id uuid,
  words text not null,
  person uuid not null,
  place text not null,
  link text,
  created_at timestamptz not null default now()
);
-- When it was last asked whether they may.
alter table internal.waiting_mentions add column if not exists looked_at timestamptz not null default now();
create index if not exists waiting_mentions_of on internal.waiting_mentions (workspace_id);
create unique index if not exists waiting_mentions_once
  on internal.waiting_mentions (record_id, person, comment_id) nulls not distinct;
grant select, insert, update, delete on internal.waiting_mentions to service_role;
grant select on internal.project_ids to service_role;
