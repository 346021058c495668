-- What narrows the deals, in the list, on the board and in the figures: each condition has its name and a list of texts.
-- Days are a range, as "[2026-05-01,2026-05-31]".

/* The deals that meet all conditions. A search looks at the deal, its company and its contact. */
create or replace function filter_deals(p_workspace_id uuid, p_search text default '', p_criteria jsonb default '{}')
returns setof hub_deals language sql stable as $$
  select d.* from hub_deals d
  where d.workspace_id = p_workspace_id and d.deleted_at is null
    and (btrim(p_search) = ''
      or d.name ilike '%' || literal_pattern(btrim(p_search)) || '%'
      or d.company_id in (
        select id from hub_companies
        where workspace_id = p_workspace_id and name ilike '%' || literal_pattern(btrim(p_search)) || '%')
      or d.contact_id in (
        select id from hub_contacts
        where workspace_id = p_workspace_id and search_text like '%' || literal_pattern(lower(btrim(p_search))) || '%'))
    and (p_criteria -> 'stage' is null or d.stage = any (texts_of(p_criteria -> 'stage')))
    and (p_criteria -> 'owner_id' is null or d.owner_id::text = any (texts_of(p_criteria -> 'owner_id')))
    and (p_criteria -> 'company_id' is null or d.company_id::text = any (texts_of(p_criteria -> 'company_id')))
    and (p_criteria -> 'contact_id' is null or d.contact_id::text = any (texts_of(p_criteria -> 'contact_id')))
    and (p_criteria -> 'closes' is null or d.expected_close_date <@ (p_criteria -> 'closes' ->> 0)::daterange)
    -- The figures look at a time of their own beside the one that the list is narrowed to.
    and (p_criteria -> 'closing' is null or d.expected_close_date <@ (p_criteria -> 'closing' ->> 0)::daterange)
    and (p_criteria -> 'closed' is null or d.actual_close_date <@ (p_criteria -> 'closed' ->> 0)::daterange)
    and (p_criteria -> 'created' is null or d.created_at <@ (p_criteria -> 'created' ->> 0)::tstzrange)
$$;

/* The first cards of each stage on the board. Open deals stand by the day on which they should close; of closed ones the latest comes first. */
create or replace function deals_on_board(p_workspace_id uuid, p_search text default '', p_criteria jsonb default '{}', p_most int default 50)
returns setof hub_deals language sql stable as $$
  select (placed.deal).* from (
    select d as deal, row_number() over (
      partition by d.stage
      order by
        case when d.is_closed then d.expected_close_date end desc nulls last,
        case when not d.is_closed then d.expected_close_date end nulls last,
        d.id) as place
    from filter_deals(p_workspace_id, p_search, p_criteria) d
    where p_criteria -> 'stage' is not null or d.is_won or not d.is_closed
  ) placed
  where placed.place <= p_most
$$;

/* What the deals of each stage are worth, each currency by itself. Without a probability a deal counts half. */
drop function if exists get_hub_deal_stage_stats(uuid);
create or replace function get_hub_deal_stage_stats(p_workspace_id uuid, p_search text default '', p_criteria jsonb default '{}')
returns table (stage text, currency text, deal_count bigint, total_value numeric, weighted_value numeric)
language sql stable as $$
  select d.stage, coalesce(d.currency, 'USD'), count(*), coalesce(sum(d.value), 0),
    coalesce(sum(d.value * coalesce(nullif(d.probability, 0), 50) / 100), 0)
  from filter_deals(p_workspace_id, p_search, p_criteria) d
  group by 1, 2
$$;
