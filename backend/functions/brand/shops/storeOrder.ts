import type { InferOutput } from 'valibot'
import { contactOf } from '~/backend/functions/growth/customers/contactOf'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { writeAddress } from '~/packages/core/storefront/shop'
import type { customerFields, shippingFields } from './customerFields'
import { inOneLine, type SellingShop } from './tellOfOrder'

type Order = {
  id: string
  customer: InferOutput<typeof customerFields>
  shipping?: InferOutput<typeof shippingFields> | null
}
type Line = { description: string; quantity: number; unit_price: number; tax_rate: number }
export type StoredOrder = { order_number: string; total: number }

/** Makes the sales order, by the procedures that make all of them, and has its goods kept. */
export async function storeOrder(
  sql: Sql,
  shop: Pick<SellingShop, 'id' | 'workspace_id' | 'currency' | 'created_by'>,
  { id, customer, shipping }: Order,
  lines: Line[],
): Promise<StoredOrder> {
  const { workspace_id: workspaceId } = shop
  const contact = await contactOf(sql, { workspaceId, ...customer, source: 'shop', status: 'customer' })
  const order = {
    customer_name: inOneLine(customer.company || customer.name),
    customer_contact_id: contact,
    currency: shop.currency,
    notes: customer.note?.trim() || null,
    sales_portal_id: shop.id,
    shipping_address: shipping ? writeAddress(shipping) : null,
  }
  await sql.query(
    `select save_sales_order($1, $2, $3::jsonb || jsonb_build_object('order_date', internal.today_of($5),
       'customer_company_id', (select company_id from hub_contacts where id = $6)), $4)`,
    [workspaceId, id, JSON.stringify(order), JSON.stringify(lines), shop.created_by, contact],
  )
  await sql.query(`select set_sales_order_status($1, 'confirmed')`, [id])
  const [stored] = await sql.query<StoredOrder>(
    'select order_number, total::float8 from erp_sales_orders where id = $1',
    [id],
  )
  return stored!
}

const isOnHold = (error: unknown) => error instanceof Error && Reflect.get(error, 'hint') === 'credit_hold'

/** Strangers can type any address, and learn nothing of who owes what. */
export async function takeOrder<Answer>(take: () => Promise<Answer>): Promise<Answer> {
  try {
    return await take()
  } catch (error) {
    if (isOnHold(error)) throw new FunctionProblem(409, 'This order cannot be taken here. Please write to us')
    throw error
  }
}
