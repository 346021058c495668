-- The regions in which the platform runs, each with a server and a database of its own, and what the last looks there found.
create table if not exists platform_regions (
  code text primary key,
  display_name text not null,
  -- Where it answers.
  project_ref text not null,
  is_own boolean not null default false,
  synced_at timestamptz,
  sync_problem text,
  scanned_at timestamptz,
  scan_problem text,
  pending_count int,
  missing_tables text[] not null default '{}'
);
call platform_table('platform_regions', area => 'functions', log => '');
call set_rule('platform_regions', 'select', $$(select operator_may('functions.view'))$$);
call read_only('platform_regions');

-- Which functions each region has. `matches_canonical` compares with what runs here; null where there is nothing to compare.
create table if not exists edge_function_regions (
  function_slug text not null,
  region text not null,
  is_deployed boolean not null,
  matches_canonical boolean,
  primary key (function_slug, region)
);
call platform_table('edge_function_regions', area => 'functions', log => '');
call set_rule('edge_function_regions', 'select', $$(select operator_may('functions.view'))$$);
call read_only('edge_function_regions');

/* How many functions are as they should be in each region. */
create or replace function region_status()
returns table (region text, deployed bigint, drifted bigint, missing bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_operator('functions.view');
  return query select r.region, count(*) filter (where is_deployed), count(*) filter (where is_deployed and matches_canonical = false),
    count(*) filter (where not is_deployed)
  from edge_function_regions r group by r.region;
end $$;
