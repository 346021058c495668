-- The catalogue of apps. Navigation entries name their ids. Operators may change the rows, so they are only added.
create table if not exists app_registry (
  id text primary key,
  name text not null,
  description text,
  icon text,
  category text,
  status text,
  readiness text,
  brand_slug text,
  master_slug text,
  supabase_project_id text,
  display_order int,
  is_beta boolean default false,
  is_core_eligible boolean default false,
  is_onboarding_visible boolean default true
);
call platform_table('app_registry', log => 'app');

insert into app_registry (id, name, description, icon, category, display_order, status, is_core_eligible)
select app.*, 'online', true from (values
  ('design', 'Design', 'Posters, presentations and boards', 'pen-tool', 'create', 10),
  ('documents', 'Documents', 'Letters, reports and handbooks', 'file-text', 'create', 20),
  ('sheets', 'Sheets', 'Tables that calculate', 'table-2', 'create', 30),
  ('video', 'Video', 'Videos from clips, slides and speech', 'clapperboard', 'create', 40),
  ('websites', 'Websites', 'Pages and shops under your own address', 'globe', 'create', 50),
  ('glinto', 'Short videos', 'Ideas, practice and a calendar for short videos', 'smartphone', 'create', 60),
  ('events', 'Events', 'Invitations, guests and photos', 'party-popper', 'create', 70),
  ('recordings', 'Recordings', 'Videos of the screen with comments', 'film', 'create', 80),
  ('assets', 'Assets', 'The file library of the workspace', 'folder-open', 'brand', 90),
  ('brand-studio', 'Brand studio', 'Logos, colors and fonts of the brand', 'layout-template', 'brand', 100),
  ('brand-portals', 'Portals', 'Press kits and shops for partners', 'panels-top-left', 'brand', 110),
  ('brand-insights', 'Brand insights', 'What is used, and by whom', 'chart-column', 'brand', 120),
  ('crm', 'CRM', 'Contacts, companies and deals', 'handshake', 'customers', 130),
  ('support', 'Support', 'Tickets and who answers them', 'life-buoy', 'customers', 140),
  ('phone', 'Phone', 'Calls, numbers and voice messages', 'phone', 'customers', 150),
  ('forms', 'Forms', 'Questions that become contacts and tickets', 'clipboard-list', 'customers', 160),
  ('ads', 'Ads', 'Campaigns in several networks', 'badge-percent', 'customers', 170),
  ('finance', 'Finance', 'Invoices, bills and the ledger', 'landmark', 'operations', 180),
  ('ops', 'Orders and stock', 'Sales, purchases and the warehouse', 'package-check', 'operations', 190),
  ('hr', 'HR', 'People, leave and contracts', 'heart-handshake', 'operations', 200),
  ('time-attendance', 'Time', 'Hours worked and their review', 'timer', 'operations', 210),
  ('payroll', 'Payroll', 'Pay runs and payslips', 'wallet', 'operations', 220),
  ('recruitment', 'Recruitment', 'Job ads and candidates', 'user-round-plus', 'operations', 230),
  ('safety', 'Site safety', 'Inspections and incidents', 'hard-hat', 'operations', 240),
  ('sign', 'Sign', 'Documents sent for signature', 'signature', 'operations', 250),
  ('equity', 'Equity', 'Shares, grants and rounds', 'chart-pie', 'operations', 260),
  ('epos', 'Counter', 'The till of the shop', 'calculator', 'retail', 280),
  ('kitchen-tables', 'Tables and kitchen', 'Seats, orders and what is cooking', 'armchair', 'retail', 290),
  ('ordering', 'Online orders', 'Orders from guests'' own phones', 'shopping-cart', 'retail', 300),
  ('loyalty', 'Loyalty', 'Points and rewards', 'gift', 'retail', 310),
  ('chat', 'Chat', 'Channels, messages and huddles', 'message-circle', 'work', 320),
  ('email', 'Mail and calendar', 'Mailboxes, events and invitations', 'mail', 'work', 330),
  ('meetings', 'Meetings', 'Video calls and their notes', 'video', 'work', 340),
  ('workflows', 'Workflows', 'Steps that run by themselves', 'workflow', 'work', 350)
) app on conflict (id) do nothing;
-- The shop has an app for each of its parts, and switched off this one changed nothing.
call once('app_registry: no retail', $$delete from app_registry where id = 'retail'$$);
call once('app_registry: brand studio', $$
  update app_registry set description = 'Logos, colors and typefaces of the brand'
  where id = 'brand-studio' and description = 'Templates that keep to the brand'
$$);
call once('app_registry: videos and fonts', $$
  update app_registry set description = replace(replace(replace(description, 'Films', 'Videos'), 'films', 'videos'), 'typefaces', 'fonts')
  where id in ('video', 'glinto', 'recordings', 'brand-studio')
$$);
