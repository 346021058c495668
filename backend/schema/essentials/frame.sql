/* What the frame of every page counts, in one answer and under the rules of each: the page reads it once, and then each
   number by itself when it has changed. */
drop function if exists read_frame(uuid);
create or replace function read_frame(p_workspace_id uuid)
returns table (approvals jsonb, chat jsonb, holder boolean, jobs jsonb, mail int, moves jsonb, news jsonb, reminders jsonb,
  signings jsonb, timers jsonb)
language sql stable set search_path = public as $$
  select
    (select coalesce(jsonb_agg(to_jsonb(a)), '[]') from (
      select * from filter_approvals(p_workspace_id, 'waiting') order by expires_at nulls last, created_at limit 200) a),
    (select coalesce(jsonb_agg(to_jsonb(c)), '[]') from get_chat_unread_counts(p_workspace_id) c),
    is_outside_holder(p_workspace_id),
    (select coalesce(jsonb_agg(to_jsonb(j)), '[]') from (
      select id, kind, title, subtitle, status, progress, href, file_url, created_at from background_jobs
      where user_id = auth.uid() and (status in ('queued', 'running', 'failed') or file_url is not null)
      order by created_at desc limit 100) j),
    count_new_mail(p_workspace_id),
    (select coalesce(jsonb_agg(jsonb_build_object('id', m.id)), '[]') from workspace_migration_requests m
      where m.user_id = auth.uid() and m.status in ('pending', 'approved', 'in_progress')),
    (select coalesce(jsonb_agg(to_jsonb(n)), '[]') from (
      select type, related_entity_type, count(*) from notifications where user_id = auth.uid() and not is_read group by 1, 2) n),
    (select coalesce(jsonb_agg(to_jsonb(r)), '[]') from (
      select id, message, link, details, created_at from notifications
      where user_id = auth.uid() and workspace_id = p_workspace_id and type = 'chat_reminder' and not is_read order by created_at limit 100) r),
    (select coalesce(jsonb_agg(to_jsonb(s)), '[]') from my_signings() s),
    (select coalesce(jsonb_agg(to_jsonb(t)), '[]') from time_entries t
      where t.workspace_id = p_workspace_id and t.user_id = auth.uid() and t.end_time is null)
$$;
