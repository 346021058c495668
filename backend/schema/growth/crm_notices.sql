-- What the customers' area tells people, written with the change itself. `settings.crm_notifications` of the workspace switches
-- single kinds off; all are on until then.

/* Tells somebody of a customer, and with `and_managers` also whoever manages customers there. Who did it themselves knows. */
create or replace function internal.tell_of_customer(
  workspace uuid, setting text, kind text, title text, link text, person uuid, and_managers boolean default true,
  entity_type text default null, entity_id uuid default null
) returns void language sql security definer set search_path = public as $$
  insert into notifications (workspace_id, user_id, source_user_id, type, title, link, related_entity_type, related_entity_id)
  select workspace, told, (select user_id from profiles where user_id = auth.uid()), kind, tell_of_customer.title,
    tell_of_customer.link, tell_of_customer.entity_type, tell_of_customer.entity_id
  from (select person as told union select internal.managers_of(workspace, 'crm') where and_managers) people
  where told is not null and told is distinct from auth.uid()
    and exists (select from memberships m where m.workspace_id = workspace and m.user_id = told and is_live(m))
    and not loads_samples()
    and (select coalesce(settings #> array['crm_notifications', setting], 'true') <> 'false' from workspaces where id = workspace)
$$;
revoke execute on function internal.tell_of_customer from public, anon, authenticated;
grant execute on function internal.tell_of_customer to service_role;

/* A single new contact who may buy something. Whoever brings many in at once knows of them. */
create or replace function tell_of_lead() returns trigger language plpgsql security definer set search_path = public as $$
begin
  if (select count(*) from (select from added limit 2) few) = 1 then
    perform internal.tell_of_customer(workspace_id, 'new_lead', 'contact_lead',
      'New lead: ' || coalesce(nullif(full_name, ''), email, phone, '?'), '/customers/contacts/' || id, owner_id,
      entity_type => 'contact', entity_id => id)
    from added where import_source is null and lead_status = 'new';
  end if;
  return null;
end $$;
create or replace trigger tell_of_lead after insert on hub_contacts referencing new table as added
  for each statement execute function tell_of_lead();

create or replace function tell_of_deal() returns trigger language plpgsql security definer set search_path = public as $$
declare
  before hub_deals;
  link text := '/customers/deals/' || new.id;
begin
  if tg_op = 'UPDATE' then before := old; end if;
  if new.deleted_at is not null then return null; end if;
  if new.owner_id is distinct from before.owner_id then
    if before.owner_id is not null then perform internal.end_news('deal', array[new.id::text], before.owner_id); end if;
    perform internal.tell_of_customer(new.workspace_id, 'deal_assigned', 'deal_given', new.name || ' is your deal now', link, new.owner_id, false, 'deal', new.id);
  end if;
  if new.is_won and before.is_won is not true then
    perform internal.tell_of_customer(new.workspace_id, 'deal_won', 'deal_won', 'Deal won: ' || new.name, link, new.owner_id, true, 'deal', new.id);
  elsif new.is_closed and not new.is_won and (before.is_closed is not true or before.is_won) then
    perform internal.tell_of_customer(new.workspace_id, 'deal_lost', 'deal_lost', 'Deal lost: ' || new.name, link, new.owner_id, true, 'deal', new.id);
  end if;
  return null;
end $$;
create or replace trigger tell_of_new_deal after insert on hub_deals for each row execute function tell_of_deal();
create or replace trigger tell_of_deal after update on hub_deals for each row
  when ((new.owner_id, new.is_won, new.is_closed) is distinct from (old.owner_id, old.is_won, old.is_closed)) execute function tell_of_deal();

/* Customers who come close to leaving: a few by name, many together. */
create or replace function tell_of_risk() returns trigger language plpgsql security definer set search_path = public as $$
declare risky uuid[];
begin
  if tg_op = 'INSERT' then
    select array_agg(id) into risky from after where churn_risk >= 0.7;
  else
    select array_agg(a.id) into risky from after a join before b on b.id = a.id
    where a.churn_risk >= 0.7 and coalesce(b.churn_risk, 0) < 0.7;
  end if;
  if cardinality(risky) > 3 then
    perform internal.tell_of_customer(workspace_id, 'customer_at_risk', 'company_at_risk', count(*) || ' customers may leave',
      '/customers/health?risk=high', null) from after where id = any (risky) group by workspace_id;
  else
    perform internal.tell_of_customer(s.workspace_id, 'customer_at_risk', 'company_at_risk', coalesce(c.name, nullif(p.full_name, ''), p.email, '?') || ' may leave',
      case when c.id is null then '/customers/contacts/' || p.id else '/customers/companies/' || c.id end, coalesce(c.owner_id, p.owner_id),
      entity_type => case when c.id is null then 'contact' else 'company' end, entity_id => coalesce(c.id, p.id))
    from after s left join hub_companies c on c.id = s.company_id left join hub_contacts p on p.id = s.contact_id where s.id = any (risky);
  end if;
  return null;
end $$;
create or replace trigger tell_of_new_risk after insert on hub_customer_states referencing new table as after
  for each statement execute function tell_of_risk();
create or replace trigger tell_of_risk after update on hub_customer_states referencing old table as before new table as after
  for each statement execute function tell_of_risk();

/* Of a request hears who reads the mailbox to which it came. */
create or replace function tell_of_request() returns trigger language plpgsql security definer set search_path = public as $$
begin
  perform internal.tell_of_customer(new.workspace_id, 'new_intake', 'contact_request',
    'New request: ' || coalesce(nullif(new.subject, ''), new.from_name, new.from_address, '?'), '/customers/intake?mail=' || new.id, person, false)
  from internal.managers_of(new.workspace_id, 'crm') person
  where new.mailbox_ids = '{}' or exists (select from unnest(new.mailbox_ids) mailbox where internal.shares_mailbox(mailbox, person));
  return null;
end $$;
create or replace trigger tell_of_request after update on hub_sales_intake for each row
  when (new.status = 'new' and old.status = 'reading') execute function tell_of_request();
