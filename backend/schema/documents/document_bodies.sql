-- What a document holds is read and written by whoever may do so with the document itself.

/* The document of a stored body, by the path of its file. */
create or replace function document_of_body(path text) returns uuid language sql immutable as $$
  select (regexp_match(path, '^[0-9a-f-]{36}/([0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12})/'))[1]::uuid
$$;

drop policy if exists read_bodies on storage.objects;
create policy read_bodies on storage.objects for select to authenticated using (
  bucket_id = 'document-bodies' and exists (
    select from workspace_document_projects d
    where d.id = document_of_body(objects.name) and d.workspace_id::text = split_part(objects.name, '/', 1)));
drop policy if exists store_bodies on storage.objects;
create policy store_bodies on storage.objects for insert to authenticated with check (
  bucket_id = 'document-bodies' and split_part(name, '/', 1) = project_workspace(document_of_body(name))::text
  and may_edit_project(document_of_body(name)));
drop policy if exists remove_own_bodies on storage.objects;
create policy remove_own_bodies on storage.objects for delete to authenticated using (
  bucket_id = 'document-bodies' and owner_id = (select auth.uid()::text));
