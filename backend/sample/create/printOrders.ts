import { halden, sample, sampleId } from '~/backend/server/samples/sample'

type Order = [
  customer: string,
  city: string,
  product: string,
  copies: number,
  total: number,
  daysAgo: number,
  status: string,
]

const orders: Order[] = [
  ['Nordhem Living', 'Stockholm', 'Autumn glazes, poster A2', 40, 312, 2, 'in_production'],
  ['Hotel Marés', 'Porto', 'Havn menu card', 25, 148.5, 6, 'shipped'],
  ['Havn', 'Bergen', 'Havn menu card', 60, 289.4, 9, 'failed'],
  ['Nordhem Living', 'Stockholm', 'Box label', 500, 96.25, 17, 'delivered'],
  ['Halden Shop', 'Oslo', 'Glaze chart, poster A3', 12, 84, 24, 'delivered'],
  ['Solvang Bad', 'Oslo', 'Two cups, one Sunday, card', 200, 118.8, 41, 'delivered'],
]

const refusal = { error: 'The file has no bleed of 3 mm', code: 'FILE_REJECTED' }
const idOf = ([customer, , product]: Order) => sampleId(`Print order ${customer} ${product}`)

export default sample({
  rows: (start) => ({
    print_orders: orders.map((order, index) => {
      const [customer, city, product, copies, total, daysAgo, status] = order
      const isRefused = status === 'failed'
      return {
        id: idOf(order),
        workspace_id: halden,
        status,
        sales_portal_id: sampleId('Shop Halden for restaurants'),
        customer_json: { name: customer, city },
        totals_json: { product, copies, total, currency: 'EUR' },
        provider_order_id: isRefused ? null : `PR-${20_418 + index * 37}`,
        fulfilment_error: isRefused ? refusal.error : null,
        created_at: start.at(-daysAgo, '11:10'),
      }
    }),
    print_provider_submissions: orders.map((order) => {
      const [, , , , , daysAgo, status] = order
      const isRefused = status === 'failed'
      return {
        id: sampleId(`Submission of ${idOf(order)}`),
        workspace_id: halden,
        order_id: idOf(order),
        provider_id: 'gelato',
        status: isRefused ? 'failed' : 'accepted',
        raw_response_json: isRefused ? refusal : { status: 'accepted' },
        created_at: start.at(-daysAgo, '11:12'),
      }
    }),
  }),
})
