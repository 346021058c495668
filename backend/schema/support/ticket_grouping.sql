-- How tickets that report the same find each other.

create or replace function internal.weigh_ticket_groups(groups uuid[]) returns void
language sql security definer set search_path = public as $$
  update ticket_groups g set ticket_count = members, is_workspace_warning = g.status = 'active' and open_members >= warn_from,
    escalated_priority = (array['low', 'medium', 'high', 'urgent'])[least(4, urgency + (members >= escalate_from)::int)]
  from (
    select o.id, count(t.id) as members, count(t.id) filter (where not is_solved(t.status)) as open_members,
      max(case t.priority when 'urgent' then 4 when 'high' then 3 when 'low' then 1 else 2 end) as urgency,
      coalesce(min(s.escalate_from), 5) as escalate_from, coalesce(min(s.warn_from), 10) as warn_from
    from ticket_groups o left join hub_support_tickets t on t.ticket_group_id = o.id
    left join ticket_grouping_settings s on s.workspace_id = o.workspace_id
    where o.id = any (groups) group by o.id
  ) weighed
  where g.id = weighed.id
$$;

/* Once a statement, however many tickets it changes. They are never compared one by one. */
create or replace function follow_ticket_groups() returns trigger
language plpgsql security definer set search_path = public set enable_nestloop = off as $$
declare touched uuid[];
begin
  if tg_op = 'DELETE' then
    touched := array(select distinct ticket_group_id from before where ticket_group_id is not null);
  else
    touched := array(select distinct g from before b join after a using (id), unnest(array[b.ticket_group_id, a.ticket_group_id]) g
      where g is not null and (b.ticket_group_id, b.status, b.priority) is distinct from (a.ticket_group_id, a.status, a.priority));
  end if;
  if touched <> '{}' then perform internal.weigh_ticket_groups(touched); end if;
  return null;
end $$;
create or replace trigger follow_ticket_groups after update on hub_support_tickets
referencing old table as before new table as after for each statement execute function follow_ticket_groups();
create or replace trigger leave_ticket_groups after delete on hub_support_tickets
referencing old table as before for each statement execute function follow_ticket_groups();

create or replace function follow_grouping_settings() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.weigh_ticket_groups(array(select id from ticket_groups where workspace_id = new.workspace_id and status = 'active'));
  return null;
end $$;
create or replace trigger follow_grouping_settings after insert or update on ticket_grouping_settings for each row
execute function follow_grouping_settings();

-- A ticket that somebody took out of its group stays out.
alter table hub_support_tickets add column if not exists stays_alone boolean not null default false;
create or replace function keep_ticket_alone() returns trigger language plpgsql as $$
begin
  new.stays_alone := new.ticket_group_id is null;
  return new;
end $$;
create or replace trigger keep_ticket_alone before update of ticket_group_id on hub_support_tickets for each row
when (new.ticket_group_id is distinct from old.ticket_group_id) execute function keep_ticket_alone();

/* What a ticket is about: the first words that say something, those of the subject before the others. */
create or replace function internal.telling_words(subject text, description text) returns text[] language sql stable as $$
  select coalesce(array_agg(stem), '{}') from (
    select (ts_lexize('english_stem', word))[1] as stem from unnest(internal.without_small_words(array(
      select lexeme from unnest(to_tsvector('simple', internal.word_pieces(subject || ' ' || left(coalesce(description, ''), 1000))))
      order by positions[1] limit 40))) with ordinality one (word, place)
    where length(word) > 1 and ts_lexize('english_stem', word) <> '{}' group by 1 order by min(place) limit 10
  ) said
$$;

/* Which part of all their words two tickets have in common. */
create or replace function internal.common_words(a text[], b text[]) returns numeric language sql immutable as $$
  select shared::numeric / greatest(cardinality(a) + cardinality(b) - shared, 1)
  from (select count(*) as shared from unnest(a) word where word = any (b)) both_have
$$;

/* Puts open tickets of the last 90 days that say the same into groups, or into those that there are. Each one is compared only
   with the first and the latest before it that have two words in common with it, and then with the first ticket of their
   groups: ten times the tickets take about ten times as long. */
create or replace function run_ticket_similarity_grouping(p_workspace_id uuid, p_similarity_threshold numeric default null)
returns table (tickets_grouped int, groups_created int, groups_extended int)
language plpgsql security definer set search_path = public set work_mem = '64MB' as $$
declare
  threshold numeric := coalesce(p_similarity_threshold,
    (select similarity_threshold from ticket_grouping_settings where workspace_id = p_workspace_id), 0.3);
  ticket record;
  ids uuid[] := '{}';
  groups uuid[] := '{}';
  -- The place of the first ticket of its group, for each ticket.
  firsts int[] := '{}';
  said text[] := '{}';
begin
  if not is_backend() and p_workspace_id not in (select my_workspaces('support', 'contribute')) then
    raise exception 'You may not group these tickets' using errcode = '42501';
  end if;
  -- Two at once would make every group twice.
  perform pg_advisory_xact_lock(hashtextextended('ticket groups ' || p_workspace_id, 0));
  for ticket in
    with candidates as (
      select t.id, t.ticket_group_id as group_id, subject, description, channel, t.created_at
      from hub_support_tickets t left join ticket_groups g on g.id = t.ticket_group_id
      where t.workspace_id = p_workspace_id and not is_solved(t.status) and t.created_at > now() - interval '90 days'
        and not stays_alone and g.status is distinct from 'resolved'
    ), wanted as materialized (
      -- For a group that there is stands its first ticket.
      select row_number() over (order by group_id, created_at, id)::int as place, id, group_id,
        internal.telling_words(subject, description) as words, (channel is not distinct from 'application')::text as side
      from (
        select * from candidates where group_id is null
        union all (select distinct on (group_id) * from candidates where group_id is not null order by group_id, created_at, id)
      ) c
    ), pairs as (
      select place, hashtextextended(side || ' ' || a || ' ' || b, 0) as pair
      from wanted, unnest(words) a, unnest(words) b where a < b
    ), met as (
      select place, first_value(place) over had as first, lag(place) over had as latest
      from pairs window had as (partition by pair order by place)
    ), closest as (
      select place, array(
        select other from unnest(array_agg(first) || array_agg(latest)) other where other < place
        group by other order by count(*) desc, other limit 4) as others
      from met group by place
    )
    select w.*, others from wanted w left join closest using (place) order by place
  loop
    ids := ids || ticket.id;
    groups := groups || ticket.group_id;
    said := said || array_to_string(ticket.words, ' ');
    if ticket.group_id is not null then firsts := firsts || ticket.place;
    else
      firsts := firsts || coalesce((
        select first from (select distinct firsts[other] as first from unnest(ticket.others) other) f,
          internal.common_words(ticket.words, string_to_array(said[first], ' ')) alike
        where alike >= threshold order by alike desc, first limit 1), ticket.place);
    end if;
  end loop;
  -- Which group a ticket belongs to is no part of its history.
  perform set_config('zorvex.loads_samples', 'yes', true);
  return query
    with places as (
      select id, old_group, first from unnest(ids, groups, firsts) as placed (id, old_group, first)
    ), found as materialized (
      select first, coalesce(groups[first], gen_random_uuid()) as group_id, groups[first] is null as is_new
      from places group by first having count(*) > 1 and bool_or(old_group is null)
    ), made as (
      insert into ticket_groups (id, workspace_id) select group_id, p_workspace_id from found where is_new returning id
    ), joined as (
      update hub_support_tickets t set ticket_group_id = f.group_id from places p join found f using (first)
      where t.id = p.id and p.old_group is null returning t.id
    )
    select (select count(*) from joined)::int, (select count(*) from made)::int, (select count(*) from found where not is_new)::int;
  perform set_config('zorvex.loads_samples', '', true);
end $$;

/* The groups of a workspace with what their first ticket says, warnings before the others. Solved ones stay for 90 days. */
create or replace function get_ticket_groups_for_workspace(p_workspace_id uuid) returns table (id uuid, workspace_id uuid, status text,
  is_workspace_warning boolean, ticket_count int, escalated_priority text, subject text, created_at timestamptz, updated_at timestamptz)
language sql stable as $$
  select g.id, g.workspace_id, g.status, g.is_workspace_warning, g.ticket_count, g.escalated_priority, first.subject, g.created_at, g.updated_at
  from ticket_groups g cross join lateral (
    select t.subject from hub_support_tickets t where t.ticket_group_id = g.id order by t.created_at, t.id limit 1
  ) first
  where g.workspace_id = p_workspace_id and g.ticket_count > 1 and (g.status = 'active' or g.updated_at > now() - interval '90 days')
  order by g.status, g.is_workspace_warning desc, g.ticket_count desc, g.created_at desc
$$;
