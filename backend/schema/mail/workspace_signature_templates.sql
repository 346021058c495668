-- A signature of the company. `recommended` is offered to members as their own; the other modes stand before, after or in
-- place of everybody's signature, in all mail or in that of the mailboxes, groups and people that are named.
create table if not exists workspace_signature_templates (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  description text,
  body_html text not null default '',
  preview_image text,
  enforce_mode text not null default 'recommended' check (enforce_mode in ('recommended', 'prepend', 'append', 'forced')),
  applies_to_mailbox_ids uuid[] not null default '{}',
  applies_to_group_ids uuid[] not null default '{}',
  applies_to_user_ids uuid[] not null default '{}',
  is_active boolean not null default true,
  sort_order int not null default 0
);
call workspace_table('workspace_signature_templates', 'members');
call shows_files('workspace_signature_templates', '{body_html}');

/* What the company adds to the mail that the signed-in person writes from a mailbox, in its order. */
create or replace function my_signature_policies(p_workspace_id uuid, p_mailbox_id uuid default null)
returns setof workspace_signature_templates language sql stable as $$
  select * from workspace_signature_templates
  where workspace_id = p_workspace_id and is_active and enforce_mode <> 'recommended' and (
    applies_to_mailbox_ids || applies_to_group_ids || applies_to_user_ids = '{}'
    or p_mailbox_id = any (applies_to_mailbox_ids) or auth.uid() = any (applies_to_user_ids)
    or applies_to_group_ids && array(select my_groups()))
  order by sort_order, created_at
$$;
