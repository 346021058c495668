-- Uploaded fonts.
create table if not exists font_families (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  family_name text,
  folder_id uuid,
  is_archived boolean default false,
  tags text[]
);
call workspace_table('font_families', 'members', 'assets');
-- Guests draw a design that was shared with them in its own letters.
call allow_also('font_families', 'select', 'workspace_id in (select workspace_id from my_design_grants())');
call reference('font_families', 'folder_id', 'brand_hub_folders');

create table if not exists font_variants (
  id uuid primary key default gen_random_uuid(),
  style text,
  stretch text,
  original_file_url text,
  optimized_file_url text,
  file_url text generated always as (coalesce(optimized_file_url, original_file_url)) stored,
  original_filename text,
  mime_type text,
  family_id uuid not null,
  weight int,
  file_size int,
  is_archived boolean default false
);
call part_table('font_variants', 'family_id', 'font_families');

/* Uploaded files are packed soon afterwards; until then pages load them as they are. */
create or replace function pack_font() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.run_later('pack-font', jsonb_build_object('variant_id', new.id), key => new.original_file_url);
  return null;
end $$;
create or replace trigger pack_font after insert on font_variants for each row
  when (new.original_file_url ~ '/brand-assets/.*\.(ttf|otf)$') execute function pack_font();

/* Kits and the list of the workspace name typefaces as they are called by now, and none that editors no longer offer, unless another one is
   called the same. */
create or replace function follow_font_in_brand() returns trigger language plpgsql security definer set search_path = public as $$
declare
  former text := lower(coalesce(old.family_name, old.name));
  next text := case when tg_op = 'UPDATE' and new.is_archived is not true then coalesce(new.family_name, new.name) end;
begin
  if exists (select from font_families where workspace_id = old.workspace_id and is_archived is not true and lower(coalesce(family_name, name)) = former) then
    return null;
  end if;
  update brand_kits set fonts = (
    select coalesce(jsonb_agg(case when called <> former then font when jsonb_typeof(font) = 'object' then font || jsonb_build_object('family', next)
      else to_jsonb(next) end order by place) filter (where called <> former or next is not null), '[]')
    from jsonb_array_elements(fonts) with ordinality f (font, place) cross join lateral lower(coalesce(font ->> 'family', font #>> '{}')) called)
  where workspace_id = old.workspace_id and jsonb_typeof(fonts) = 'array' and exists (
    select from jsonb_array_elements(fonts) font where lower(coalesce(font ->> 'family', font #>> '{}')) = former);
  delete from workspace_fonts where workspace_id = old.workspace_id and lower(font_name) = former;
  return null;
end $$;
create or replace trigger follow_font_in_brand after update of name, family_name, is_archived on font_families for each row
  when (old.is_archived is not true and (new.is_archived or lower(coalesce(new.family_name, new.name)) <> lower(coalesce(old.family_name, old.name))))
  execute function follow_font_in_brand();
create or replace trigger follow_deleted_font_in_brand after delete on font_families for each row when (old.is_archived is not true)
  execute function follow_font_in_brand();

/* Gives a family another name and the forms of a web font. What it had stays under its former name, no longer offered: designs
   that do not follow still show it. */
create or replace function replace_font_family(p_id uuid, p_name text, p_tags text[], p_variants jsonb) returns void
language plpgsql as $$
declare
  former font_families;
  kept uuid;
begin
  select * into strict former from font_families where id = p_id for update;
  insert into font_families (workspace_id, name, family_name, tags, folder_id, is_archived)
  values (former.workspace_id, former.name, former.family_name, former.tags, former.folder_id, true) returning id into kept;
  update font_variants set family_id = kept where family_id = p_id;
  update font_families set name = p_name, family_name = p_name, tags = p_tags where id = p_id;
  insert into font_variants (family_id, weight, style, stretch, original_file_url, original_filename, mime_type)
  select p_id, weight, style, stretch, url, filename, 'font/woff2'
  from jsonb_to_recordset(p_variants) as one (weight int, style text, stretch text, url text, filename text);
end $$;

/* The own typefaces of a workspace, for people outside who see its designs. Files of our own alone: a stranger's address would
   learn who reads. */
create or replace function internal.fonts_for_visitors(workspace uuid) returns jsonb language sql stable as $$
  select coalesce(jsonb_agg(jsonb_build_object('name', coalesce(f.family_name, f.name), 'url', v.file_url,
    'weight', coalesce(v.weight, 400)::text, 'style', case when v.style ~* 'italic|oblique' then 'italic' else 'normal' end)), '[]')
  from font_families f join font_variants v on v.family_id = f.id
  where f.workspace_id = workspace and v.is_archived is not true and v.file_url ~ '^/[^/]'
$$;
grant execute on function internal.fonts_for_visitors to service_role;
