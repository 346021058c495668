-- What customers pay for items, by the quantity that they take.
create table if not exists erp_price_lists (
  id uuid primary key default gen_random_uuid(),
  name text not null,
  currency text not null,
  is_default boolean not null default false,
  is_active boolean not null default true
);
call workspace_table('erp_price_lists', 'sales');
call recorded('erp_price_lists', 'price_list');
create unique index if not exists erp_price_lists_default on erp_price_lists (workspace_id, currency) where is_default;

/* A new usual list takes the place of the former one. */
create or replace function follow_usual_list() returns trigger language plpgsql as $$
begin
  update erp_price_lists set is_default = false
  where workspace_id = new.workspace_id and currency = new.currency and is_default and id <> new.id;
  return new;
end $$;
create or replace trigger follow_usual_list before insert or update on erp_price_lists
  for each row when (new.is_default) execute function follow_usual_list();

create table if not exists erp_price_list_items (
  id uuid primary key default gen_random_uuid(),
  price_list_id uuid not null,
  item_id uuid not null,
  min_quantity numeric(18,4) not null default 1,
  unit_price numeric(18,4) not null
);
call part_table('erp_price_list_items', 'price_list_id', 'erp_price_lists');
call recorded('erp_price_list_items', 'listed_price');
call reference('erp_price_list_items', 'item_id', 'erp_inventory_items', 'cascade');
create unique index if not exists erp_price_list_items_once on erp_price_list_items (price_list_id, item_id, min_quantity);

call reference('hub_companies', 'default_price_list_id', 'erp_price_lists');

/* What one piece costs a customer: by the list of the order, else that of the customer, else the usual one. Nothing where none of them
   names the item, or only in another currency. */
create or replace function calculate_line_price(
  p_workspace_id uuid, p_item_id uuid, p_qty numeric, p_company_id uuid default null, p_price_list_id uuid default null, p_currency text default null
) returns numeric language sql stable as $$
  select p.unit_price
  from erp_price_lists l join erp_price_list_items p on p.price_list_id = l.id
  where l.workspace_id = p_workspace_id and l.is_active and p.item_id = p_item_id and p.min_quantity <= p_qty
    and (p_currency is null or l.currency = p_currency)
    and (l.is_default or l.id = p_price_list_id or l.id = (select default_price_list_id from hub_companies where id = p_company_id))
  order by l.id = p_price_list_id desc nulls last, l.is_default, p.min_quantity desc limit 1
$$;
