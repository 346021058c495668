-- A venue to begin with, alone or with an example of menu, tables and staff. Each of these can run again and doubles nothing.

create or replace function internal.seed_roles(venue uuid) returns void language sql security definer set search_path = public as $$
  insert into epos_staff_roles (venue_id, name, display_name, color, permissions)
  select venue, r.name, r.display_name, r.color, (select coalesce(jsonb_object_agg(p, true), '{}') from unnest(string_to_array(r.rights, ' ')) p)
  from (values
    ('manager', 'Manager', '#6366f1', 'comp void price_override open_drawer stock_edit stock_remove purchase staff_view staff_edit schedule_view schedule_edit timesheet_view timesheet_edit roles_view roles_edit'),
    ('supervisor', 'Supervisor', '#0d9488', 'comp void open_drawer stock_edit staff_view schedule_view schedule_edit timesheet_view'),
    ('bartender', 'Bartender', '#db2777', 'schedule_view'),
    ('server', 'Server', '#ea580c', 'schedule_view'),
    ('chef', 'Chef', '#ca8a04', 'schedule_view')) r (name, display_name, color, rights)
  on conflict (venue_id, name) do nothing
$$;

/* Five people to try the counter with. Answers how many were new. */
create or replace function seed_staff(p_venue_id uuid) returns int language plpgsql security definer set search_path = public as $$
declare
  one record;
  added int := 0;
begin
  if not is_backend() and p_venue_id not in (select my_venues('staff_edit')) then
    raise exception 'You may not change the staff of this venue' using errcode = '42501';
  end if;
  perform internal.seed_roles(p_venue_id);
  for one in
    select * from (values
      ('Grace Lee', 'grace', '2101', 'manager', 18.5), ('Tom Reid', 'tom', '2102', 'supervisor', 14), ('Lucia Costa', 'lucia', '2103', 'bartender', 12.5),
      ('Ben Adeyemi', 'ben', '2104', 'server', 11.5), ('Mei Chen', 'mei', '2105', 'chef', 15)) s (name, address, pin, role, rate)
  loop
    if exists (select from epos_staff where venue_id = p_venue_id and email = one.address || '@staff.example') then continue; end if;
    begin
      perform save_staff(gen_random_uuid(), p_venue_id, one.name, one.role, one.address || '@staff.example', '+44 7700 90' || one.pin, one.rate, true, one.pin);
      added := added + 1;
    exception when raise_exception then
      -- Somebody has this PIN already.
      perform save_staff(gen_random_uuid(), p_venue_id, one.name, one.role, one.address || '@staff.example', '+44 7700 90' || one.pin, one.rate);
      added := added + 1;
    end;
  end loop;
  return added;
end $$;

drop function if exists seed_menu(uuid);
/* How many units of a currency buy about as much as one euro, for prices that are only examples. */
create or replace function internal.example_price(price numeric, currency text) returns numeric language sql immutable as $$
  select round(price * times, case when times >= 30 then 0 else 2 end) from (select case
    when currency in ('BRL', 'ILS', 'MYR', 'PLN', 'RON', 'AED', 'SAR', 'QAR', 'PEN') then 4
    when currency in ('CNY', 'DKK', 'HKD', 'MAD', 'MXN', 'NOK', 'SEK', 'ZAR') then 10
    when currency in ('CZK', 'EGP', 'PHP', 'THB', 'TRY', 'TWD', 'UAH', 'UYU') then 30
    when currency in ('ALL', 'BDT', 'DZD', 'INR', 'ISK', 'JPY', 'KES', 'NPR', 'RSD', 'RUB') then 100
    when currency in ('AMD', 'CRC', 'HUF', 'KZT', 'LKR', 'PKR') then 300
    when currency in ('ARS', 'CLP', 'IQD', 'KRW', 'NGN', 'XAF', 'XOF') then 1000
    when currency in ('COP', 'TZS', 'UGX') then 3000
    when currency in ('IDR', 'UZS', 'VND') then 10000 else 1 end as times) known
$$;
/* The words are those of whoever begins it, by the English ones. */
create or replace function seed_menu(p_venue_id uuid, p_words jsonb default '{}') returns void
language plpgsql security definer set search_path = public as $$
declare venue epos_venues := internal.own_venue(p_venue_id);
begin
  insert into epos_menu_categories (venue_id, name, color, sort_order)
  select venue.id, coalesce(p_words ->> c.name, c.name), c.color, c.place
  from (values ('Drinks', '#8a5a3c', 0), ('Kitchen', '#c8913a', 1), ('Shop', '#33483f', 2)) c (name, color, place)
  where not exists (select from epos_menu_categories o where o.venue_id = venue.id and o.name in (c.name, p_words ->> c.name));
  insert into epos_menu_items (venue_id, category_id, name, price, tax_rate, prep_time_minutes, stock_tracking, stock_quantity, low_stock_alert, sort_order)
  select venue.id, (select id from epos_menu_categories c where c.venue_id = venue.id and c.name in (i.category, p_words ->> i.category) limit 1),
    coalesce(p_words ->> i.name, i.name), internal.example_price(i.price, venue.currency),
    internal.tax_at(venue), i.minutes, i.stock is not null,
    i.stock, case when i.stock is not null then 3 end, i.place
  from (values ('Drinks', 'Coffee', 3, 4, null::int, 0), ('Drinks', 'Flat white', 3.8, 4, null, 1), ('Drinks', 'Tea', 2.9, 4, null, 2), ('Drinks', 'Lemonade', 3.5, 2, null, 3),
    ('Kitchen', 'Toast', 6.5, 9, null, 4), ('Kitchen', 'Soup', 7.9, 8, null, 5), ('Kitchen', 'Cake', 4.5, 2, null, 6),
    ('Shop', 'Mug', 14, null, 12, 7), ('Shop', 'Tote bag', 9, null, 20, 8)) i (category, name, price, minutes, stock, place)
  where not exists (select from epos_menu_items o where o.venue_id = venue.id and o.name in (i.name, p_words ->> i.name));
end $$;

drop function if exists seed_tables(uuid);
create or replace function seed_tables(p_venue_id uuid, p_words jsonb default '{}') returns void
language plpgsql security definer set search_path = public as $$
declare venue epos_venues := internal.own_venue(p_venue_id);
begin
  if exists (select from epos_tables where venue_id = venue.id) then return; end if;
  insert into epos_areas (venue_id, name, sort_order)
  values (venue.id, coalesce(p_words ->> 'Inside', 'Inside'), 0), (venue.id, coalesce(p_words ->> 'Terrace', 'Terrace'), 1);
  insert into epos_tables (venue_id, area_id, name, table_number, capacity, shape, position_x, position_y)
  select venue.id, (select id from epos_areas where venue_id = venue.id and name = coalesce(p_words ->> t.area, t.area) limit 1),
    replace(coalesce(p_words ->> 'Table #', 'Table #'), '#', t.number), t.number, t.seats, t.shape, t.x, t.y
  from (values ('Inside', '1', 2, 'round', 0, 0), ('Inside', '2', 4, 'square', 7, 0), ('Inside', '3', 4, 'square', 0, 8), ('Inside', '4', 6, 'rectangle', 7, 8),
    ('Terrace', '5', 2, 'round', 0, 0), ('Terrace', '6', 4, 'square', 0, 8)) t (area, number, seats, shape, x, y);
end $$;

/* Begins a venue, with whoever does as its first manager. The same id begins one. */
drop function if exists begin_venue(uuid, uuid, text, text, text, boolean);
create or replace function begin_venue(p_id uuid, p_workspace_id uuid, p_name text, p_currency text, p_pin text, p_has_example boolean default false,
  p_words jsonb default '{}') returns uuid
language plpgsql security definer set search_path = public as $$
declare
  person record;
  staff uuid := p_id;
begin
  if not is_backend() and p_workspace_id not in (select my_workspaces('retail', 'contribute')) then
    raise exception 'You may not begin a venue here' using errcode = '42501';
  end if;
  if coalesce(btrim(p_name), '') = '' then raise exception 'A venue needs a name' using hint = 'name'; end if;
  if exists (select from epos_venues where id = p_id and workspace_id <> p_workspace_id) then raise exception 'You may not begin a venue here' using errcode = '42501'; end if;
  insert into epos_venues (id, workspace_id, name, currency) values (p_id, p_workspace_id, btrim(p_name), p_currency) on conflict (id) do nothing;
  perform internal.seed_roles(p_id);
  select u.email, internal.own_name() as name into person from auth.users u where u.id = auth.uid();
  if not exists (select from epos_staff where venue_id = p_id) then
    insert into epos_staff (id, venue_id, name, email, role, user_id) values (staff, p_id, person.name, person.email, 'manager', auth.uid());
    perform internal.keep_pin(s, p_pin) from epos_staff s where s.id = staff;
  end if;
  insert into epos_earning_rules (venue_id, trigger, points) select p_id, 'spend', 1 where not exists (select from epos_earning_rules where venue_id = p_id);
  if p_has_example then
    perform seed_staff(p_id);
    perform seed_menu(p_id, p_words);
    perform seed_tables(p_id, p_words);
  end if;
  return p_id;
end $$;
