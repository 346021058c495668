-- Digital cards that were saved to the wallet of a phone, or could not be.
create table if not exists wallet_pass_logs (
  id uuid primary key default gen_random_uuid(),
  card_id uuid,
  pass_type text not null check (pass_type in ('apple', 'google')),
  status text not null,
  error_message text,
  generated_at timestamptz not null default now()
);
call operators_table('wallet_pass_logs', 'figures', log => '');
call read_only('wallet_pass_logs');
call set_rule('wallet_pass_logs', 'select', $$(select sees_platform())$$);
call reference('wallet_pass_logs', 'card_id', 'digital_cards', 'cascade');
create index if not exists wallet_pass_logs_time on wallet_pass_logs (generated_at desc);

/* How many digital cards there are, and what became of them. */
create or replace function get_card_totals()
returns table (total_cards bigint, active_cards bigint, total_workspaces bigint, total_views bigint, total_contact_saves bigint,
  total_wallet_saves bigint, apple_passes bigint, google_passes bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select c.cards, c.active, c.workspaces, v.views, v.contacts, p.apple + p.google, p.apple, p.google
  from (select count(*) as cards, count(*) filter (where is_active is not false) as active, count(distinct workspace_id) as workspaces
    from digital_cards) c
  cross join (select count(*) as views, count(*) filter (where action = 'add_contact') as contacts from card_views) v
  cross join (select count(*) filter (where pass_type = 'apple') as apple, count(*) filter (where pass_type = 'google') as google
    from wallet_pass_logs where status = 'success') p;
end $$;

/* The newest cards, or those whose name, company or address holds a text. */
create or replace function get_card_list(p_search text default '')
returns table (id uuid, display_name text, job_title text, company text, email text, slug text, is_active boolean, created_at timestamptz,
  workspace_id uuid, workspace_name text, total_views bigint, unique_visitors bigint, mobile_views bigint, tablet_views bigint,
  desktop_views bigint, contact_saves bigint, wallet_saves bigint)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query
  with found as materialized (
    select c.*, w.name as place from digital_cards c join workspaces w on w.id = c.workspace_id
    where coalesce(p_search, '') = '' or strpos(lower(concat_ws(E'\n', c.display_name, c.company, c.slug)), lower(p_search)) > 0
    order by c.created_at desc, c.id limit 200
  )
  select f.id, f.display_name, f.job_title, f.company, f.email, f.slug, f.is_active is not false, f.created_at, f.workspace_id, f.place,
    v.views, v.visitors, v.mobile, v.tablet, v.desktop, v.contacts,
    (select count(*) from wallet_pass_logs l where l.card_id = f.id and l.status = 'success')
  from found f cross join lateral (
    select count(*) as views, count(distinct nullif(s.viewer_ip_hash, '')) as visitors, count(*) filter (where s.device = 'mobile') as mobile,
      count(*) filter (where s.device = 'tablet') as tablet, count(*) filter (where s.device = 'desktop') as desktop,
      count(*) filter (where s.action = 'add_contact') as contacts
    from card_views s where s.card_id = f.id) v
  order by f.created_at desc, f.id;
end $$;

/* The newest passes, with whose card it was. */
create or replace function get_wallet_passes()
returns table (id uuid, pass_type text, status text, error_message text, generated_at timestamptz, card_name text, workspace_name text)
language plpgsql stable security definer set search_path = public as $$
begin
  perform require_platform_view();
  return query select l.id, l.pass_type, l.status, l.error_message, l.generated_at, c.display_name, w.name
  from wallet_pass_logs l left join digital_cards c on c.id = l.card_id left join workspaces w on w.id = l.workspace_id
  order by l.generated_at desc limit 100;
end $$;
