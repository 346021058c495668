-- One row for thing and address.
create table if not exists external_shares (
  id uuid primary key default gen_random_uuid(),
  resource_type text not null,
  resource_id text not null,
  shared_with_email text not null,
  permission text,
  message text,
  shared_by uuid,
  share_link_id uuid
);
call workspace_table('external_shares', 'members');
call allow_also('external_shares', 'insert', is_mine('shared_by'));
call allow_also('external_shares', 'update', is_mine('shared_by'));
call allow_also('external_shares', 'delete', is_mine('shared_by'));
call reference('external_shares', 'share_link_id', 'share_links');
create index if not exists external_shares_record on external_shares (resource_type, resource_id);
