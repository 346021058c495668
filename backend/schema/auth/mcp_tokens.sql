-- Applications that ask to read here as a person. Anybody may name one: those to which nobody agrees are forgotten.
create table if not exists mcp_clients (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  return_addresses text[] not null,
  -- When somebody first agreed.
  agreed_at timestamptz
);
call stamped_table('mcp_clients');

/* What a person has agreed to: an assistant reads as they do, in one workspace, as far as `scopes` says. It begins with a code, which its
   application exchanges once. Tokens are no part of the row: they follow from its id and the key of this backend. */
create table if not exists mcp_tokens (
  id uuid primary key default gen_random_uuid(),
  client_id uuid not null,
  user_id uuid not null,
  scopes text[] not null,
  return_address text not null,
  code_hash text unique,
  code_challenge text,
  token_number int not null default 0,
  replaced jsonb not null default '{}',
  connected_at timestamptz,
  last_used_at timestamptz,
  revoked_at timestamptz
);
call closed_table('mcp_tokens');
call reference('mcp_tokens', 'client_id', 'mcp_clients', 'cascade');
call reference('mcp_tokens', 'user_id', 'profiles', 'cascade');

/* Whoever leaves a workspace takes along what read there in their name, and does not find it again when they come back. */
create or replace function end_assistants() returns trigger language plpgsql security definer set search_path = public as $$
begin
  delete from service_tokens where workspace_id = old.workspace_id and created_by = old.user_id and permissions ? 'mcp';
  delete from mcp_tokens where workspace_id = old.workspace_id and user_id = old.user_id;
  return null;
end $$;
create or replace trigger end_assistants after update on memberships for each row
when (is_live(old) is distinct from is_live(new)) execute function end_assistants();
create or replace trigger end_assistants_of_deleted after delete on memberships for each row execute function end_assistants();
