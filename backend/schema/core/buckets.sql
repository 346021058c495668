-- Where uploaded files lie, and the members of which modules read and write them.

call bucket('assets', '{assets,own}', '{assets,own}', named_by => $${assets,"metadata ->> 'storageKey'",asset_versions,storage_key,fixed_assets,null::text,brand_hub_assets,null::text}$$, megabytes => 2000);
-- What lies below a task is read by whoever sees the task. No column names single files.
call bucket('hub_assets', '{projects,support}', '{projects,support}', named_by => '{hub_tasks,null::text}', megabytes => 500);

call bucket('brand-assets', '{everyone}', '{assets}', is_public => true, named_by => '{brand_hub_assets,null::text}', megabytes => 2000);
call bucket('logos', '{everyone,own}', '{admin,own}', is_public => true);
call bucket('avatars', '{own}', '{own}', is_public => true, megabytes => 10);
call bucket('design-thumbnails', '{everyone}', '{everyone}', is_public => true, edited_together => true);
call bucket('thumbnails', '{everyone}', '{everyone}', is_public => true, edited_together => true);
call bucket('home-assets', '{everyone}', '{everyone}', is_public => true);
call bucket('document-images', '{everyone}', '{everyone}', is_public => true,
  kinds => '{image/png,image/jpeg,image/webp,image/gif,image/svg+xml}');
-- Their names say what they show, so nobody ever replaces one.
call bucket('photo-layers', '{everyone}', '{everyone}', is_public => true, megabytes => 200);
call bucket('carousel-images', '{everyone}', '{everyone}', is_public => true);

call bucket('design-content', '{create}', '{create}', edited_together => true,
  named_by => '{design_templates,content_storage_key}', megabytes => 200);
call bucket('document-bodies', megabytes => 200);
call bucket('website-projects', '{create}', '{create}', edited_together => true,
  named_by => '{design_templates,content_storage_key}', megabytes => 200);
-- Small pictures of the frames on an open canvas, below the id of the design.
call bucket('rasterized-nodes', named_by => '{workspace_design_projects,null::text}', megabytes => 1, kinds => '{image/png,image/webp}');
call bucket('project-data');
call bucket('published-sites', is_public => true);

call bucket('documents', megabytes => 200);
call bucket('mail_assets', '{own}', '{own}', named_by => '{mail_attachments,storage_path}');

call bucket('recordings', '{own}', '{own}', named_by => '{notetaker_recording_segments,audio_url,social_recordings,null::text}', megabytes => 2000);
call bucket('auto-live', '{own}', '{own}', named_by => '{notetaker_transcriptions,storage_path}', megabytes => 2000);
call bucket('call-recordings', '{own}', '{own}', megabytes => 500);
call bucket('content-media', '{own}', '{own}', megabytes => 2000);
-- What lies below an event is read by whoever sees that. Only the backend stores there.
call bucket('event-media', '{own}', '{own}', named_by => '{social_events,null::text}', megabytes => 2000);

call bucket('agreement-files', '{esignature}', '{esignature}', named_by => '{inkvalor_envelopes,null::text,inkvalor_agreement_templates,null::text,
  inkvalor_powerforms,null::text,inkvalor_powerform_submissions,null::text,signable_requests,null::text}');
-- Whoever works with customers stores their contracts, and who sees one reads it.
call bucket('contracts', '{esignature}', '{esignature,crm}', named_by => '{contracts,null::text}');
-- What lies below a certificate is read by its holder, too.
call bucket('equity-documents', '{finance}', '{finance}', named_by => '{share_certificates,null::text}');

call bucket('journal-attachments', '{finance}', '{finance}');
call bucket('transaction-attachments', '{finance}', '{finance}');
-- What lies below a payslip is read by whoever sees that. Only the backend stores there.
call bucket('payslips', '{hr}', named_by => '{payslips,null::text}');
call bucket('hr-documents', '{hr,own}', '{hr}', named_by => '{employees,null::text,candidates,null::text}');
-- A video of a journey is watched by whoever sees its step.
call bucket('journey-videos', '{hr}', '{hr}', named_by => '{onboarding_steps,video_url}', megabytes => 500);
call bucket('safety-photos', '{hr}', '{hr}', kinds => '{image/png,image/jpeg,image/webp,image/gif}',
  named_by => '{plotvex_incidents,null::text,plotvex_inspections,null::text,plotvex_actions,null::text}');

-- Whoever reports something stores files for it; who sees the report reads them too.
call bucket('support-attachments', '{support}', megabytes => 200);
call bucket('support-screenshots', '{support}');
call bucket('form-uploads', '{support}');

drop policy if exists whole_sessions on storage.objects;
create policy whole_sessions on storage.objects as restrictive to authenticated using ((select is_session_whole()));

drop policy if exists store_report_files on storage.objects;
create policy store_report_files on storage.objects for insert to authenticated with check (
  bucket_id = 'support-attachments' and name like 'feedback/%');
drop policy if exists read_report_files on storage.objects;
create policy read_report_files on storage.objects for select to authenticated using (
  bucket_id = 'support-attachments' and is_in_seen_ticket(name, owner_id));

-- Every member may add pictures to papers and products, which customers see. Only who stored one takes it away.
drop policy if exists keep_pictures on storage.objects;
create policy keep_pictures on storage.objects as restrictive for delete to authenticated using (
  bucket_id <> 'document-images' or owner_id = (select auth.uid()::text));

-- What everybody sees at the top of a page stays as it is under its name. Signs for the chat come from all members, the rest from
-- those who keep the templates in order.
drop policy if exists keep_home_pictures on storage.objects;
create policy keep_home_pictures on storage.objects as restrictive for update to authenticated using (bucket_id <> 'home-assets');
drop policy if exists store_home_pictures on storage.objects;
create policy store_home_pictures on storage.objects as restrictive for insert to authenticated with check (
  bucket_id <> 'home-assets' or split_part(name, '/', 2) = 'chat-emojis'
  or split_part(name, '/', 1) in (select my_template_workspaces()::text));

-- The picture of a design is drawn anew by whoever may change the design.
drop policy if exists draw_designs on storage.objects;
create policy draw_designs on storage.objects as restrictive for update to authenticated using (
  bucket_id <> 'design-thumbnails' or owner_id = (select auth.uid()::text)
  or split_part(name, '/', 1) in (select my_workspaces('create', 'contribute')::text)
  or may_edit_project(substring(name from '/([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})/')::uuid));

-- Pictures of frames are for whoever sees the design, and no longer than that; whoever may change it stores them and takes them away.
create or replace function internal.may_draw_frames(name text) returns boolean language sql stable as $$
  select may_edit_project(project) and project_workspace(project)::text = split_part(name, '/', 1)
  from internal.record_in_path(name, 'workspace_design_projects') project
$$;
drop policy if exists see_frames on storage.objects;
create policy see_frames on storage.objects as restrictive for select to authenticated using (
  bucket_id <> 'rasterized-nodes' or internal.sees_record(objects));
drop policy if exists store_frames on storage.objects;
create policy store_frames on storage.objects for insert to authenticated with check (
  bucket_id = 'rasterized-nodes' and internal.may_draw_frames(name));
drop policy if exists remove_frames on storage.objects;
create policy remove_frames on storage.objects for delete to authenticated using (
  bucket_id = 'rasterized-nodes' and internal.may_draw_frames(name));

-- Files of a message open to whoever reads it.
drop policy if exists read_message_files on storage.objects;
create policy read_message_files on storage.objects for select to authenticated using (
  bucket_id = 'assets' and is_in_read_message(name));

-- The film of a post opens to the colleagues who are asked to share it.
drop policy if exists read_sent_films on storage.objects;
create policy read_sent_films on storage.objects for select to authenticated using (
  bucket_id = 'content-media' and is_in_sent_post(name));

-- Every member may add a photo to what they ask for.
drop policy if exists store_request_files on storage.objects;
create policy store_request_files on storage.objects for insert to authenticated with check (
  bucket_id = 'hub_assets' and split_part(name, '/', 2) = 'hub_work_requests' and split_part(name, '/', 1) in (select my_workspaces()::text));
drop policy if exists read_request_files on storage.objects;
create policy read_request_files on storage.objects for select to authenticated using (
  bucket_id = 'hub_assets' and split_part(name, '/', 2) = 'hub_work_requests' and split_part(name, '/', 1) in (select my_workspaces()::text));

-- What people sign, and what they have signed, is stored by functions and never replaced.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    execute format('drop policy if exists keep_sealed_%s on storage.objects', command);
    execute format('create policy keep_sealed_%1$s on storage.objects as restrictive for %1$s to authenticated %2$s (
      bucket_id <> ''agreement-files'' or name not like ''%%/sealed/%%'')', command, case command when 'insert' then 'with check' else 'using' end);
  end loop;
end $$;
