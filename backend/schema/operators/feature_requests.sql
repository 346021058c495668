-- What people wish for that is not there yet. They write it through `feature-request-submit`, and operators read it.
create table if not exists feature_requests (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  email text not null,
  area text,
  source text,
  status text not null default 'new'
);
call platform_table('feature_requests', log => 'wish');
call set_rule('feature_requests', 'select', $$(select operator_may('enquiries.view'))$$);
call set_rule('feature_requests', 'update', $$(select operator_may('enquiries.edit'))$$);
call set_rule('feature_requests', 'insert', 'false');
create index if not exists feature_requests_time on feature_requests (created_at desc);
