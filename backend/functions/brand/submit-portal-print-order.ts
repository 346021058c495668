import { colon } from '~/packages/core/languages/colon'
import * as v from 'valibot'
import { contactOf } from '~/backend/functions/growth/customers/contactOf'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { limiter, sharedLimiter } from '~/backend/server/limiter'
import { takeToday } from '~/backend/server/limits'
import { perMinute } from '~/backend/server/links/openLink'
import { keepMailFile } from '~/backend/server/mail/keepMailFile'
import type { NamedTax } from '~/packages/core/documents/namedTaxes'
import { taxAbroad } from '~/packages/core/documents/taxAbroad'
import { allowedProviders } from '~/packages/core/storefront/printProviders'
import { mostPieces, printSums, writeAddress } from '~/packages/core/storefront/shop'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { customerFields, shippingFields } from './shops/customerFields'
import { openShop } from './shops/openShop'
import { storeOrder, takeOrder } from './shops/storeOrder'
import { canOrder, isHandedOver, takesOrders } from './shops/printing'
import { findShop, inOneLine, mailOrder, type SellingShop } from './shops/tellOfOrder'

const tries = perMinute(30)
const ofMachine = limiter(20, 60 * 60_000)
const mails = sharedLimiter('print order', 10, 24 * 60 * 60_000)
const id = v.pipe(v.string(), v.uuid())
const texts = v.record(v.string(), v.string())
/** A text of several looks is filled in piece by piece. */
const pieces = v.array(v.object({ index: v.number(), text: v.string() }))
const filled = v.record(v.string(), v.record(v.string(), v.union([v.string(), pieces])))

const body = v.object({
  /** Made by the page, so that pressing twice makes one order. */
  id,
  template_product_id: id,
  copies: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(mostPieces)),
  /** What the page shows; null where the shop names no price. */
  total: v.nullable(v.number()),
  provider: v.string(),
  customer: customerFields,
  shipping: shippingFields,
  fill_values: v.object({ elementPlaceholders: filled, tagVariables: texts }),
  /** The places of the pages that are printed, and the colours that were chosen for the brand. */
  pages: v.pipe(v.array(v.pipe(v.number(), v.integer(), v.minValue(0))), v.minLength(1), v.maxLength(200)),
  colors: v.optional(texts, {}),
  /** The finished print file, as the page has shown it. */
  file: v.pipe(v.string(), v.base64(), v.startsWith('JVBERi', 'The print file is not a PDF')),
  /** The front and the back as JPEG, for printers that take no PDF. */
  pictures: v.optional(
    v.pipe(v.array(v.pipe(v.string(), v.base64(), v.startsWith('/9j/', 'The image is not a JPEG'))), v.maxLength(2)),
    [],
  ),
})
type Asked = v.InferOutput<typeof body>

const template = `
  select coalesce(o.custom_name, d.title_en, d.name) as name, o.template_id, o.fixed_price::float8 as price, o.currency, o.allowed_providers,
    o.provider_products, coalesce(internal.usual_tax(s.workspace_id), 0)::float8 as tax_rate,
    internal.named_taxes(s.workspace_id, null, $3, $4) as taxes
  from sales_portal_template_products o join design_templates d on d.id = o.template_id join sales_portals s on s.id = o.portal_id
  where o.id = $1 and o.portal_id = $2 and d.status is distinct from 'draft' and d.status is distinct from 'binned'`

type Offer = {
  name: string
  template_id: string
  price: number | null
  currency: string
  tax_rate: number
  taxes: NamedTax[] | null
  allowed_providers: string[]
  provider_products: Json
}
type PrintOrder = { id: string; status: string; totals_json: Json }

const stored = 'select id, status, totals_json, sales_portal_id from print_orders where id = $1'

const write = `
  insert into print_orders (id, workspace_id, sales_portal_id, status, customer_json, totals_json, details_json, print_file_url)
  values ($1, $2, $3, $4, $5, $6, $7, $8) returning id, status, totals_json`

/** What it costs now, or a refusal where the page shows something else. */
function priced(asked: Asked, offer: Offer | undefined, home: string) {
  if (!offer) throw new FunctionProblem(409, 'This template is no longer offered')
  const isExported = taxAbroad(home, { country: asked.shipping.country }) === 'export'
  const sums = printSums(offer, asked.copies, isExported, offer.taxes)
  const total = sums?.total ?? null
  if (total !== asked.total) throw new FunctionProblem(409, 'The price has changed since. Look at it again')
  const provider = allowedProviders(offer.allowed_providers).find((one) => one.id === asked.provider)
  if (!provider) throw new FunctionProblem(409, 'This printer no longer prints it. Choose another one')
  return {
    ...offer,
    total,
    tax: sums?.tax ?? null,
    tax_rate: sums?.rate ?? 0,
    provider,
    product: jsonText(jsonObject(offer.provider_products)[provider.id]),
  }
}

async function tell(
  sql: Sql,
  shop: SellingShop,
  asked: Asked,
  words: {
    goods: string
    total: number | null
    currency: string
    printer: string
    isForPrinter: boolean
    spoken: string | null
  },
  file: Awaited<ReturnType<typeof keepMailFile>>,
) {
  const { customer, shipping } = asked
  const buyer = inOneLine(customer.company || customer.name)
  const { total, currency, spoken } = words
  await mailOrder(sql, shop, {
    customer: customer.email,
    spoken,
    isNeeded: !words.isForPrinter,
    receipt: ({ t, money }) => ({
      subject: t('letters:shop.print', 'Your print order at {{company}}', { company: inOneLine(shop.workspace) }),
      text: [
        t('letters:shop.thanks', 'Thank you for your order. We have it, and write to you if anything is unclear.'),
        words.goods,
        total !== null && t('letters:shop.total', 'Total: {{sum}}', { sum: money(total, currency) }),
        total !== null && t('letters:shop.byInvoice', 'You pay by invoice.'),
      ]
        .filter(Boolean)
        .join('\n\n'),
    }),
    news: ({ t, money, language }) => ({
      subject: t('notices:printOrder', 'New print order: {{goods}}, {{name}}', { goods: words.goods, name: buyer }),
      text: [
        inOneLine(shop.name),
        total !== null && t('letters:shop.total', 'Total: {{sum}}', { sum: money(total, currency) }),
        words.isForPrinter
          ? `${t('salesPortal:print.pending', 'On its way to the printer')}${colon(language)}${words.printer}`
          : words.printer,
        `${t('shopWords:address', 'Delivery address')}${colon(language).trimEnd()}\n${customer.name}\n${writeAddress(shipping)}`,
        customer.email,
        customer.note,
      ]
        .filter(Boolean)
        .join('\n\n'),
      attachments: [file],
    }),
  })
  await sql.query(`select internal.tell_of_customer($1, 'shop_order', 'shop_order', $2, $3, $4)`, [
    shop.workspace_id,
    `New print order: ${words.goods}, ${buyer}`,
    `/brand/portals/sales/${shop.id}?tab=templates`,
    shop.created_by,
  ])
}

/** Takes an order for print with its finished file. The address of the request names the shop, so that only its visitors send files. */
export default edgeFunction(async (call): Promise<{ order: PrintOrder }> => {
  const address = new URL(call.request.url).searchParams
  const opened = await openShop(call, { link: address.get('link') ?? '', grant: address.get('grant') }, tries)
  const asked = await readBody(call.request, body)
  const { database } = call.backend
  const hasTries = ofMachine.take(`${opened.id} ${call.from}`)
  if (!hasTries || !(await mails.take(database, `${opened.id} ${asked.customer.email.toLowerCase()}`))) {
    throw new FunctionProblem(429, 'Too many orders for now. Try again later')
  }
  return call.asService(async (sql) => {
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`print order ${asked.id}`])
    const [known] = await sql.query<PrintOrder & { sales_portal_id: string | null }>(stored, [asked.id])
    if (known && known.sales_portal_id !== opened.id)
      throw new FunctionProblem(409, 'This order belongs to another shop')
    if (known) return { order: { id: known.id, status: known.status, totals_json: known.totals_json } }
    const [shop] = await sql.query<SellingShop>(findShop, [opened.id])
    if (!shop) throw new FunctionProblem(404, 'This link no longer works')
    const [offer] = await sql.query<Offer>(template, [
      asked.template_product_id,
      opened.id,
      opened.customer?.company_id ?? null,
      opened.customer?.contact_id ?? null,
    ])
    const { name, total, tax, tax_rate, price, currency, provider, product, template_id } = priced(
      asked,
      offer,
      shop.country,
    )
    const content = new Blob([Buffer.from(asked.file, 'base64')], { type: 'application/pdf' })
    const file = await keepMailFile(sql, call.backend, shop.workspace_id, { name: `${name}.pdf`, content })
    const { customer, shipping, copies, pages, colors, fill_values, pictures } = asked
    const needs = { product, country: shipping.country, phone: customer.phone, pictures: pictures.length }
    const isForPrinter =
      isHandedOver(shop.fulfillment_config) &&
      canOrder(provider, needs) &&
      (await takesOrders(sql, provider)) &&
      // Nobody has paid yet when it is printed. Beyond a day's share somebody of the shop passes it on.
      (await takeToday(sql, 'printsInDay', shop.workspace_id))
    const print_files = isForPrinter && provider.takesPictures ? [] : [file.path]
    for (const picture of isForPrinter && provider.takesPictures ? pictures : []) {
      const drawn = new Blob([Buffer.from(picture, 'base64')], { type: 'image/jpeg' })
      print_files.push((await keepMailFile(sql, call.backend, shop.workspace_id, { name, content: drawn })).path)
    }
    // It is billed like all that was ordered. Where the shop names no price, somebody agrees on one first.
    if (price === null) await contactOf(sql, { workspaceId: shop.workspace_id, ...customer, source: 'shop' })
    else {
      const line = { description: inOneLine(name), quantity: copies, unit_price: price, tax_rate }
      await takeOrder(() => storeOrder(sql, { ...shop, currency, customer: opened.customer }, asked, [line], call.from))
    }
    const [order] = await sql.query<PrintOrder>(write, [
      asked.id,
      shop.workspace_id,
      shop.id,
      isForPrinter ? 'pending' : 'mailed',
      JSON.stringify({ ...customer, ...shipping }),
      JSON.stringify({ product: name, copies, price, tax, total, currency }),
      JSON.stringify({
        template_id,
        provider: provider.id,
        provider_product: product,
        print_files,
        pages,
        colors,
        fill_values,
      }),
      file.path,
    ])
    if (isForPrinter) await runLater(sql, 'hand-over-print-order', { id: asked.id })
    const spoken = call.request.headers.get('accept-language')
    const words = {
      goods: `${copies} × ${inOneLine(name)}`,
      total,
      currency,
      printer: provider.name,
      isForPrinter,
      spoken,
    }
    await tell(sql, shop, asked, words, file)
    return { order: order! }
  })
})
