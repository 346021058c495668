/*
 * Sets up a shop website that is still a draft: the project, the storefront, two categories, three
 * orders and the stored pages. The list of products feeds three places, namely the cards in the
 * pages, the items of the orders and the product rows, so they agree on names and prices. Products
 * go in through afterwards instead of rows, followed by a call for the paid orders, which
 * therefore have to be in the table by then.
 */
import { colors } from '~/backend/sample/create/designs/drawing'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { productCards } from '~/packages/core/storefront/productMarkup'
import { piece, table } from './sites/haldenSite'

const { pine, terracotta, ochre, cobalt, celadon, sand, chalk } = colors
const oskar = sampleId('Oskar Nyman')
const project = sampleId('Halden Tableware, website')
const storefront = sampleId('Shop of Halden Tableware')
const [daily, rare] = [sampleId('Category Every day'), sampleId('Category One of a kind')]
/**
 * The project row names this key and the file is stored under it, so the two have to stay the
 * same.
 */
const content = `${halden}/${project}/tableware.json`

/**
 * Prices are in cents, so 2400 is 24 euros. Positions count: orders refer to products by them, and
 * the creation day is derived from them, so a new product belongs at the end. The list covers the
 * edges of the stock as well, with one piece left of the Cobalt vase and none of the Kiln king
 * bowl.
 */
const products = [
  { name: 'Stoneware mug', price: 2400, stock: 46, category: daily, picture: piece('mug', terracotta, sand) },
  { name: 'Soup bowl', price: 2800, stock: 31, category: daily, picture: piece('bowl', ochre, '#dfe3da') },
  { name: 'Breakfast bowl', price: 2200, stock: 18, category: daily, picture: piece('bowl', celadon, '#e9b9a6') },
  { name: 'Water jug', price: 5400, stock: 9, category: daily, picture: piece('jar', cobalt, '#c6d3dc') },
  { name: 'Olive bottle', price: 3900, stock: 12, category: daily, picture: piece('bottle', pine, sand) },
  { name: 'Tall vase', price: 8600, stock: 4, category: rare, picture: piece('vase', pine, '#e9b9a6') },
  { name: 'Cobalt vase', price: 12_400, stock: 1, category: rare, picture: piece('vase', cobalt, chalk) },
  { name: 'Kiln king bowl', price: 21_000, stock: 0, category: rare, picture: piece('bowl', terracotta, '#dfe3da') },
]

/** As the shop shows them, until somebody publishes the site. */
const shown = (kept: typeof products) =>
  productCards(
    kept.map(({ name, price, stock, category, picture }) => ({
      slug: name.toLowerCase().replaceAll(' ', '-'),
      name,
      description: null,
      price_cents: price,
      compare_at_price_cents: null,
      currency: 'EUR',
      track_inventory: true,
      inventory_count: stock,
      primary_image_url: picture,
      category_id: category,
    })),
    'en',
  )

/**
 * The wanted numbers are positions in products, one entry for each piece. The first order, 0, 0,
 * 1, means two mugs and a soup bowl. A position outside the list would stop the loading with an
 * error, as it is read without a check.
 */
const orders = [
  { who: 'Kari Lunde', daysAgo: 6, status: 'sent', wanted: [0, 0, 1] },
  { who: 'Tobias Berge', daysAgo: 2, status: 'paid', wanted: [5] },
  { who: 'Amira Holt', daysAgo: 0, status: 'paid', wanted: [2, 2, 2, 2] },
]

const header =
  '<header class="site-bar"><a href="/" style="color:inherit;text-decoration-line:none;font-weight:600;font-size:20px">Halden Tableware</a><nav class="site-links"><a href="/shop">Shop</a><a href="/about">About</a></nav></header>'
const footer = `<footer class="site-section" style="background-color:${pine};color:${chalk}"><strong>Halden Ceramics AS</strong><div>Ovnsgata 4, 0556 Oslo</div><div>hello@halden.example</div></footer>`
const page = (id: string, name: string, slug: string, html: string) => ({
  id,
  name,
  slug,
  html: header + html + footer,
})

/**
 * The data-products attribute holds a category id or the word all, and the cards inside are chosen
 * to match it: five everyday products at home, all eight in the shop. Change the attribute and the
 * filter together. Home stays first, because its html is also stored as that of the whole site.
 */
const pages = [
  page(
    'home',
    'Home',
    '',
    `<section class="site-section" style="background-color:${sand}"><div class="site-halves"><div><h1>Made for every day</h1><p>Mugs, bowls and jugs from our kiln in Oslo, sent to you within two days.</p><a class="site-button" href="/shop">See the shop</a></div><img class="site-picture" src="${table}" alt="A vase, a jar and a bowl on a table"></div></section><section class="site-section"><h2>New on the shelf</h2><div class="site-columns" data-products="${daily}">${shown(products.filter(({ category }) => category === daily))}</div></section>`,
  ),
  page(
    'shop',
    'Shop',
    'shop',
    `<section class="site-section"><h1>On the shelf</h1><div class="site-columns" data-products="all">${shown(products)}</div></section>`,
  ),
  page(
    'about',
    'About',
    'about',
    '<section class="site-section"><div class="site-narrow"><h1>From clay to cup</h1><p>Each piece goes through four pairs of hands and two firings. If one breaks on its way to you, we throw another.</p></div></section>',
  ),
]

/**
 * Below 992 pixels the cards go from three columns to two, and they stay at two on a phone, where
 * just the gap shrinks. The border, font and cursor rules of .site-button make a real button
 * element look like the links that use the class here.
 */
const css = `*,*::before,*::after{box-sizing:border-box}
body{margin:0;font-family:'Golos Text',system-ui,sans-serif;font-size:17px;line-height:1.6;color:#20302c;background-color:#ffffff}
h1,h2,h3{font-family:'Funnel Display',system-ui,sans-serif;font-weight:600;line-height:1.12;margin:0 0 16px 0}
h1{font-size:56px}
h2{font-size:34px}
h3{font-size:20px}
p{margin:0 0 16px 0}
img{max-width:100%}
.site-section{padding:72px 56px}
.site-bar{display:flex;flex-wrap:wrap;align-items:center;justify-content:space-between;row-gap:12px;column-gap:32px;padding:24px 56px}
.site-links{display:flex;flex-wrap:wrap;row-gap:8px;column-gap:28px}
.site-links a{color:inherit;text-decoration-line:none}
.site-columns{display:grid;grid-template-columns:repeat(3,minmax(0,1fr));row-gap:40px;column-gap:32px}
.site-halves{display:grid;grid-template-columns:repeat(2,minmax(0,1fr));align-items:center;row-gap:32px;column-gap:56px}
.site-narrow{max-width:720px;margin:0 auto 0 auto}
.site-picture{display:block;width:100%;height:auto;border-radius:8px}
.site-button{display:inline-block;padding:12px 22px;border-radius:6px;background-color:${pine};color:#ffffff;text-decoration-line:none;font-weight:600;border-width:0;font-size:inherit;font-family:inherit;cursor:pointer}
@media (max-width:991px){.site-section{padding:56px 32px}.site-bar{padding:20px 32px}.site-columns{grid-template-columns:repeat(2,minmax(0,1fr))}h1{font-size:44px}}
@media (max-width:479px){.site-section{padding:40px 20px}.site-bar{padding:16px 20px}.site-columns{column-gap:16px}.site-halves{grid-template-columns:repeat(1,minmax(0,1fr))}h1{font-size:36px}h2{font-size:28px}}`

/**
 * The fields that most rows here share. It is spread first, so a row can still set its own value
 * for one of them.
 */
const made = (start: SampleStart) => ({ workspace_id: halden, created_by: oskar, created_at: start.at(-12, '09:20') })

/**
 * The created_at after the spread replaces the shared one: the first product dates from day -12
 * and the eighth from day -5, one day apart. The slug is made by the same rule as in the cards,
 * where "Tall vase" becomes tall-vase. If one of the two changes, the cards and the rows no longer
 * name the same product.
 */
const productRows = (start: SampleStart) =>
  products.map(({ name, price, stock, category, picture }, at) => ({
    ...made(start),
    created_at: start.at(-12 + at, '10:00'),
    id: sampleId(`Shop product ${name}`),
    storefront_id: storefront,
    name,
    slug: name.toLowerCase().replaceAll(' ', '-'),
    description: 'Thrown by hand and fired at 1,240 degrees. Safe in the dishwasher and in the oven.',
    price_cents: price,
    currency: 'EUR',
    track_inventory: true,
    inventory_count: stock,
    status: 'active',
    primary_image_url: picture,
    category_id: category,
  }))

/** A website with a shop that is nearly ready to go online. */
export default sample({
  rows: (start) => ({
    workspace_website_projects: [
      {
        ...made(start),
        id: project,
        name: 'Halden Tableware',
        project_type: 'website',
        thumbnail_url: table,
        content_storage_key: content,
        current_version: 1,
      },
    ],
    storefronts: [{ ...made(start), id: storefront, name: 'Halden Tableware', currency: 'EUR' }],
    websites: [
      {
        ...made(start),
        id: sampleId('Website of Halden Tableware'),
        name: 'Halden Tableware',
        subdomain: 'halden-shop-online',
        template: 'retail',
        status: 'draft',
        settings: {},
        canvas_design_id: project,
        storefront_id: storefront,
      },
    ],
    storefront_categories: [
      { ...made(start), id: daily, storefront_id: storefront, name: 'Every day', slug: 'every-day' },
      { ...made(start), id: rare, storefront_id: storefront, name: 'One of a kind', slug: 'one-of-a-kind' },
    ],
    storefront_orders: orders.map(({ who, daysAgo, status, wanted }, at) => {
      // The Set leaves one entry for each product in the order of first mention, and the filter
      // counts the pieces: 0, 0, 1 becomes quantity 2 and quantity 1. Name and price are copied
      // into the order. The id is made from the same text as in productRows, which is what ties an
      // item to its product.
      const items = [...new Set(wanted)].map((place) => ({
        product_id: sampleId(`Shop product ${products[place]!.name}`),
        name: products[place]!.name,
        price_cents: products[place]!.price,
        quantity: wanted.filter((one) => one === place).length,
      }))
      // The first order comes to 2 × 2400 + 2800 = 7600 cents. Its number is WEB-00001, and the
      // third is WEB-00003, which matches the last_number of 3 in document_counters. The zeros are
      // fixed text, so the numbers keep five digits up to the ninth order.
      return {
        id: sampleId(`Shop order ${who}`),
        workspace_id: halden,
        storefront_id: storefront,
        order_number: `WEB-0000${at + 1}`,
        status,
        customer_name: who,
        customer_email: `${who.toLowerCase().replace(' ', '.')}@people.example`,
        address: 'Bakkegata 12\n0551 Oslo',
        items,
        total_cents: items.reduce((sum, { price_cents, quantity }) => sum + price_cents * quantity, 0),
        currency: 'EUR',
        paid_at: start.at(-daysAgo, '07:44'),
        created_at: start.at(-daysAgo, '07:40'),
      }
    }),
    document_counters: [
      { id: sampleId('Numbers of web orders'), workspace_id: halden, prefix: 'WEB', last_number: orders.length },
    ],
    platform_ai_agents: [
      {
        id: sampleId('Agent website-writer'),
        agent_key: 'website-writer',
        agent_id: 'website-writer',
        name: 'Website writer',
        description: 'Writes the texts of new websites',
        system_prompt: 'You help small companies to say in plain words what is good about them.',
        is_enabled: true,
      },
    ],
  }),
  // They join the catalogue, which asks for the currency of the company.
  afterwards: async (sql, start) => {
    // Sends all products as one JSON parameter, and Postgres turns it into rows with the column
    // types of storefront_products. Keys are matched by name, and a key that is no column is
    // ignored. The columns are listed twice in the same order, so a new field in productRows has
    // to be added to both lists, or it is dropped without an error.
    await sql.query(
      `insert into storefront_products (id, workspace_id, created_by, created_at, storefront_id, name, slug, description, price_cents, currency,
         track_inventory, inventory_count, status, primary_image_url, category_id)
       select id, workspace_id, created_by, created_at, storefront_id, name, slug, description, price_cents, currency,
         track_inventory, inventory_count, status, primary_image_url, category_id
       from json_populate_recordset(null::storefront_products, $1)`,
      [JSON.stringify(productRows(start))],
    )
    // Runs once the insert above has finished, so the products are there. Of the three orders it
    // takes the two with the status paid, the one from two days ago before the one from today, and
    // passes over the one already sent.
    await sql.query(
      `select internal.order_from_site(o) from storefront_orders o where storefront_id = $1 and status = 'paid' order by o.paid_at`,
      [storefront],
    )
  },
  // The style sheet is stored once for all pages, while the home page appears twice, as html and
  // as the first of the pages.
  files: () => [
    {
      bucket: 'design-content',
      name: content,
      type: 'application/json',
      content: JSON.stringify({
        version: 1,
        html: pages[0]?.html,
        css,
        pages,
        gjsProject: {},
        assets: [],
        needsHydration: true,
        seo: { pageTitle: 'Halden Tableware', metaDescription: 'Mugs, bowls and jugs from a kiln in Oslo.' },
      }),
      by: oskar,
    },
  ],
})
