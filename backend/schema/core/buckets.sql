-- Where uploaded files lie, and who reads and writes them. Buckets without rules belong to the backend's functions.

call bucket('assets', files_of('assets'), files_of('assets', 'contribute') || ' or ' || own_files(), megabytes => 2000);
call bucket('hub_assets', files_of('projects') || ' or ' || files_of('support'),
  files_of('projects', 'contribute') || ' or ' || files_of('support', 'contribute'), megabytes => 500);

call bucket('brand-assets', files_of(), files_of('assets', 'contribute'), is_public => true);
call bucket('logos', files_of(), files_of('admin', 'manage'), is_public => true);
call bucket('avatars', own_files(), own_files(), is_public => true);
call bucket('design-thumbnails', files_of(), files_of(), is_public => true, edited_together => true);
call bucket('thumbnails', files_of(), files_of(), is_public => true, edited_together => true);
call bucket('home-assets', files_of(), files_of(), is_public => true);
call bucket('document-images', files_of(), files_of(), is_public => true);
call bucket('photo-layers', files_of(), files_of(), is_public => true, edited_together => true, megabytes => 200);
call bucket('carousel-images', files_of(), files_of(), is_public => true);

call bucket('design-content', files_of('create'), files_of('create', 'contribute'), edited_together => true, megabytes => 200);
call bucket('document-bodies', files_of('create'), files_of('create', 'contribute'), edited_together => true, megabytes => 200);
call bucket('website-projects', files_of('create'), files_of('create', 'contribute'), edited_together => true, megabytes => 200);
call bucket('rasterized-nodes', files_of('create'), files_of('create', 'contribute'), edited_together => true);
call bucket('project-data');
call bucket('published-sites', is_public => true);

call bucket('documents', files_of('knowledge'), files_of('knowledge', 'contribute'), edited_together => true, megabytes => 200);
call bucket('mail_assets', own_files(), own_files());

call bucket('recordings', own_files(), own_files(), megabytes => 2000);
call bucket('auto-live', own_files(), own_files(), megabytes => 2000);
call bucket('call-recordings', own_files(), own_files(), megabytes => 500);
call bucket('content-media', own_files(), own_files(), megabytes => 2000);
call bucket('event-media', own_files(), own_files(), megabytes => 2000);

call bucket('agreement-files', files_of('esignature'), files_of('esignature', 'contribute'));
call bucket('contracts', files_of('esignature'), files_of('esignature', 'contribute'));
call bucket('equity-documents', files_of('finance'), files_of('finance', 'contribute'));

call bucket('journal-attachments', files_of('finance'), files_of('finance', 'contribute'));
call bucket('transaction-attachments', files_of('finance'), files_of('finance', 'contribute'));
call bucket('payslips', files_of('hr') || ' or ' || own_files(), files_of('hr', 'contribute'));
call bucket('hr-documents', files_of('hr') || ' or ' || own_files(), files_of('hr', 'contribute'));
call bucket('safety-photos', files_of('hr') || ' or ' || own_files(), files_of('hr', 'contribute') || ' or ' || own_files());

call bucket('support-attachments', files_of('support'));
call bucket('support-screenshots', files_of('support'));
call bucket('form-uploads', files_of('support'));
