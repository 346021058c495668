-- Audiences that marketing keeps for itself, by the same conditions as lists of contacts.
create table if not exists hub_campaign_segments (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  filter_rules jsonb not null default '{}',
  is_dynamic boolean not null default true
);
call workspace_table('hub_campaign_segments', 'marketing');
