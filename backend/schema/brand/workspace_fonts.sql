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
-- Each stands in the list once, also where two people use it for the first time at once.
call once('workspace_fonts: each once', $$
  delete from workspace_fonts f using workspace_fonts o
    where o.workspace_id = f.workspace_id and o.font_name = f.font_name and o.id < f.id
$$);
create unique index if not exists workspace_fonts_once on workspace_fonts (workspace_id, font_name);
