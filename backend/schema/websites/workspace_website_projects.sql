call project_table('workspace_website_projects', 'website');
call fills_app('workspace_website_projects', 'websites');
alter table workspace_website_projects
  add column if not exists content jsonb,
  -- What the template allows from which the site began, and what that says of handing it out.
  add column if not exists restrictions jsonb,
  add column if not exists template_rules jsonb,
  add column if not exists is_sharing_denied boolean not null default false;
call shows_files('workspace_website_projects', '{content}');
call kept('workspace_website_projects', '{restrictions,template_rules,is_sharing_denied}');
create or replace trigger save_first_pages_by_rules before update of content on workspace_website_projects for each row
  when (is_from_page() and coalesce(current_setting('zorvex.saves', true), '') <> old.id::text and new.content is distinct from old.content)
  execute function internal.save_by_rules();

/* A site begins under the rules of its template, which it names by id or address, and keeps them. Where a page takes another
   template, that one's rules come to them, and it decides about handing the site out. */
create or replace function internal.take_website_rules(project uuid, template text) returns void
language sql security definer set search_path = public as $$
  update workspace_website_projects p
  set restrictions = coalesce(p.restrictions, '{}') || t.permissions || jsonb_build_object('template', t.id,
      'elements', coalesce(p.restrictions -> 'elements', '{}') || coalesce(t.permissions -> 'elements', '{}')),
    template_rules = (select jsonb_object_agg(key, value) from jsonb_each(t.permissions -> 'template_permission')
      where key in ('locked', 'design_download', 'design_print', 'design_share', 'design_export', 'download', 'print', 'share', 'export')),
    is_sharing_denied = coalesce(t.permissions #>> '{template_permission,design_share}', t.permissions #>> '{template_permission,share}', '') = 'deny'
  from design_templates t
  where p.id = project and p.restrictions ->> 'template' is distinct from t.id::text and t.project_type = 'website'
    and template in (t.id::text, t.slug) and coalesce(t.permissions, '{}') <> '{}'
    and (t.workspace_id = p.workspace_id or in_catalogue(t.scope, t.status, t.workspace_id))
$$;
