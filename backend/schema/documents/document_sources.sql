-- The sources that all documents of a workspace share. A document keeps its own copies of those that it cites.
create table if not exists document_sources (
  id uuid primary key default gen_random_uuid(),
  tag text not null check (tag <> ''),
  details jsonb not null
);
call workspace_table('document_sources', 'create');
create unique index if not exists document_sources_tag on document_sources (workspace_id, tag);
