create table if not exists brand_registry (
  id uuid primary key default gen_random_uuid(),
  slug text not null,
  display_name text,
  primary_domain text,
  home_url text,
  contact_sales_email text,
  logo_url text,
  portal_logo_url text,
  favicon_url text,
  css_class text,
  primary_color text,
  accent_color text,
  welcome_headline text,
  welcome_subtitle text,
  welcome_primary_cta text,
  welcome_secondary_cta text,
  preserve_logo_color boolean default false,
  show_powered_by boolean default true,
  is_system boolean default false,
  is_active boolean default true,
  welcome_bullets text[]
);
call platform_table('brand_registry', 'everyone', log => 'brand');
create unique index if not exists brand_registry_once on brand_registry (slug);

insert into brand_registry (slug, display_name, home_url, accent_color, show_powered_by, is_system)
values ('zorvex', 'Zorvex', '/', '#2843dc', false, true)
on conflict (slug) do nothing;
