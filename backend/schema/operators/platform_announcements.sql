create table if not exists platform_announcements (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  content text,
  type text,
  display_mode text,
  target_audience text,
  dismiss_policy text,
  cta_text text,
  cta_url text,
  image_url text,
  video_url text,
  background_color text,
  text_color text,
  preview_user_id uuid,
  priority int,
  max_views int,
  is_dismissible boolean default true,
  is_draft boolean default false,
  is_preview boolean default false,
  starts_at timestamptz,
  ends_at timestamptz,
  target_roles text[],
  target_regions text[],
  target_locales text[],
  target_paths text[],
  delivery_channels text[],
  target_workspace_ids uuid[]
);
alter table platform_announcements
  alter column type set default 'info',
  alter column display_mode set default 'banner',
  alter column target_audience set default 'all',
  alter column dismiss_policy set default 'permanent',
  alter column priority set default 0,
  alter column delivery_channels set default '{in_app}',
  alter column starts_at set default now();
call platform_table('platform_announcements', area => 'announcements');
call no_reference('platform_announcements', 'preview_user_id');
-- What is unfinished, or meant for other workspaces, is nobody else's business.
call set_rule('platform_announcements', 'select', $$(select is_operator()) or (not is_draft and not is_preview
  and (coalesce(cardinality(target_workspace_ids), 0) = 0 or target_workspace_ids && array(select my_workspaces())))$$);
call second_name('hub_platform_announcements', 'platform_announcements', '{start_at=starts_at, end_at=ends_at, announcement_type=type}');

/* Open pages hear of changed rows that they may see. What is withdrawn, or meant for others from now on, is gone for whoever read it. */
create or replace function tell_of_withdrawn() returns trigger language plpgsql security definer set search_path = public as $$
begin
  insert into realtime.changes (relation, command, old_record) values (tg_table_name, 'DELETE', to_jsonb(old));
  perform pg_notify('row_changes', '');
  return null;
end $$;
create or replace trigger tell_of_withdrawn after update on platform_announcements for each row
when (not old.is_draft and (new.is_draft or new.is_preview or new.target_workspace_ids is distinct from old.target_workspace_ids))
execute function tell_of_withdrawn();

/* How often each of the latest announcements was seen, and by how many people put away. */
create or replace function announcement_reach() returns table (announcement_id uuid, view_count bigint, dismissal_count bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('announcements.view');
  return query select a.id,
    (select coalesce(sum(v.view_count), 0)::bigint from announcement_views v where v.announcement_id = a.id),
    (select count(*) from announcement_dismissals d where d.announcement_id = a.id)
  from (select id from platform_announcements order by created_at desc limit 500) a;
end $$;
