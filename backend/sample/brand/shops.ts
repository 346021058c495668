import { bucket, pictureFiles } from '~/backend/sample/growth/catalogue/products'
import type { Sql } from '~/backend/server/database/database'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const shop = sampleId('Shop Halden for restaurants')
const priya = sampleId('Priya Raman')

/** What costs another price here, or has another name. */
const offers: { name: string; custom_price?: number; custom_name?: string; is_featured?: boolean }[] = [
  { name: 'Serving bowl, 30 cm', custom_price: 39, is_featured: true },
  { name: 'Dinner plate, 27 cm', custom_price: 15.5 },
  { name: 'Breakfast plate, 21 cm', custom_price: 12 },
  { name: 'Soup bowl, 18 cm', custom_price: 12, custom_name: 'Soup bowl for restaurants, 18 cm' },
  { name: 'Stoneware mug' },
  { name: 'Espresso cup', custom_price: 10 },
  { name: 'Planter, large' },
  { name: 'Planter, small' },
]

const documents = [
  ['Glaze chart 2026', 'All glazes with their numbers', 'File Glaze chart 2026', 'About our stoneware'],
  ['Kiln manual', 'How our stoneware is fired', 'File Kiln manual.pdf', 'About our stoneware'],
  ['Studio shelf', 'A photo for your menu', 'File Studio shelf', 'For your menu'],
] as const

/** More come towards the present, and most look at the bowls. */
const stepsOf = (start: SampleStart) =>
  Array.from({ length: 60 }, (_, day) =>
    Array.from({ length: 1 + ((60 - day) >> 4) + (day % 2) }, (__, visit) => {
      const session_id = `customer-${(day * 5 + visit) % 34}`
      const created_at = start.at(-day, `${String(8 + ((visit * 3 + day) % 10)).padStart(2, '0')}:20`)
      const seen = offers[(day * visit) % (visit % 2 ? offers.length : 4)]!
      return [undefined, seen.name].map((name) => ({
        id: sampleId(`Shop step ${day} ${visit} ${name ?? 'visit'}`),
        workspace_id: halden,
        module: 'sales_portal',
        entity_type: name ? 'product' : 'sales_portal',
        entity_id: name ? sampleId(`Product ${name}`) : shop,
        action: name ? 'view' : 'visit',
        source: 'storefront',
        metadata: { sales_portal_id: shop, session_id },
        created_at,
      }))
    }),
  ).flat(2)

type Order = {
  name: string
  day: number
  contact: string
  company: string
  lines: [product: string, quantity: number][]
}

const orders: Order[] = [
  {
    name: 'Plates for the restaurant of Nordhem Living',
    day: -6,
    contact: 'Ingrid Solberg',
    company: 'Nordhem Living',
    lines: [
      ['Dinner plate, 27 cm', 24],
      ['Serving bowl, 30 cm', 4],
    ],
  },
  {
    name: 'Cups for the café of Nordhem Living',
    day: -1,
    contact: 'Henrik Dahl',
    company: 'Nordhem Living',
    lines: [['Espresso cup', 36]],
  },
]

/** Ordered as the shop orders, at its prices. */
async function place(sql: Sql, start: SampleStart, { name, day, contact, company, lines }: Order) {
  const id = sampleId(name)
  const order = {
    customer_contact_id: sampleId(contact),
    customer_company_id: sampleId(company),
    customer_name: company,
    currency: 'EUR',
    order_date: start.day(day),
    sales_portal_id: shop,
    shipping_address: 'Sveavägen 44\n111 34 Stockholm\nSweden',
  }
  const priced = `
    select jsonb_agg(jsonb_build_object('product_id', s.product_id, 'description', s.name, 'quantity', w.quantity, 'unit_price', s.unit_price,
      'tax_rate', s.tax_rate, 'item_id', internal.counted_item_of(s.product_id)))
    from internal.products_of_shop($5) s join jsonb_to_recordset($4) w (id uuid, quantity int) on w.id = s.product_id`
  const wanted = lines.map(([product, quantity]) => ({ id: sampleId(`Product ${product}`), quantity }))
  await sql.query(`select save_sales_order($1, $2, $3, (${priced}))`, [
    halden,
    id,
    JSON.stringify(order),
    JSON.stringify(wanted),
    shop,
  ])
  await sql.query('update erp_sales_orders set created_at = $2 where id = $1', [id, start.at(day, '10:40')])
  await sql.query(`select set_sales_order_status($1, 'confirmed')`, [id])
}

export default sample({
  rows: (start) => ({
    sales_portals: [
      {
        id: shop,
        workspace_id: halden,
        name: 'Halden for restaurants',
        slug: 'halden-for-restaurants',
        description: 'Tableware that survives the dishwasher, at prices for restaurants.',
        access_type: 'password',
        status: 'active',
        currency: 'EUR',
        welcome_content: {
          text: 'Everything here is thrown, glazed and fired in Oslo. Order until noon, and it leaves us the next day.',
        },
        fulfillment_config: { type: 'manual', notification_emails: [], providers: ['gelato', 'flyeralarm'] },
        created_by: priya,
        created_at: start.at(-60, '10:00'),
      },
    ],
    sales_portal_categories: ['Bowls', 'Plates', 'Cups', 'Planters'].map((name, display_order) => ({
      id: sampleId(`Category ${name} of the shop`),
      workspace_id: halden,
      portal_id: shop,
      name,
      display_order,
    })),
    sales_portal_products: offers.map(({ name, ...own }, display_order) => ({
      id: sampleId(`${name} in the shop`),
      workspace_id: halden,
      portal_id: shop,
      product_id: sampleId(`Product ${name}`),
      display_order,
      ...own,
    })),
    sales_portal_template_products: [
      {
        id: sampleId('Fair badge in the shop'),
        workspace_id: halden,
        portal_id: shop,
        template_id: sampleId('Fair badge'),
        template_name: 'Fair badge',
        custom_description: 'With your name and your portrait, printed on recycled card',
        allowed_providers: ['gelato', 'flyeralarm'],
        default_provider: 'gelato',
        provider_products: { gelato: 'cards_pf_a5_pt_350-gsm-coated-silk_cl_4-4_ver' },
        fixed_price: 1.2,
        currency: 'EUR',
      },
    ],
    sales_portal_documents: documents.map(([name, description, file, category], display_order) => ({
      id: sampleId(`Document ${name} of the shop`),
      workspace_id: halden,
      portal_id: shop,
      name,
      description,
      category,
      asset_id: sampleId(file),
      cover_image_url: `/storage/v1/object/public/${bucket}/${pictureFiles[display_order]?.name}`,
      display_order: display_order + 1,
    })),
    analytics_events: stepsOf(start),
  }),
  async afterwards(sql, start) {
    // The password of the sample, like that of its people.
    await sql.query(`select internal.keep_link('shop', $1, gen_random_uuid()::text, 'kiln')`, [shop])
    for (const order of orders) {
      // oxlint-disable-next-line no-await-in-loop -- numbers follow one another
      await place(sql, start, order)
    }
  },
})
