-- What customers have ordered in print, as the provider that prints it tells. Only functions write here.
create table if not exists print_orders (
  id uuid primary key default gen_random_uuid(),
  status text not null default 'pending',
  /* Who gets it, and what it costs. */
  customer_json jsonb not null default '{}',
  totals_json jsonb not null default '{}',
  print_file_url text,
  /* Its number there, or why there is none. */
  provider_order_id text,
  fulfilment_error text
);
-- Names and addresses of customers are nothing for all who design.
call managed_table('print_orders', 'create');
call read_only('print_orders');
call fills_page('print_orders', '/create/print-orders /customers/sales/print-orders');
-- What is printed: the template, the copies and the printer, and what the customer filled in and chose.
alter table print_orders add column if not exists details_json jsonb not null default '{}', add column if not exists sales_portal_id uuid;
call reference('print_orders', 'sales_portal_id', 'sales_portals');
-- Whoever sells looks after what was ordered in a shop.
call allow_also('print_orders', 'select', $$sales_portal_id is not null and workspace_id in (select my_workspaces('sales', 'contribute'))$$);
call allow_also('print_orders', 'select', $$(select operator_may('print_orders.view'))$$);
create index if not exists print_orders_time on print_orders (created_at desc);
-- Whoever sells has to order it elsewhere.
call given_up('hand-over-print-order', 'id', $$
  with lost as (
    update print_orders set status = 'failed', fulfilment_error = 'The printer took no order for hours' where id = $1 and status = 'pending' returning *)
  select internal.tell_of_customer(o.workspace_id, 'shop_order', 'shop_order', format('%s × %s is not being printed', o.totals_json ->> 'copies',
    o.totals_json ->> 'product'), '/brand/portals/sales/' || s.id || '?tab=templates', s.created_by)
  from lost o join sales_portals s on s.id = o.sales_portal_id$$);
