call project_table('workspace_photo_projects', 'photo');
call fills_app('workspace_photo_projects', 'design');
alter table workspace_photo_projects
  add column if not exists content jsonb,
  add column if not exists pages_json jsonb;
call shows_files('workspace_photo_projects', '{content,pages_json}');

/* Whoever was let in to a photo stores the pixels that they add to it. */
drop policy if exists store_guest_pixels on storage.objects;
create policy store_guest_pixels on storage.objects for insert to authenticated with check (
  bucket_id = 'photo-layers' and split_part(name, '/', 2) = 'photo-layers' and split_part(name, '/', 1) in (
    select g.workspace_id::text from my_design_grants() g
    where g.role = 'editor' and g.design_id in (select id from workspace_photo_projects)));
