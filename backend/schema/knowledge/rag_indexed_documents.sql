-- What the AI may find, of any module.
create table if not exists rag_indexed_documents (
  id uuid primary key default gen_random_uuid(),
  entity_type text not null,
  entity_id text not null,
  status text,
  rag_document_id text,
  folder_id uuid,
  transcription_id uuid,
  indexed_at timestamptz,
  last_synced_at timestamptz,
  metadata jsonb
);
call workspace_table('rag_indexed_documents', 'knowledge');
call reference('rag_indexed_documents', 'folder_id', 'document_folders');
call reference('rag_indexed_documents', 'transcription_id', 'notetaker_transcriptions');
create unique index if not exists rag_indexed_documents_once on rag_indexed_documents (workspace_id, entity_type, entity_id);
