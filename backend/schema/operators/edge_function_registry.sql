-- The functions of the backend. The server writes them down at its start, with whether they ask AI and whether that leaves a trace:
-- "logged", "missing", or "none" for those that ask nothing.
create table if not exists edge_function_registry (
  function_slug text primary key,
  display_name text not null,
  category text,
  last_health_status text,
  uses_ai_gateway boolean not null default false,
  ai_logging_status text not null default 'none'
);
call platform_table('edge_function_registry');
call read_only('edge_function_registry');
call set_rule('edge_function_registry', 'select', $$(select sees_platform()) or (select operator_may('functions.view'))$$);
