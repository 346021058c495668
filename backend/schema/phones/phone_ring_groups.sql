-- Colleagues and outside numbers at which a call rings together, or one after another.
create table if not exists phone_ring_groups (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  strategy text not null default 'all' check (strategy in ('all', 'order')),
  ring_seconds int not null default 25 check (ring_seconds between 5 and 60),
  fallback_mode text not null default 'voicemail' check (fallback_mode in ('voicemail', 'forward')),
  fallback_forward_to text check (fallback_forward_to ~ '^\+[1-9]\d{6,14}$'),
  constraint phone_ring_groups_forwards check (fallback_mode <> 'forward' or fallback_forward_to is not null)
);
call workspace_table('phone_ring_groups', 'members');

create table if not exists phone_ring_group_members (
  id uuid primary key default gen_random_uuid(),
  ring_group_id uuid not null,
  member_user_id uuid,
  member_e164 text check (member_e164 ~ '^\+[1-9]\d{6,14}$'),
  priority int not null default 0,
  notify_sms boolean not null default false,
  constraint phone_ring_group_members_one check (num_nonnulls(member_user_id, member_e164) = 1)
);
call part_table('phone_ring_group_members', 'ring_group_id', 'phone_ring_groups');
call no_reference('phone_ring_group_members', 'member_user_id');
call given_to_members('phone_ring_group_members', 'member_user_id');
create unique index if not exists phone_ring_group_members_people on phone_ring_group_members (ring_group_id, member_user_id);
create unique index if not exists phone_ring_group_members_numbers on phone_ring_group_members (ring_group_id, member_e164);

/* Keeps a group with all who belong to it, in the order in which they are given. `updated_at` is that of the group which somebody
   changed, so that nobody writes over what a colleague has changed since. */
create or replace function save_ring_group(p_group jsonb, p_members jsonb) returns uuid language plpgsql as $$
declare kept phone_ring_groups := jsonb_populate_record(null::phone_ring_groups, p_group);
begin
  if (select updated_at <> kept.updated_at from phone_ring_groups where id = kept.id for update) then
    raise exception 'A colleague has changed this group in the meantime. Close it and open it again' using errcode = '23514';
  end if;
  insert into phone_ring_groups (id, workspace_id, name, strategy, ring_seconds, fallback_mode, fallback_forward_to)
  values (kept.id, kept.workspace_id, kept.name, kept.strategy, kept.ring_seconds, kept.fallback_mode, kept.fallback_forward_to)
  on conflict (id) do update set name = excluded.name, strategy = excluded.strategy, ring_seconds = excluded.ring_seconds,
    fallback_mode = excluded.fallback_mode, fallback_forward_to = excluded.fallback_forward_to;
  delete from phone_ring_group_members where ring_group_id = kept.id;
  insert into phone_ring_group_members (ring_group_id, workspace_id, member_user_id, member_e164, notify_sms, priority)
  select kept.id, kept.workspace_id, (member ->> 'member_user_id')::uuid, member ->> 'member_e164',
    coalesce((member ->> 'notify_sms')::boolean, false), place
  from jsonb_array_elements(p_members) with ordinality given (member, place);
  return kept.id;
end $$;

/* Numbers of whoever leaves belong to nobody until somebody gets them, and no call waits for them any more. */
create or replace function internal.hand_on_numbers(gone memberships) returns void language plpgsql security definer set search_path = public as $$
begin
  update user_phone_numbers set assigned_to = null where workspace_id = gone.workspace_id and assigned_to = gone.user_id;
  update phone_numbers n set route_kind = null from phone_number_settings s
  where s.phone_number_id = n.id and n.workspace_id = gone.workspace_id and n.route_kind in ('user', 'profile')
    and coalesce(s.route_target_user_id, s.route_target_profile_id) = gone.user_id;
  delete from phone_ring_group_members where workspace_id = gone.workspace_id and member_user_id = gone.user_id;
end $$;
revoke execute on function internal.hand_on_numbers from public;
create or replace trigger hand_on_numbers after update on memberships for each row
when (is_live(old) and not is_live(new)) execute function hand_on();
