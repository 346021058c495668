-- Each try to hand a print order to a provider, with its answer. The platform's people see why one failed; customers never do.
create table if not exists print_provider_submissions (
  id uuid primary key default gen_random_uuid(),
  order_id uuid not null,
  provider_id text not null,
  status text not null default 'sent',
  raw_response_json jsonb
);
call operators_table('print_provider_submissions', 'print_orders', log => '');
call read_only('print_provider_submissions');
call reference('print_provider_submissions', 'order_id', 'print_orders', 'cascade');
