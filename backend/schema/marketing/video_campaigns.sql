-- Many short videos from one film: one for each keyword, network and variant.
create table if not exists video_campaigns (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  composition_id uuid,
  keywords text[] not null default '{}',
  target_platforms text[] not null default '{all}',
  variants_per_keyword int not null default 1 check (variants_per_keyword between 1 and 10),
  input_props_template jsonb not null default '{}',
  total_jobs int not null default 0,
  status text not null default 'queued'
);
call workspace_table('video_campaigns', 'marketing');
call reference('video_campaigns', 'composition_id', 'video_projects');
call set_rule('video_campaigns', 'insert', 'false');

-- One video. A renderer in the cloud makes it.
create table if not exists video_render_jobs (
  id uuid primary key default gen_random_uuid(),
  campaign_id uuid not null,
  composition_id uuid,
  input_props jsonb not null default '{}',
  keyword text,
  variant_label text,
  target_platform text,
  status text not null default 'queued' check (status in ('queued', 'rendering', 'finished', 'failed')),
  render_id text,
  started_at timestamptz,
  output_url text,
  failure text
);
call part_table('video_render_jobs', 'campaign_id', 'video_campaigns');
call reference('video_render_jobs', 'composition_id', 'video_projects');
call no_reference('video_render_jobs', 'render_id');
call set_rule('video_render_jobs', 'insert', 'false');
call set_rule('video_render_jobs', 'update', 'false');
call set_rule('video_render_jobs', 'delete', $$status = 'failed' and $$ || rows_of('marketing', 'contribute'));
call counted('video_campaigns', 'total_jobs', 'video_render_jobs', 'campaign_id');
create unique index if not exists video_render_jobs_once on video_render_jobs (campaign_id, lower(keyword), target_platform, variant_label);

/* Stores a campaign with all its videos, and has them made. Sent again with the same id it makes no second one. */
create or replace function create_video_campaign(p_workspace_id uuid, p_campaign jsonb) returns int
language plpgsql security definer set search_path = public as $$
declare
  c video_campaigns := jsonb_populate_record(null::video_campaigns, p_campaign);
  networks text[];
  made int;
begin
  if p_workspace_id not in (select my_workspaces('marketing', 'contribute')) then
    raise exception 'You may not make videos in this workspace' using errcode = '42501';
  elsif btrim(coalesce(c.name, '')) = '' then raise exception 'Give the campaign a name' using errcode = '23514'; end if;
  networks := case when 'all' = any (c.target_platforms) then '{Google Ads,Meta,TikTok,LinkedIn,YouTube}' else c.target_platforms end;
  insert into video_campaigns (id, workspace_id, created_by, name, description, composition_id, keywords, target_platforms,
    variants_per_keyword, input_props_template, status)
  values (c.id, p_workspace_id, auth.uid(), btrim(c.name), c.description, c.composition_id, coalesce(c.keywords, '{}'),
    coalesce(c.target_platforms, '{all}'), coalesce(c.variants_per_keyword, 1), coalesce(c.input_props_template, '{}'), 'queued')
  on conflict (id) do nothing;
  if not found then
    return (select total_jobs from video_campaigns where id = c.id and workspace_id = p_workspace_id);
  end if;
  insert into video_render_jobs (campaign_id, workspace_id, created_by, composition_id, input_props, keyword, variant_label, target_platform)
  select c.id, p_workspace_id, auth.uid(), c.composition_id, coalesce(c.input_props_template, '{}'), btrim(keyword), 'v' || variant, network
  from unnest(c.keywords) keyword cross join unnest(networks) network cross join generate_series(1, coalesce(c.variants_per_keyword, 1)) variant
  where btrim(keyword) <> ''
  on conflict do nothing;
  get diagnostics made = row_count;
  if made = 0 then raise exception 'Add a keyword first' using errcode = '23514';
  elsif made > 500 then raise exception 'A campaign has at most 500 videos' using errcode = '23514'; end if;
  perform internal.run_later('render-video-ad', jsonb_build_object('job_id', id), now(), id::text)
  from video_render_jobs where campaign_id = c.id;
  return made;
end $$;
