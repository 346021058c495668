import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter, sharedLimiter } from '~/backend/server/limiter'
import { linkFields, perMinute } from '~/backend/server/links/openLink'
import { taxAbroad } from '~/packages/core/documents/taxAbroad'
import {
  atQuantity,
  mostPieces,
  pricesInLine,
  writeGoods,
  type OrderedGoods,
  type ShopOrderAnswer,
  type ShopProduct,
} from '~/packages/core/storefront/shop'
import { customerFields, shippingFields } from './shops/customerFields'
import { openShop, type OpenedShop } from './shops/openShop'
import { storeOrder, type StoredOrder, takeOrder } from './shops/storeOrder'
import { findShop, inOneLine, mailOrder, type SellingShop } from './shops/tellOfOrder'

const tries = perMinute(30)
const ofMachine = limiter(20, 60 * 60_000)
const mails = sharedLimiter('shop order', 30, 24 * 60 * 60_000)
const id = v.pipe(v.string(), v.uuid())

const body = v.object({
  ...linkFields,
  /** Of the cart, so that the same one makes one order, however often it is sent. */
  id,
  lines: v.pipe(
    v.array(
      v.object({
        portal_product_id: id,
        quantity: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(mostPieces)),
        options: v.optional(v.record(v.string(), v.string()), {}),
      }),
    ),
    v.minLength(1),
    v.maxLength(100),
  ),
  /** What the page shows. With another one nothing is ordered. */
  total: v.number(),
  customer: customerFields,
  shipping: v.nullish(shippingFields),
})
type Asked = v.InferOutput<typeof body>

const offers = `
  select s.id as portal_product_id, s.product_id as id, s.name, s.price::float8, s.unit_price::float8, s.tax_rate::float8, s.tax_inclusive, s.steps, s.choices,
    internal.counted_item_of(s.product_id) as item_id
  from internal.products_of_shop($1, $3) s where s.id = any ($2)`

type Offered = Parameters<typeof pricesInLine>[0] &
  Pick<ShopProduct, 'portal_product_id' | 'id' | 'name' | 'choices' | 'steps'> & {
    item_id: string | null
  }

type Line = ReturnType<typeof pricesInLine> & {
  product_id: string
  item_id: string | null
  description: string
  quantity: number
}

/** The lines as the order has them, at the prices of this moment; nothing where one can no longer be had as it was chosen. */
function linesOf(asked: Asked['lines'], offered: Offered[], isExported: boolean): Line[] | undefined {
  const lines = asked.flatMap(({ portal_product_id, quantity, options }) => {
    const product = offered.find((one) => one.portal_product_id === portal_product_id)
    const chosen = product?.choices.map(({ label, options: open }) => {
      const option = options[label]
      return option !== undefined && open.includes(option) ? `${label}: ${option}` : undefined
    })
    if (!product || !chosen || chosen.includes(undefined)) return []
    const { id: product_id, item_id, name } = product
    const description = [name, ...chosen].join(', ')
    return [{ product_id, item_id, description, quantity, ...pricesInLine(atQuantity(product, quantity), isExported) }]
  })
  return lines.length === asked.length ? lines : undefined
}

const wordsOf = (lines: OrderedGoods[]) => writeGoods(lines).toSorted().join('\n')

/** What of an order is not in stock yet, beside what others wait for. */
const missingGoods = `
  select description, least(quantity, wanted - there)::float8 as quantity from (
    select l.description, l.line_no, l.quantity, sum(l.quantity) over (partition by l.item_id order by l.line_no) as wanted,
      greatest(i.qty_on_hand - i.qty_committed + sum(l.reserved_qty) over (partition by l.item_id), 0) as there
    from erp_sales_order_lines l join erp_inventory_items i on i.id = l.item_id where l.sales_order_id = $1) lines
  where wanted > there order by line_no`

/** The order that this cart has become already. */
async function findEarlier(sql: Sql, shop: OpenedShop, asked: Asked, lines: Line[] | undefined) {
  const [known] = await sql.query<{ sales_portal_id: string | null; order_number: string; total: number }>(
    'select sales_portal_id, order_number, total::float8 from erp_sales_orders where id = $1',
    [asked.id],
  )
  if (!known) return undefined
  if (known.sales_portal_id !== shop.id) throw new FunctionProblem(409, 'This order belongs to another shop')
  const stored = await sql.query<Line>(
    'select description, quantity::float8 from erp_sales_order_lines where sales_order_id = $1',
    [asked.id],
  )
  const { order_number, total } = known
  const isSame = lines !== undefined && wordsOf(lines) === wordsOf(stored)
  if (!isSame) return { outcome: 'earlier', order_number } as const
  return {
    outcome: 'placed',
    order_number,
    total,
    missing: await sql.query<OrderedGoods>(missingGoods, [asked.id]),
  } as const
}

type Place = { address: string; spoken: string | null }
async function tell(
  sql: Sql,
  shop: SellingShop,
  asked: Asked,
  lines: Line[],
  stored: StoredOrder & { missing: OrderedGoods[] },
  { address, spoken }: Place,
) {
  const { order_number: number, total, is_waiting, missing } = stored
  const goods = writeGoods(lines).join('\n')
  const buyer = inOneLine(asked.customer.company || asked.customer.name)
  const link = `/customers/orders/${asked.id}`
  await mailOrder(sql, shop, {
    customer: asked.customer.email,
    spoken,
    receipt: ({ t, money }) => ({
      subject: t('letters:shop.order', 'Your order {{number}} at {{company}}', {
        number,
        company: inOneLine(shop.workspace),
      }),
      text: [
        t('letters:shop.thanks', 'Thank you for your order. We have it, and write to you if anything is unclear.'),
        goods,
        missing.length > 0 &&
          [
            t('letters:shop.missing', 'This is not in stock yet. We send it as soon as it is here:'),
            ...writeGoods(missing),
          ].join('\n'),
        t('letters:shop.total', 'Total: {{sum}}', { sum: money(total, shop.currency) }),
        t('letters:shop.byInvoice', 'You pay by invoice.'),
      ]
        .filter(Boolean)
        .join('\n\n'),
    }),
    news: ({ t, money }) => ({
      subject: t('notices:shopOrder', 'New order: {{number}}, {{name}}', { number, name: buyer }),
      text: [
        inOneLine(shop.name),
        goods,
        t('letters:shop.total', 'Total: {{sum}}', { sum: money(total, shop.currency) }),
        is_waiting && t('letters:shop.waiting', 'The goods are not reserved yet. Confirm the order to reserve them.'),
      ]
        .filter(Boolean)
        .join('\n\n'),
      link: { label: t('common:open', 'Open'), href: address + link },
    }),
    isNeeded: is_waiting,
  })
  await sql.query(
    `select internal.tell_of_customer($1, 'shop_order', 'shop_order', $2, $3, $4, true, 'sales_order', $5)`,
    [shop.workspace_id, `New order: ${number}, ${buyer}`, link, shop.created_by, asked.id],
  )
}

/** Takes an order from a shop. The page says what and how many; every price is read here, and the same cart is ordered once. */
export default edgeFunction(async (call): Promise<ShopOrderAnswer> => {
  const asked = await readBody(call.request, body)
  const opened = await openShop(call, asked, tries)
  const hasTries = ofMachine.take(`${opened.id} ${call.from}`)
  if (!hasTries || !(await mails.take(call.backend.database, `${opened.id} ${asked.customer.email.toLowerCase()}`))) {
    throw new FunctionProblem(429, 'Too many orders for now. Try again later')
  }
  return takeOrder(() =>
    call.asService(async (sql) => {
      await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`shop order ${asked.id}`])
      const wanted = asked.lines.map(({ portal_product_id }) => portal_product_id)
      const [shop] = await sql.query<SellingShop>(findShop, [opened.id])
      const isExported = taxAbroad(shop?.country ?? '', { country: asked.shipping?.country ?? '' }) === 'export'
      const offered = await sql.query<Offered>(offers, [opened.id, wanted, opened.customer?.company_id ?? null])
      const lines = linesOf(asked.lines, offered, isExported)
      const earlier = await findEarlier(sql, opened, asked, lines)
      if (earlier) return earlier
      if (!lines || !shop) return { outcome: 'changed' }
      const [sums] = await sql.query<{ total: number }>(
        `select total::float8 from add_up(
          internal.with_taxes($1, 0, internal.named_taxes($3, null, $4, $5)), 0, false, 0, $2)`,
        [
          JSON.stringify(lines),
          shop.currency,
          opened.workspace_id,
          opened.customer?.company_id ?? null,
          opened.customer?.contact_id ?? null,
        ],
      )
      if (sums?.total !== asked.total) return { outcome: 'changed' }
      const stored = await storeOrder(sql, { ...shop, customer: opened.customer }, asked, lines, call.from)
      const spoken = call.request.headers.get('accept-language')
      const missing = await sql.query<OrderedGoods>(missingGoods, [asked.id])
      await tell(sql, shop, asked, lines, { ...stored, missing }, { address: call.backend.address, spoken })
      const { order_number, total } = stored
      return { outcome: 'placed', order_number, total, missing }
    }),
  )
})
