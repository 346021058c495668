-- Mails to begin with: for campaigns and sequences, and for whoever writes to somebody.
create table if not exists hub_email_templates (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  subject_template text not null default '',
  body_template_html text not null default '',
  category text,
  tags text[] not null default '{}',
  folder_id uuid
);
call workspace_table('hub_email_templates', 'members', 'marketing');
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call allow_also('hub_email_templates', command, rows_of('admin', 'manage'));
  end loop;
end $$;
call shows_files('hub_email_templates', '{body_template_html}');
call reference('hub_email_templates', 'folder_id', 'folders');
call filtered('hub_email_templates', '{name, subject_template}', '{category, folder_id}');
