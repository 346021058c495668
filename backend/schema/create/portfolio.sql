-- What people show of their work on a public profile.

/* Projects that somebody made and shows there. They stay with their company: one who has left it shows them no more, and what its
   template keeps inside is left out. */
create or replace function internal.shown_projects(person uuid)
returns table (id uuid, name text, kind text, thumbnail_url text, updated_at timestamptz)
language sql stable security definer set search_path = public as $$
  select d.id, d.name, d.kind, d.thumbnail_url, d.updated_at from studio_projects d
  where d.created_by = person and d.is_public and d.trashed_at is null and d.is_archived is not true
    and exists (select from memberships m where m.workspace_id = d.workspace_id and m.user_id = person and is_live(m))
    and may_hand_out(d.id, 'publish')
$$;

/* Puts a project on the profile of whoever made it, or takes it away from there. */
create or replace function show_on_profile(p_project_id uuid, p_shown boolean) returns void language plpgsql as $$
declare changed int := 0;
begin
  execute format('update %I set is_public = $2 where id = $1', coalesce((select stored_in from studio_projects where id = p_project_id),
    'workspace_design_projects')) using p_project_id, p_shown;
  get diagnostics changed = row_count;
  if changed = 0 then raise exception 'You may not show this to everybody' using errcode = '42501'; end if;
end $$;

/* A profile that its owner made public, as everybody may see it; nothing for all others. */
create or replace function public_profile(p_username text) returns jsonb
language sql stable security definer set search_path = public as $$
  select jsonb_build_object('username', p.username, 'display_name', p.display_name, 'avatar_url', p.avatar_url, 'bio', p.bio,
    'portfolio_headline', p.portfolio_headline, 'website', p.website, 'instagram', p.instagram, 'facebook', p.facebook, 'linkedin', p.linkedin,
    'projects', coalesce((select jsonb_agg(jsonb_build_object('id', s.id, 'name', s.name, 'kind', s.kind, 'thumbnail_url', s.thumbnail_url)
      order by s.updated_at desc) from (select * from internal.shown_projects(p.user_id) order by updated_at desc limit 100) s), '[]'))
  from profiles p where p.username = lower(p_username) and p.is_profile_public
$$;
comment on function public_profile is 'for visitors';
