-- Lists, the board and the figures ask for the same deals. The figures look at a time of their own ("closing") beside the one that the
-- list is narrowed to.
call filtered('hub_deals', '{name, company_id, contact_id}', array['stage', 'owner_id', 'company_id', 'contact_id',
  'closes: expected_close_date', 'closing: expected_close_date', 'closed: actual_close_date', 'created: created_at']);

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
