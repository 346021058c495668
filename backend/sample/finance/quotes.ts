/*
 * Fills the sample with quotes in several states, and with a credit note, a recurring invoice and
 * a revenue schedule. The quotes are kept in a short list, and quoteRow turns each into a table
 * row with dates counted from the start of the sample. Once the rows are stored, the accepted
 * quote is made into a draft invoice by the database, and that invoice is then dated to fit the
 * story.
 */
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Line = [description: string, quantity: number, unit_price: number]
type Quote = {
  /**
   * Makes both the id and the printed number. The highest one has to agree with the QT counter
   * below, now 41.
   */
  number: number
  customer: string
  owner: string
  title: string
  /**
   * Decides the timestamps: a draft has neither, a sent quote has sent_at, and an accepted one has
   * accepted_at as well.
   */
  status: 'draft' | 'sent' | 'accepted'
  /**
   * Days from the start of the sample, negative for the past. A quote expires thirty days later,
   * so those of -48 and -61 have run out though they are still marked as sent.
   */
  issued: number
  lines: Line[]
  /**
   * In percent; zero when left out.
   */
  discount?: number
}

const quotes: Quote[] = [
  {
    number: 41,
    customer: 'Hotel Marés',
    owner: 'Aiko Maeda',
    title: 'Breakfast service, 60 rooms',
    status: 'sent',
    issued: -2,
    lines: [
      ['Breakfast plate, celadon', 240, 14.5],
      ['Espresso cup, celadon', 240, 12],
    ],
    discount: 5,
  },
  {
    number: 40,
    customer: 'Restaurant Aska',
    owner: 'Jonas Lind',
    title: 'Tasting plates',
    status: 'draft',
    issued: -3,
    lines: [['Tasting plate, 24 cm', 160, 14.5]],
  },
  {
    number: 39,
    customer: 'Museum Nordhavn',
    owner: 'Priya Raman',
    title: 'Museum shop, spring',
    status: 'accepted',
    issued: -9,
    lines: [
      ['Cup with the house mark', 120, 11.4],
      ['Bowl, 14 cm', 60, 16.8],
    ],
    discount: 10,
  },
  {
    number: 38,
    customer: 'Norra Kontor',
    owner: 'Samir Haddad',
    title: 'Office kitchen',
    status: 'sent',
    issued: -16,
    lines: [['Mug, stoneware', 90, 9.6]],
  },
  {
    number: 37,
    customer: 'Lumen Gallery',
    owner: 'Priya Raman',
    title: 'Vases for the opening',
    status: 'sent',
    issued: -48,
    lines: [['Vase, cobalt', 12, 84]],
  },
  {
    number: 36,
    customer: 'Atelier Mori',
    owner: 'Aiko Maeda',
    title: 'Tea bowls',
    status: 'sent',
    issued: -61,
    lines: [['Tea bowl, hand thrown', 40, 46]],
  },
]

/**
 * Pads to five digits, so 41 becomes QT-00041.
 */
const numbered = (number: number) => `QT-${String(number).padStart(5, '0')}`

/**
 * What is spread first is just the title and the status. A new field of Quote would land in the
 * row as well, so it must be a column or be taken out here. Acceptance falls six days after issue:
 * quote 39, of day -9, is accepted on day -3.
 */
const quoteRow = ({ number, customer, owner, issued, lines, discount = 0, ...same }: Quote, start: SampleStart) => ({
  ...same,
  sent_at: same.status === 'draft' ? null : start.at(issued, '15:20'),
  accepted_at: same.status === 'accepted' ? start.at(issued + 6, '10:40') : null,
  id: sampleId(`Quote ${number}`),
  workspace_id: halden,
  quote_number: numbered(number),
  currency: 'EUR',
  entity_id: sampleId('Halden Ceramics AS'),
  company_id: sampleId(customer),
  issue_date: start.day(issued),
  expiry_date: start.day(issued + 30),
  tax_rate: 25,
  discount_type: 'percent',
  discount_amount: discount,
  items: lines.map(([description, quantity, unit_price]) => ({ description, quantity, unit_price })),
  created_by: sampleId(owner),
  created_at: start.at(issued, '09:00'),
})

/** The draft that came when somebody accepted a quote. */
const draftOf = `
  select (create_source_draft_invoice(q.workspace_id, q.id, 'quote_accepted', jsonb_build_object('companyId', q.company_id,
    'entityId', q.entity_id, 'currency', q.currency, 'title', q.title, 'items', q.items, 'taxRate', q.tax_rate,
    'discountRate', q.discount_amount, 'total', q.total, 'sourceNumber', q.quote_number, 'createdBy', q.created_by)) ->> 'invoiceId')::uuid as id
  from quotes q where q.id = $1`

export default sample({
  rows: (start) => ({
    document_counters: [
      { workspace_id: halden, prefix: 'QT', last_number: 41 },
      { workspace_id: halden, prefix: 'CN', last_number: 7 },
    ],
    quotes: quotes.map((quote) => quoteRow(quote, start)),
    credit_notes: [
      {
        id: sampleId('Credit for chipped plates'),
        workspace_id: halden,
        credit_number: 'CN-00007',
        invoice_id: sampleId('Invoice 2054'),
        reason: 'Chipped plates',
        issue_date: start.day(-8),
        tax_rate: 25,
        items: [{ description: 'Chipped plates', quantity: 1, unit_price: 96 }],
        created_by: sampleId('Elin Berg'),
        created_at: start.at(-8, '14:00'),
      },
    ],
    recurring_invoices: [
      {
        id: sampleId('Monthly service for Café Linnea'),
        workspace_id: halden,
        company_id: sampleId('Café Linnea'),
        entity_id: sampleId('Halden Ceramics AS'),
        customer_name: 'Café Linnea',
        description: 'Cups on hire, with exchange of broken ones',
        currency: 'EUR',
        tax_rate: 25,
        frequency: 'monthly',
        next_issue_date: start.day(12),
        issued_count: 4,
        items: [{ description: 'Cups on hire, with exchange of broken ones', quantity: 1, unit_price: 376 }],
        created_by: sampleId('Elin Berg'),
      },
    ],
    revenue_schedules: [
      {
        id: sampleId('Supply agreement with Hotel Marés'),
        workspace_id: halden,
        entity_id: sampleId('Halden Ceramics AS'),
        name: 'Supply agreement',
        customer_name: 'Hotel Marés',
        currency: 'EUR',
        contract_amount: 24_000,
        start_date: start.day(-130),
        end_date: start.day(235),
        created_by: sampleId('Elin Berg'),
      },
    ],
  }),
  async afterwards(sql, start) {
    // Quote 39 is the only accepted one. Its row must be stored before this runs, as the draft
    // takes customer, items, tax and total from the table and not from the list above.
    const [draft] = await sql.query<{ id: string }>(draftOf, [sampleId('Quote 39')])
    // Dates the new invoice to yesterday, after the acceptance, with thirty days to pay: from -1
    // to 29.
    await sql.query('update invoices set issue_date = $2, due_date = $3, created_at = $4 where id = $1', [
      draft?.id,
      start.day(-1),
      start.day(29),
      start.at(-1, '16:00'),
    ])
  },
})
