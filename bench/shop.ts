import { bench, middleTime } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

const today = new Date()
const day = (ago: number) => new Date(today.getTime() - ago * 86_400_000).toISOString().slice(0, 10)

/** A venue with so many closed orders of two lines in the last sixty days, and somebody who reads its reports. */
async function newShop(orders: number) {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const venue_id = crypto.randomUUID()
  const begin = { p_id: venue_id, p_workspace_id: workspace_id, p_name: 'Kiln café', p_currency: 'EUR', p_pin: '4711' }
  await client.rpc('begin_venue', begin).throwOnError()
  const backend = backendItself()
  for (let from = 0; from < orders; from += 2500) {
    const some = Array.from({ length: Math.min(2500, orders - from) }, (_, index) => ({
      id: crypto.randomUUID(),
      workspace_id,
      venue_id,
      order_number: from + index + 1,
      status: 'completed',
      source: index % 3 === 0 ? 'web' : 'pos',
      currency: 'EUR',
      // Without payments an order comes to nothing.
      subtotal: 0,
      total: 0,
      created_at: new Date(today.getTime() - ((from + index) / orders) * 60 * 86_400_000).toISOString(),
    }))
    // oxlint-disable-next-line no-await-in-loop -- more at once is more than a request may hold
    await backend.from('epos_orders').insert(some).throwOnError()
    const lines = some.flatMap(({ id: order_id }, index) =>
      [index % 40, (index + 7) % 40].map((item) => ({
        workspace_id,
        order_id,
        name: `Item ${item}`,
        quantity: 1,
        unit_price: 10,
        total: 10,
      })),
    )
    // oxlint-disable-next-line no-await-in-loop -- as above
    await backend.from('epos_order_items').insert(lines).throwOnError()
  }
  return { client, venue_id }
}

/** As the insights ask for the last thirty days and the thirty before. */
function readInsights({ client, venue_id: p_venue_id }: Awaited<ReturnType<typeof newShop>>) {
  const ask = { p_venue_id, p_from: day(30), p_to: day(0), p_zone: 'Europe/Oslo', p_most: 1000 }
  return Promise.all([
    client.rpc('sum_shop_sales', ask).throwOnError(),
    client.rpc('sum_shop_sales', { ...ask, p_from: day(60), p_to: day(31) }).throwOnError(),
    client.rpc('sum_shop_days', ask).throwOnError(),
    client.rpc('sum_shop_sources', ask).throwOnError(),
    client.rpc('list_best_sellers', { ...ask, p_count: 10 }).throwOnError(),
  ])
}

export default bench(async () => {
  const [small, great] = [await newShop(500), await newShop(50_000)]
  // Queries are planned for the new size once the database has counted its rows, which it does every twenty seconds.
  await new Promise((resolve) => setTimeout(resolve, 25_000))
  const few = await middleTime(() => readInsights(small))
  const many = await middleTime(() => readInsights(great))
  return { 'Insights of a shop with 50,000 orders, beside one with 500 (at most 5)': (many / few).toFixed(1) }
})
