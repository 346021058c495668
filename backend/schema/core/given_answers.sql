/* What a function answered to a request, for attempts that come after a lost answer. */
create table if not exists internal.given_answers (
  user_id uuid not null,
  request_id uuid not null,
  answer jsonb,
  begun_at timestamptz not null default now(),
  primary key (user_id, request_id)
);
grant select, insert, update, delete on internal.given_answers to service_role;
