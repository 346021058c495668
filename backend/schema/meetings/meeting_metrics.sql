/* How much was recorded in the last days, and how it went: of the caller alone, or of the whole team for administrators where the
   workspace allows it. What was too short counts nowhere. */
create or replace function meeting_metrics(p_workspace_id uuid, p_days int, p_scope text) returns jsonb language sql stable as $$
  with counted as materialized (
    select created_at, duration_seconds, speakers, summary ->> 'sentiment' as mood from notetaker_transcriptions
    where workspace_id = p_workspace_id and created_at >= now() - make_interval(days => p_days) and skipped_reason is null
      and (user_id = auth.uid() or p_scope = 'team' and workspace_id in (select my_overseen_workspaces()))
  ), voices as (
    select turn ->> 'speaker' as name, count(*) as turns, min(created_at) as met, min(place) as place
    from counted cross join lateral jsonb_array_elements(case jsonb_typeof(speakers) when 'array' then speakers else '[]' end)
      with ordinality turns (turn, place)
    where coalesce(turn ->> 'speaker', '') <> '' group by 1 order by 2 desc, 3, 4 limit 1
  )
  select jsonb_build_object('recordings', count(*), 'seconds', coalesce(sum(duration_seconds), 0),
    'good', count(*) filter (where mood = 'positive'), 'judged', count(mood),
    'speaker', (select name from voices), 'turns', coalesce((select turns from voices), 0))
  from counted
$$;
