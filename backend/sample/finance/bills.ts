import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { accountId, costsOf, since } from './books'

const [elin, samir] = [sampleId('Elin Berg'), sampleId('Samir Haddad')]
const ceramics = sampleId('Halden Ceramics AS')

type Supplier = {
  name: string
  category: string
  rating?: number
  risk?: string
  terms?: string
  ends?: number
  email?: string
}

export const suppliers: Supplier[] = [
  { name: 'Leirverket', category: 'Clay', rating: 5, risk: 'low', terms: '30 days', ends: 64 },
  { name: 'Glasurhuset', category: 'Glazes', rating: 4, risk: 'medium', terms: '14 days' },
  { name: 'Brett & Eske', category: 'Cartons', rating: 4, risk: 'low', terms: '30 days' },
  { name: 'Nordstrøm Kraft', category: 'Energy', rating: 3, risk: 'low', terms: '14 days', ends: 190 },
  { name: 'Kilnhallen Eiendom', category: 'Rent', rating: 4, risk: 'low', terms: '10 days', ends: 410 },
  { name: 'Oksid & Pigment', category: 'Glazes', rating: 5, risk: 'medium', terms: '30 days' },
  { name: 'Ovnservice Øst', category: 'Repairs', rating: 4, risk: 'low' },
  { name: 'Fraktfolk', category: 'Freight', rating: 2, risk: 'high', terms: '14 days' },
  { name: 'Skogholt Paller', category: 'Cartons', risk: 'low', email: 'ordre@skogholt.example' },
  { name: 'Dreieskiven', category: 'Tools', rating: 4, risk: 'low' },
  { name: 'Lindblom Lera', category: 'Clay', risk: 'medium', terms: '30 days' },
  { name: 'Värmland Gas', category: 'Energy', rating: 3, risk: 'medium' },
  { name: 'Tråd og Trykk', category: 'Print', rating: 4, risk: 'low' },
  { name: 'Renhold Sør', category: 'Cleaning', rating: 3, risk: 'low' },
]
export const supplierId = (name: string) => sampleId(`Supplier ${name}`)

/** Who is behind the costs that come back each month. */
const payees: Record<string, string> = {
  'Electricity for the kilns': 'Nordstrøm Kraft',
  'Clay and glazes': 'Leirverket',
  Cartons: 'Brett & Eske',
  'Rent of the kiln hall': 'Kilnhallen Eiendom',
}

/** Where the bills of a supplier are booked, if not with all other costs. */
const accountOf = (supplier: string) => {
  const code = { 'Nordstrøm Kraft': '4010', 'Brett & Eske': '4020', 'Renhold Sør': '6360' }[supplier]
  return code && { account_id: accountId(code) }
}

const billOf = (supplier: string) => ({
  workspace_id: halden,
  entity_id: ceramics,
  supplier_id: supplierId(supplier),
  company_id: sampleId(supplier),
  created_by: elin,
  is_compared: true,
})

/** Those of half a year. */
function paidBills(start: SampleStart) {
  const months = Array.from({ length: since.bills }, (_, month) => since.bills - 1 - month)
  return months.flatMap((back, month) =>
    costsOf(back).map(({ text, code, day, net, taxRate }, index) => {
      const number = 1 + month * 4 + index
      const paid = Math.round(net * (100 + taxRate)) / 100
      return {
        bill: {
          ...billOf(payees[text]!),
          id: sampleId(`Bill ${number}`),
          bill_number: `BILL-${String(number).padStart(5, '0')}`,
          status: 'paid',
          issue_date: start.day(day - 14),
          due_date: start.day(day),
          currency: 'EUR',
          tax_rate: taxRate,
          items: [{ description: text, quantity: 1, unit_price: net, account_id: accountId(code) }],
          amount_paid: paid,
          paid_at: start.at(day, '10:00'),
          approved_by: samir,
          approved_at: start.at(day - 10, '11:30'),
          created_at: start.at(day - 13, '09:00'),
          // The clay comes every month: the latest one asks whether it should be drafted by itself.
          ...(text === 'Clay and glazes' &&
            back === 0 && { recurring_match_meta: { cadence: 'monthly', mean_total: paid, currency: 'EUR' } }),
        },
        payment: {
          id: sampleId(`Bill payment ${number}`),
          workspace_id: halden,
          bill_id: sampleId(`Bill ${number}`),
          amount: paid,
          paid_on: start.day(day),
          created_by: elin,
        },
      }
    }),
  )
}

type Open = [
  supplier: string,
  text: string,
  quantity: number,
  price: number,
  issued: number,
  due: number,
  currency?: string,
]
const open: Open[] = [
  ['Glasurhuset', 'Transparent glaze, 25 kg', 4, 86.5, -26, -2],
  ['Oksid & Pigment', 'Iron oxide, 5 kg', 6, 31.2, -20, 1],
  ['Fraktfolk', 'Freight to Stockholm', 1, 640, -16, -4, 'SEK'],
  ['Brett & Eske', 'Cartons for plates', 800, 0.72, -15, 2],
  ['Dreieskiven', 'Belts for two wheels', 2, 48, -12, 3],
  ['Lindblom Lera', 'Porcelain, 500 kg', 5, 1240, -12, 4, 'SEK'],
  ['Nordstrøm Kraft', 'Electricity for the kilns', 1, 2310.4, -11, 3],
  ['Värmland Gas', 'Gas, two bottles', 2, 890, -9, 6, 'SEK'],
  ['Tråd og Trykk', 'Care cards', 2000, 0.11, -8, 7],
  ['Ovnservice Øst', 'New elements for kiln 2', 6, 74, -7, 9],
  ['Renhold Sør', 'Cleaning of the hall', 1, 420, -6, 12],
]
const drafts: Open[] = [
  ['Skogholt Paller', 'Pallets', 40, 9.5, -4, 26],
  ['Leirverket', 'Stoneware clay, 1 tonne', 2, 612, -3, 27],
  ['Glasurhuset', 'Celadon glaze, 10 kg', 3, 64, -2, 12],
  ['Fraktfolk', 'Freight to Bergen', 1, 310, -1, 13],
]

export default sample({
  rows: (start) => {
    const paid = paidBills(start)
    const unpaid = [...open, ...drafts].map(
      ([supplier, description, quantity, unit_price, issued, due, currency = 'EUR'], index) => {
        const isDraft = index >= open.length
        const number = paid.length + index + 1
        return {
          ...billOf(supplier),
          id: sampleId(`Bill ${number}`),
          bill_number: `BILL-${String(number).padStart(5, '0')}`,
          status: isDraft ? 'draft' : 'approved',
          issue_date: start.day(issued),
          due_date: start.day(due),
          currency,
          tax_rate: 25,
          items: [{ description, quantity, unit_price, ...accountOf(supplier) }],
          ...(!isDraft && { approved_by: samir, approved_at: start.at(issued + 1, '11:30') }),
          created_at: start.at(issued, '09:00'),
        }
      },
    )
    return {
      hub_companies: suppliers.map(({ name, category }, index) => ({
        id: sampleId(name),
        workspace_id: halden,
        name,
        industry: category,
        status: 'partner',
        tags: ['supplier'],
        import_source: 'supplier',
        created_by: samir,
        created_at: start.at(-900 - index, '10:00'),
      })),
      suppliers: suppliers.map(({ name, category, rating, risk, terms, ends, email }) => ({
        id: supplierId(name),
        workspace_id: halden,
        name,
        email,
        category,
        rating,
        risk_level: risk,
        payment_terms: terms,
        company_id: sampleId(name),
        prequalification_status: risk === 'high' ? 'pending' : 'approved',
        contract_start_date: ends ? start.day(ends - 730) : null,
        contract_end_date: ends ? start.day(ends) : null,
        owner_user_ids: ends ? [samir] : null,
        created_by: elin,
      })),
      vendor_notes: [
        {
          workspace_id: halden,
          supplier_id: supplierId('Leirverket'),
          content: 'They deliver on Tuesdays. Call Ragnar before you change an order.',
          created_by: samir,
          created_at: start.at(-40, '13:20'),
        },
      ],
      vendor_performance_reviews: [
        {
          workspace_id: halden,
          supplier_id: supplierId('Leirverket'),
          overall_score: 4.6,
          quality_score: 5,
          delivery_score: 4,
          price_score: 4,
          comments: 'Even clay, never a stone in it.',
          created_by: sampleId('Aiko Maeda'),
          created_at: start.at(-30, '15:00'),
        },
      ],
      vendor_certificates: [
        { name: 'ISO 9001', day: 18 },
        { name: 'Food contact materials', day: 230 },
        { name: 'Environmental statement', day: -6 },
      ].map(({ name, day }) => ({
        workspace_id: halden,
        supplier_id: supplierId('Leirverket'),
        name,
        expiry_date: start.day(day),
      })),
      rfq_responses: [
        {
          supplier: 'Leirverket',
          amount: 1190,
          score: 4.7,
          status: 'shortlisted',
          strengths: 'Even quality',
          weaknesses: 'Dearer',
        },
        {
          supplier: 'Lindblom Lera',
          amount: 1045,
          score: 3.9,
          status: 'received',
          strengths: 'Low price',
          weaknesses: 'Two weeks on the way',
        },
      ].map(({ supplier, amount, score, ...answer }) => ({
        ...answer,
        workspace_id: halden,
        supplier_id: supplierId(supplier),
        request_title: 'Stoneware clay, 2 tonnes a month',
        proposed_amount: amount,
        currency: 'EUR',
        proposed_frequency: 'monthly',
        score_overall: score,
        responded_at: start.at(-20, '10:00'),
      })),
      bills: [...paid.map(({ bill }) => bill), ...unpaid],
      bill_payments: paid.map(({ payment }) => payment),
      document_counters: [{ workspace_id: halden, prefix: 'BILL', last_number: paid.length + unpaid.length }],
    }
  },
  async afterwards(sql, start) {
    await sql.query(
      'select internal.post_bill_payment(p) from bill_payments p where workspace_id = $1 order by paid_on, id',
      [halden],
    )
    const chosen = [sampleId('Bill 25'), sampleId('Bill 34')]
    await sql.query('select create_payment_run($1, $2, $3)', [halden, chosen, start.day(1)])
  },
})
