-- What guests are told of a venue, and how they may order there. Whoever manages the shop changes it.
create table if not exists epos_store_settings (
  venue_id uuid primary key,
  -- By weekday in English: {"monday": {"open": "09:00", "close": "17:00", "closed": false}}
  opening_hours jsonb not null default '{}'
);
call part_table('epos_store_settings', 'venue_id', 'epos_venues');
call read_only('epos_store_settings');

/* Changes the hours of one weekday, and leaves the others to whoever changes them at the same time. */
create or replace function set_opening_hours(p_venue_id uuid, p_day text, p_open text, p_close text, p_closed boolean) returns void
language plpgsql security definer set search_path = public as $$
declare
  venue epos_venues := (select v from epos_venues v where v.id = p_venue_id and (is_backend() or v.workspace_id in (select my_workspaces('retail', 'manage'))));
  hours jsonb := jsonb_build_object(p_day, jsonb_build_object('open', to_char(p_open::time, 'HH24:MI'), 'close', to_char(p_close::time, 'HH24:MI'), 'closed', p_closed));
begin
  if venue.id is null then raise exception 'You may not do this in this venue' using errcode = '42501'; end if;
  if p_day not in ('monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday') then raise exception 'There is no such day'; end if;
  insert into epos_store_settings as s (venue_id, opening_hours) values (venue.id, hours)
  on conflict (venue_id) do update set opening_hours = s.opening_hours || excluded.opening_hours;
end $$;
