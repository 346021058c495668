-- Font names that designs use.
create table if not exists workspace_fonts (
  id uuid primary key default gen_random_uuid(),
  font_name text not null,
  font_family text,
  category text,
  google_font_url text,
  sort_order int
);
call workspace_table('workspace_fonts', 'members', 'assets');
