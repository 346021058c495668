/* What was billed to customers ("sale") or by suppliers ("purchase") in a span of days, by currency and tax rate. What was taken off an
   invoice in these days counts like a sale that never was, with its share of each rate. */
create or replace function get_taxed_documents(
  p_workspace_id uuid, p_kind text, p_from date, p_to date, p_zone text default 'UTC', p_entity_id uuid default null
) returns table (currency text, rate numeric, net numeric, tax numeric) language sql stable as $$
  with documents as (
    select coalesce(i.currency, 'USD') as currency, i.items, i.subtotal, i.discount_amount, i.tax_rate, i.tax_amount, 1::numeric as share
    from invoices i
    where p_kind = 'sale' and i.workspace_id = p_workspace_id and i.issue_date between p_from and p_to
      and i.status not in ('draft', 'voided', 'cancelled') and (p_entity_id is null or i.entity_id = p_entity_id)
    union all
    select coalesce(i.currency, 'USD'), i.items, i.subtotal, i.discount_amount, i.tax_rate, i.tax_amount, -c.amount / i.total
    from credit_applications c join invoices i on i.id = c.invoice_id
    where p_kind = 'sale' and c.workspace_id = p_workspace_id and (c.created_at at time zone p_zone)::date between p_from and p_to
      and i.total <> 0 and i.status not in ('draft', 'voided', 'cancelled') and (p_entity_id is null or i.entity_id = p_entity_id)
    union all
    select b.currency, b.items, b.subtotal, 0, b.tax_rate, b.tax_amount, 1
    from bills b
    where p_kind = 'purchase' and b.workspace_id = p_workspace_id and b.issue_date between p_from and p_to
      and b.status not in ('draft', 'voided') and (p_entity_id is null or b.entity_id = p_entity_id)
  )
  select d.currency, taxed.rate, round(sum((taxed.net + taxed.tax) * share - round(taxed.tax * share, coin_digits(d.currency))), coin_digits(d.currency)),
    sum(round(taxed.tax * share, coin_digits(d.currency)))
  from documents d cross join lateral (
    select t.* from tax_by_rate(d.items, d.discount_amount, d.tax_rate, coin_digits(d.currency)) t
    -- Another system may have brought it along without lines.
    union all select coalesce(d.tax_rate, 0), coalesce(d.subtotal, 0) - coalesce(d.discount_amount, 0), coalesce(d.tax_amount, 0)
    where jsonb_typeof(d.items) is distinct from 'array' or d.items = '[]'
  ) taxed
  group by d.currency, taxed.rate
$$;
