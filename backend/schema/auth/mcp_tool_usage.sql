-- What assistants have called, also in vain, without what they asked or were answered. `credential` is the name of the token, or of the
-- application to which the person agreed.
create table if not exists mcp_tool_usage (
  id uuid primary key default gen_random_uuid(),
  tool text not null,
  ok boolean not null,
  duration_ms int not null,
  credential text not null,
  user_id uuid,
  error text
);
call workspace_table('mcp_tool_usage', 'admin');
call read_only('mcp_tool_usage');
call reference('mcp_tool_usage', 'user_id', 'profiles');
