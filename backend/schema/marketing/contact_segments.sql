-- Lists of contacts; marketing uses the same.
create table if not exists contact_segments (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  contact_count int not null default 0,
  is_dynamic boolean default false,
  filter_criteria jsonb
);
call workspace_table('contact_segments', 'crm');
call fills_page('contact_segments', '/marketing/segments');

-- Members of fixed lists.
create table if not exists segment_members (
  id uuid primary key default gen_random_uuid(),
  segment_id uuid not null,
  contact_id uuid not null
);
call part_table('segment_members', 'segment_id', 'contact_segments');
call reference('segment_members', 'contact_id', 'hub_contacts', 'cascade');
create unique index if not exists segment_members_once on segment_members (segment_id, contact_id);
call counted('contact_segments', 'contact_count', 'segment_members', 'segment_id');
