create table if not exists digital_cards (
  id uuid primary key default gen_random_uuid(),
  slug text not null,
  display_name text,
  job_title text,
  email text,
  phone text,
  company text,
  website text,
  linkedin_url text,
  twitter_url text,
  instagram_url text,
  bio text,
  primary_color text,
  secondary_color text,
  avatar_url text,
  logo_url text,
  user_id uuid,
  show_create_card_cta boolean default true,
  is_active boolean default true
);
call workspace_table('digital_cards', 'members');
call allow_also('digital_cards', 'insert', is_mine());
call allow_also('digital_cards', 'update', is_mine());
call allow_also('digital_cards', 'delete', is_mine());
call reference('digital_cards', 'user_id', 'profiles');
create unique index if not exists digital_cards_once on digital_cards (slug);
-- A card is open to everybody by its address, as long as the person works here.
call linked('digital_cards', 'card', slug => 'slug', condition => $$exists (select from memberships m
  where m.workspace_id = digital_cards.workspace_id and m.user_id = digital_cards.user_id and is_live(m))$$);

/* Whether the address of a card belongs to another one, of whatever workspace. */
create or replace function is_card_address_taken(p_slug text, p_card_id uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select auth.uid() is not null and exists (select from digital_cards where slug = p_slug and id <> p_card_id)
$$;

call second_name('mail_digital_cards', 'digital_cards', '{name=display_name, is_published=is_active}');

create table if not exists card_views (
  id uuid primary key default gen_random_uuid(),
  action text,
  viewer_ip_hash text,
  card_id uuid not null
);
-- Of the visitor: a phone, a tablet or a desk.
alter table card_views add column if not exists device text check (device in ('tablet', 'mobile', 'desktop'));
call part_table('card_views', 'card_id', 'digital_cards');
