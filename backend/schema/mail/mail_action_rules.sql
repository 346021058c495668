-- What becomes of mail by itself: in one mailbox, or in all of the company. Rules run in the order in which they were made, until
-- one moves the mail.
create table if not exists mail_action_rules (
  id uuid primary key default gen_random_uuid(),
  name text,
  mailbox_id uuid,
  match_from_domain text,
  match_from_address text,
  match_subject_contains text,
  match_category text,
  match_older_than_minutes int check (match_older_than_minutes > 0),
  match_is_read boolean,
  match_similar_min_ratio numeric check (match_similar_min_ratio between 0 and 1),
  match_similar_subject text,
  action text not null check (action in ('move_to_folder', 'archive', 'label', 'mark_read', 'mark_spam')),
  action_folder_id uuid,
  action_label text,
  enabled boolean not null default true
);
call workspace_table('mail_action_rules', 'members');
call reference('mail_action_rules', 'mailbox_id', 'mail_mailboxes', 'cascade');
call reference('mail_action_rules', 'action_folder_id', 'mail_folders');
call allow_only('mail_action_rules', 'mailbox_id is null or mailbox_id in (select my_mailbox_ids())');
-- Whoever answers from a mailbox sorts it, too. What holds everywhere is up to administrators.
do $$ declare command text; begin
  foreach command in array array['insert', 'update', 'delete'] loop
    call set_rule('mail_action_rules', command, format('workspace_id in (select my_workspaces()) and mailbox_id in (select my_writing_mailbox_ids())
      or mailbox_id is null and %s', rows_of('admin', 'manage')));
  end loop;
end $$;

-- Mail would not arrive where its label can't be made.
alter table mail_action_rules drop constraint if exists mail_action_rules_label;
alter table mail_action_rules add constraint mail_action_rules_label
  check (length(btrim(action_label)) between 1 and 200) not valid;

create or replace function guard_mail_rule() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if new.action_folder_id is not null and not exists (
    select from mail_folders where id = new.action_folder_id and mailbox_id = new.mailbox_id and kind = 'folder') then
    raise exception 'This folder lies in another mailbox' using errcode = '23503';
  end if;
  return new;
end $$;
create or replace trigger guard_mail_rule before insert or update of action_folder_id, mailbox_id on mail_action_rules
for each row execute function guard_mail_rule();

-- Which rules have worked on a message later than on its arrival: what somebody puts back then stays there.
alter table mail_messages add column if not exists ruled_by uuid[] not null default '{}';
call no_reference('mail_messages', 'ruled_by');

create or replace function internal.rule_fits(r mail_action_rules, sender text, subject text, category text, received timestamptz, is_read boolean)
returns boolean language sql stable as $$
  select (r.match_from_domain is null or '.' || split_part(lower(sender), '@', 2) like '%.' || literal_pattern(lower(ltrim(r.match_from_domain, '@'))))
    and (r.match_from_address is null or lower(sender) = lower(r.match_from_address))
    and (r.match_subject_contains is null or strpos(lower(subject), lower(r.match_subject_contains)) > 0)
    and (r.match_category is null or category = r.match_category)
    and (r.match_older_than_minutes is null or received < now() - r.match_older_than_minutes * interval '1 minute')
    and (r.match_is_read is null or is_read = r.match_is_read)
    and (r.match_similar_min_ratio is null or similarity(lower(subject), lower(coalesce(r.match_similar_subject, ''))) >= r.match_similar_min_ratio)
$$;

/* Whether a rule is for the mail of a mailbox. What people have at other providers is sorted by their own rules alone. */
create or replace function internal.rule_covers(r mail_action_rules, box mail_mailboxes) returns boolean language sql immutable as $$
  select r.workspace_id = box.workspace_id
    and case when r.mailbox_id is null then box.mailbox_type is distinct from 'external' else r.mailbox_id = box.id end
$$;

/* A label as the mailbox has it, which gets it where it has none. */
create or replace function internal.label_of(box uuid, label text) returns text language plpgsql as $$
declare known text := (select name from mail_folders where mailbox_id = box and kind = 'label' and lower(name) = lower(label) limit 1);
begin
  if known is null then
    insert into mail_folders (workspace_id, mailbox_id, kind, name) select workspace_id, id, 'label', label from mail_mailboxes where id = box
    on conflict do nothing;
  end if;
  return coalesce(known, label);
end $$;

/* Where a mail lies that arrives, what it is labelled, and whether it counts as read. Those on age and on what was read run later. */
create or replace function internal.sort_mail(workspace uuid, box uuid, sender text, subject text, category text, place text)
returns table (folder text, custom_folder_id uuid, labels text[], is_read boolean) language plpgsql as $$
declare
  r mail_action_rules;
  label text;
begin
  folder := place;
  labels := '{}';
  is_read := false;
  for r in select a.* from mail_action_rules a join mail_mailboxes b on b.id = box
    where place = 'inbox' and a.workspace_id = workspace and internal.rule_covers(a, b) and a.enabled
      and a.match_older_than_minutes is null and a.match_is_read is not true
      and internal.rule_fits(a, sender, subject, category, now(), false)
    order by a.created_at, a.id
  loop
    if r.action = 'label' and r.action_label is not null then
      label := internal.label_of(box, r.action_label);
      if not labels @> array[label] then labels := labels || label; end if;
    elsif r.action = 'mark_read' then is_read := true;
    elsif r.action = 'mark_spam' then folder := 'spam';
    elsif r.action = 'archive' then folder := 'archive';
    elsif r.action = 'move_to_folder' then custom_folder_id := r.action_folder_id;
    end if;
    exit when folder <> 'inbox' or custom_folder_id is not null;
  end loop;
  return next;
end $$;

/* The stored mail of some mailboxes in which a rule would change something. What somebody has filed stays there. */
create or replace function internal.mail_for_rule(r mail_action_rules, boxes uuid[]) returns setof mail_messages language sql stable as $$
  select * from mail_messages m
  where m.mailbox_id = any (boxes) and m.folder in ('inbox', 'archive')
    and not m.is_outbound and not m.is_draft and m.snoozed_until is null
    and internal.rule_fits(r, m.from_address, m.subject, m.ai_category, m.received_at, m.is_read)
    and case r.action when 'label' then not exists (select from unnest(m.labels) own where lower(own) = lower(r.action_label))
      when 'mark_read' then not m.is_read when 'archive' then m.custom_folder_id is null and m.folder = 'inbox' else m.custom_folder_id is null end
$$;

/* Does with messages what a rule says. Answers what stood there before, for `restore_mail`. */
create or replace function internal.run_rule(r mail_action_rules, ids uuid[]) returns jsonb language plpgsql as $$
declare before jsonb;
begin
  if r.action = 'move_to_folder' and r.action_folder_id is null or r.action = 'label' and r.action_label is null then return '[]'; end if;
  with found as (select * from mail_messages where id = any (ids) for update), changed as (
    update mail_messages m set
      folder = case r.action when 'mark_spam' then 'spam' when 'archive' then 'archive' else m.folder end,
      custom_folder_id = case when r.action = 'move_to_folder' then r.action_folder_id else m.custom_folder_id end,
      labels = case when r.action = 'label' then m.labels || internal.label_of(m.mailbox_id, r.action_label) else m.labels end,
      is_read = m.is_read or r.action = 'mark_read',
      ruled_by = m.ruled_by || r.id
    from found where m.id = found.id returning internal.mail_state(row(found.*)::mail_messages) as state
  )
  select coalesce(jsonb_agg(state), '[]') into before from changed;
  return before;
end $$;

/* Applies a rule to the mail that is there already, in the mailboxes that the caller reads: to 1000 at a time, the newest first. */
create or replace function apply_mail_rule(p_id uuid) returns jsonb language plpgsql security definer set search_path = public as $$
declare r mail_action_rules := (select a from mail_action_rules a where id = p_id and case when mailbox_id is null
  then workspace_id in (select my_workspaces('admin', 'manage')) else mailbox_id in (select my_writing_mailbox_ids()) end);
begin
  if r.id is null then raise exception 'You may not use this rule' using errcode = '42501'; end if;
  return internal.run_rule(r, array(select m.id from internal.mail_for_rule(r, array(
    select id from mail_mailboxes b where internal.rule_covers(r, b) and id in (select my_mailbox_ids()))) m
    order by m.received_at desc, m.id limit 1000));
end $$;

/* How many stored messages a rule fits that may not be saved yet. Nobody reads on beyond 1000. */
create or replace function count_mail_for_rule(p_rule jsonb) returns int language sql stable security definer set search_path = public as $$
  select count(*)::int from jsonb_populate_record(null::mail_action_rules, p_rule) r cross join lateral (
    select from internal.mail_for_rule(r, array(
      select id from mail_mailboxes b where internal.rule_covers(r, b) and id in (select my_mailbox_ids()))) limit 1000) found
$$;

/* Runs the rules on age and on what was read, each once a message and for a month after its time has come. */
create or replace function internal.sort_older_mail(workspace uuid) returns void language plpgsql as $$
declare
  r mail_action_rules;
  boxes uuid[];
begin
  for r in select * from mail_action_rules
    where workspace_id = workspace and enabled and (match_older_than_minutes is not null or match_is_read) order by created_at, id
  loop
    -- With a query in its place all mail would be read each time, and not only what is new enough.
    boxes := array(select id from mail_mailboxes b where workspace_id = r.workspace_id and internal.rule_covers(r, b));
    perform internal.run_rule(r, array(
      select m.id from internal.mail_for_rule(r, boxes) m
      where m.folder = 'inbox' and not m.ruled_by @> array[r.id]
        and m.received_at > greatest(r.created_at, now() - interval '30 days') - coalesce(r.match_older_than_minutes, 0) * interval '1 minute'
      limit 1000));
  end loop;
end $$;
