/* What was billed to customers ("sale") or by suppliers ("purchase") in a span of days, by currency and tax rate. What was taken off an
   invoice in these days counts like a sale that never was, with its share of each rate. All parts of an invoice together are the whole. */
create or replace function get_taxed_documents(
  p_workspace_id uuid, p_kind text, p_from date, p_to date, p_zone text default null, p_entity_id uuid default null
) returns table (currency text, rate numeric, net numeric, tax numeric) language sql stable as $$
  with credits as (
    select c.invoice_id, c.created_at, c.amount, sum(c.amount) over (partition by c.invoice_id order by c.created_at, c.id) as so_far
    from credit_applications c where p_kind = 'sale' and c.workspace_id = p_workspace_id
  ), documents as (
    -- From which part of it to which it counts.
    select coalesce(i.currency, 'USD') as currency, i.items, i.subtotal, i.discount_amount, i.tax_rate, i.tax_amount, 0::numeric as start, 1::numeric as stop
    from invoices i
    where p_kind = 'sale' and i.workspace_id = p_workspace_id and i.issue_date between p_from and p_to
      and i.status not in ('draft', 'voided', 'cancelled') and (p_entity_id is null or i.entity_id = p_entity_id)
    union all
    select coalesce(i.currency, 'USD'), i.items, i.subtotal, i.discount_amount, i.tax_rate, i.tax_amount, c.so_far / i.total, (c.so_far - c.amount) / i.total
    from credits c join invoices i on i.id = c.invoice_id
    where (c.created_at at time zone coalesce(p_zone, (select internal.zone_of(p_workspace_id))))::date between p_from and p_to
      and i.total <> 0 and i.status not in ('draft', 'voided', 'cancelled') and (p_entity_id is null or i.entity_id = p_entity_id)
    union all
    select b.currency, b.items, b.subtotal, 0, b.tax_rate, b.tax_amount, 0, 1
    from bills b
    where p_kind = 'purchase' and b.workspace_id = p_workspace_id and b.issue_date between p_from and p_to
      and b.status not in ('draft', 'voided') and (p_entity_id is null or b.entity_id = p_entity_id)
  ), taxed as (
    select d.currency, coin_digits(d.currency) as digits, d.start, d.stop, t.rate, t.net, t.tax
    from documents d cross join lateral (
      -- The taxes are together what is stored, as `taxesOf` writes them on papers.
      select r.rate, r.net, r.tax + case row_number() over (order by r.rate desc) when 1 then d.tax_amount - sum(r.tax) over () else 0 end as tax
      from tax_by_rate(d.items, d.discount_amount, d.tax_rate, coin_digits(d.currency)) r
      -- Another system may have brought it along without lines.
      union all select coalesce(d.tax_rate, 0), coalesce(d.subtotal, 0) - coalesce(d.discount_amount, 0), coalesce(d.tax_amount, 0)
      where jsonb_typeof(d.items) is distinct from 'array' or d.items = '[]'
    ) t
  ), parts as (
    select t.currency, t.rate, round((t.net + t.tax) * stop, digits) - round((t.net + t.tax) * start, digits) as gross,
      round(t.tax * stop, digits) - round(t.tax * start, digits) as tax
    from taxed t
  )
  select p.currency, p.rate, sum(p.gross - p.tax), sum(p.tax) from parts p group by 1, 2
$$;
