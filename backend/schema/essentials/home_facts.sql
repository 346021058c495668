/* What one unit of each currency is worth in that of the books, asked once for many rows. */
create or replace function rates_to_books(p_workspace_id uuid) returns jsonb language sql stable security definer set search_path = public as $$
  select coalesce(jsonb_object_agg(known.currency, internal.exchange_rate(p_workspace_id, known.currency, books.currency, current_date)), '{}')
  from internal.books_currency(p_workspace_id) books (currency), (
    select distinct unnest(array[base_currency, target_currency]) as currency from currency_exchange_rates
    where workspace_id = p_workspace_id and effective_date between current_date - 7 and current_date + 7
  ) known
  where p_workspace_id in (select my_workspaces())
$$;

/* What an amount is worth there, as those in several currencies compare. Without a rate of exchange it counts as it stands. */
create or replace function internal.worth_in_books(amount numeric, currency text, rates jsonb) returns numeric language sql immutable as $$
  select amount * coalesce((rates ->> currency)::numeric, 1)
$$;

/* The deals in these stages, those of the greatest worth first. */
create or replace function biggest_deals(p_workspace_id uuid, p_stages text[]) returns setof hub_deals language sql stable as $$
  select * from hub_deals d where workspace_id = p_workspace_id and deleted_at is null and stage = any (p_stages)
  order by internal.worth_in_books(value, currency, (select rates_to_books(p_workspace_id))) desc nulls last, id
$$;

/* What matters first to the signed-in person today, each kind with its most pressing record and how many there are.
   The page puts it into words. */
create or replace function get_home_facts(p_workspace_id uuid, p_today date)
returns table (fact text, id uuid, label text, detail text, due text, total bigint)
language sql stable set search_path = public as $$
  (select 'deal_overdue', d.id, d.name, company_name(d.company_id), d.expected_close_date::text, count(*) over ()
   from hub_deals d
   where d.workspace_id = p_workspace_id and d.owner_id = auth.uid() and d.deleted_at is null and not d.is_closed
     and d.expected_close_date < p_today
   order by internal.worth_in_books(d.value, d.currency, (select rates_to_books(p_workspace_id))) desc nulls last limit 1)
  union all
  (select 'deal_closing', d.id, d.name, company_name(d.company_id), d.expected_close_date::text, count(*) over ()
   from hub_deals d
   where d.workspace_id = p_workspace_id and d.owner_id = auth.uid() and d.deleted_at is null and not d.is_closed
     and d.expected_close_date between p_today and p_today + 14
   order by internal.worth_in_books(d.value, d.currency, (select rates_to_books(p_workspace_id))) desc nulls last limit 1)
  union all
  (select 'approval', a.id, approval_subject(a), a.message, a.expires_at::text, count(*) over ()
   from filter_approvals(p_workspace_id, 'waiting') a
   order by a.expires_at nulls last limit 1)
  union all
  (select 'task_overdue', t.id, t.title, null, t.due_date, count(*) over ()
   from my_tasks(p_workspace_id) t
   where t.status not in ('done', 'cancelled', 'rejected') and t.due_date < p_today::text
   order by t.due_date limit 1)
  union all
  (select 'ticket_urgent', s.id, s.subject, s.customer_name, s.created_at::text, count(*) over ()
   from hub_support_tickets s
   where s.workspace_id = p_workspace_id and s.status not in ('resolved', 'closed') and s.priority = 'urgent'
     and s.channel is distinct from 'application'
     and coalesce(s.assigned_to = auth.uid(), true)
   order by s.created_at limit 1)
  union all
  (select 'invoice_overdue', i.id, coalesce(company_name(i.company_id), i.invoice_number), i.invoice_number,
     i.due_date::text, count(*) over ()
   from invoices i
   where i.workspace_id = p_workspace_id and invoice_state(i.status, i.due_date, p_today) = 'overdue'
     and (i.created_by = auth.uid() or p_workspace_id in (select my_workspaces('finance', 'contribute')))
   order by internal.worth_in_books(i.amount_due, i.currency, (select rates_to_books(p_workspace_id))) desc nulls last limit 1)
  union all
  (select 'comments', d.id, d.name, c.author, c.latest::text, c.total
   from studio_projects d
   join lateral (
     select case when count(distinct coalesce(k.user_id::text, k.author_name)) = 1
         then min(coalesce(p.first_name, p.display_name, k.author_name)) end as author,
       max(k.created_at) as latest, count(*) as total
     from design_comments k left join profiles p on p.user_id = k.user_id
     where k.design_id = d.id and k.resolved is not true and k.user_id is distinct from auth.uid()
       and k.created_at > p_today - 7
   ) c on c.total > 0
   where d.workspace_id = p_workspace_id and d.created_by = auth.uid() and d.trashed_at is null
   order by c.latest desc limit 1)
$$;
