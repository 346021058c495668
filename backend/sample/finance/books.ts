import { pdfOf } from '~/backend/sample/files/assets/manuals'
import { monthAt } from '~/backend/sample/people/payroll/months'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const ceramics = sampleId('Halden Ceramics AS')
const shop = sampleId('Halden Shop AS')
const melbourne = sampleId('Halden Ceramics Pty Ltd')

/** Accounts with names of their own. All others are those with which every Norwegian company begins. */
const accounts: [code: string, name: string, type: string, role?: string][] = [
  ['3000', 'Sales of ceramics', 'revenue', 'sales'],
  ['3030', 'Workshops', 'revenue'],
  ['4000', 'Cost of clay and glazes', 'expense', 'cost_of_sales'],
  ['4010', 'Cost of firing', 'expense'],
  ['4020', 'Cost of packaging', 'expense'],
  ['4050', 'Cost of the café', 'expense'],
  ['5900', 'Hired staff', 'expense'],
  ['6300', 'Rent', 'expense'],
  ['6360', 'Cleaning', 'expense'],
]
export const accountId = (code: string) => sampleId(`Account ${code}`)

/** What an account gets, or with a minus gives. */
type Line = [code: string, amount: number]
type Entry = { day: string; text: string; lines: Line[]; company?: string; currency?: string }

const cents = (amount: number) => Math.round(amount * 100) / 100
const taxOn = (net: number, rate = 25) => cents((net * rate) / 100)

/** Costs that come back each month, a little different every time. */
const costs: [text: string, code: string, net: number, day: number, taxRate: number][] = [
  ['Electricity for the kilns', '4010', 3634.91, 8, 25],
  ['Clay and glazes', '4000', 5073.02, 12, 25],
  ['Cartons', '4020', 1596.64, 17, 25],
  ['Rent of the kiln hall', '6300', 2400, 20, 0],
]
const swing = (back: number) => 1 + Math.sin(back * 1.7) / 8
export const costsOf = (back: number) =>
  costs.map(([text, code, net, day, taxRate]) => ({
    text,
    code,
    taxRate,
    day: -back * 30 - day,
    net: taxRate === 0 ? net : cents(net * swing(back)),
  }))

/** So many months ago suppliers' bills, the tills of the shop and pay runs came to be kept here. Before that there are only sums. */
export const since = { bills: 6, tills: 2, pay: 12 }

const bought = (code: string, net: number, taxRate = 25): Line[] => [
  [code, net],
  ['2710', taxOn(net, taxRate)],
  ['1920', -cents(net + taxOn(net, taxRate))],
]
const sold = (code: string, net: number): Line[] => {
  const fee = cents(net * 0.021)
  return [
    ['1920', cents(net + taxOn(net) - fee)],
    ['7770', fee],
    [code, -net],
    ['2700', -taxOn(net)],
  ]
}

/** What no document tells of. */
function month(start: SampleStart, back: number): Entry[] {
  const day = (offset: number) => start.day(-back * 30 - offset)
  const ofShop = { company: shop }
  return [
    { day: day(2), text: 'Card payout, workshops', lines: sold('3030', cents(1499.36 * swing(back))) },
    ...(back < since.tills
      ? []
      : [
          {
            ...ofShop,
            day: day(5),
            text: 'Card payout, shop and café',
            lines: sold('3000', cents(12_936.35 * swing(back))),
          },
        ]),
    { ...ofShop, day: day(9), text: 'Coffee, bread and milk', lines: bought('4050', cents(3412.4 * swing(back)), 15) },
    { ...ofShop, day: day(15), text: 'Staff of the shop', lines: bought('5900', cents(6480 * swing(back)), 25) },
    { ...ofShop, day: day(20), text: 'Rent of the shop', lines: bought('6300', 1900, 0) },
    ...(back < since.bills
      ? []
      : costsOf(back).map(({ text, code, net, taxRate, day: paid }) => ({
          day: start.day(paid),
          text,
          lines: bought(code, net, taxRate),
        }))),
  ]
}

/** Pay from before the first pay run, when there were fewer people. */
const salaries = (back: number): Line[] => {
  const share = back > 13 ? 0.8 : 0.93
  const [pay, tax, held] = [58_682.15, 8274.19, 15_612.69].map((amount) => cents(amount * share)) as [
    number,
    number,
    number,
  ]
  return [
    ['5000', pay],
    ['5400', tax],
    ['2600', -held],
    ['2770', -tax],
    ['1920', -cents(pay - held)],
  ]
}
const payDay = (start: SampleStart, back: number) => monthAt(start, -back).payment_date

/** As the bookkeeper in Melbourne reports it. */
const abroad = (start: SampleStart, back: number): Entry => ({
  day: payDay(start, back),
  text: 'Sales and costs in Melbourne',
  company: melbourne,
  currency: 'AUD',
  lines: [
    ['1920', back > since.pay ? 2670 : 15_150],
    ['6300', 1850],
    ...(back > since.pay ? ([['5000', 12_480]] satisfies Line[]) : []),
    ['3000', -17_000],
  ],
})

/** A quarter of the year before, with all months as one. */
function formerQuarter(start: SampleStart, quarter: number): Entry {
  const months = [0, 1, 2].map((one) => 14 + quarter * 3 + one)
  const lines = months.flatMap((back) => [...month(start, back).flatMap((entry) => entry.lines), ...salaries(back)])
  const sums = new Map<string, number>()
  for (const [code, amount] of lines) sums.set(code, cents((sums.get(code) ?? 0) + amount))
  return { day: start.day(-410 - quarter * 90), text: 'Three months, from the former books', lines: [...sums] }
}

export const entryId = (key: string) => sampleId(`Entry ${key}`)

/** What was lent, and bought to keep. */
const investments = (start: SampleStart): Entry[] => [
  {
    day: start.day(-48),
    text: 'Bank loan for the test kiln',
    lines: [
      ['1920', 15_000],
      ['2220', -15_000],
    ],
  },
  {
    day: start.day(-44),
    text: 'Test kiln, 60 litres',
    lines: [
      ['1200', 14_800],
      ['2710', taxOn(14_800)],
      ['1920', -18_500],
    ],
  },
  {
    day: start.day(-34),
    text: 'Repayment of the bank loan',
    lines: [
      ['2220', 1250],
      ['8150', 68.75],
      ['1920', -1318.75],
    ],
  },
  {
    day: start.day(-4),
    text: 'New till for the shop',
    company: shop,
    lines: [
      ['1200', 640],
      ['1920', -640],
    ],
  },
]

const sides = (lines: Line[], currency?: string) =>
  lines.map(([code, amount]) => ({
    code,
    currency,
    debit_amount: Math.max(amount, 0),
    credit_amount: Math.max(-amount, 0),
  }))

/** So many euros are one of each, with the ups and downs of a quiet market. */
const worth: Record<string, number> = { NOK: 11.62, AUD: 1.71, USD: 1.13 }
const rates = (start: SampleStart) =>
  Object.entries(worth).flatMap(([target_currency, middle], place) =>
    Array.from({ length: 61 }, (_, back) => ({
      workspace_id: halden,
      base_currency: 'EUR',
      target_currency,
      rate: Number((middle * (1 + Math.sin(back / 7 + place) / 90)).toFixed(4)),
      effective_date: start.day(-back),
      source: 'typed',
    })),
  )
/** The books of Melbourne need some from before. */
const formerRates = (start: SampleStart) =>
  Array.from({ length: 54 }, (_, back) => ({
    workspace_id: halden,
    base_currency: 'EUR',
    target_currency: 'AUD',
    rate: worth.AUD,
    effective_date: start.day(-61 - back * 7),
    source: 'typed',
  }))

const moved = (from: string, to: string, description: string, amount: number, currency: string, day: string) => ({
  workspace_id: halden,
  from_entity_id: from,
  to_entity_id: to,
  description,
  amount,
  currency,
  transaction_date: day,
})

const receiptOf = (start: SampleStart) => entryId(`Card payout, workshops ${start.day(-2)}`)
const receipt = {
  path: `${halden}/${sampleId('Card payout')}/${sampleId('Receipt')}-Card_payout.pdf`,
  name: 'Card payout, workshops.pdf',
  content: pdfOf([{ title: 'Card payout', lines: ['Workshops, wheel course'] }]),
}

/** What Elin posted, through the same procedure as everything else. */
const postAll = `
  select internal.write_journal_entry(jsonb_populate_record(null::journal_entries, e), (
    select jsonb_agg(l || jsonb_build_object('account_id', a.id, 'sort_order', place, 'description', e ->> 'description'))
    from jsonb_array_elements(e -> 'lines') with ordinality given (l, place)
    join chart_of_accounts a on a.workspace_id = $1 and a.code = l ->> 'code'))
  from jsonb_array_elements($2) e`

/** So long after a quarter has begun, what it owes is paid. */
export const quarterIsPaid = '3 months 9 days'
/** What came together in a time, and is paid some days after it. */
const debts = [
  { text: 'Sales tax', roles: ['tax_collected', 'tax_paid'], each: 'quarter', after: quarterIsPaid },
  { text: 'Tax on pay', roles: ['payroll_tax', 'employer_tax'], each: 'quarter', after: quarterIsPaid },
  { text: 'Superannuation', roles: ['pension'], each: 'quarter', after: quarterIsPaid },
  { text: 'Card payout, shop and café', roles: ['till_money'], each: 'week', after: '9 days' },
]
const settle = `
  with owed as (
    select e.entity_id, d ->> 'text' as text, (date_trunc(d ->> 'each', e.entry_date) + (d ->> 'after')::interval)::date as day, l.account_id,
      sum(l.debit_amount - l.credit_amount) as amount
    from jsonb_array_elements($2) d join chart_of_accounts a on a.workspace_id = $1 and d -> 'roles' ? a.role
      join journal_entry_lines l on l.account_id = a.id join journal_entries e on e.id = l.journal_entry_id
    group by 1, 2, 3, 4
  )
  select internal.write_journal_entry(jsonb_populate_record(null::journal_entries, jsonb_build_object('workspace_id', $1::uuid,
      'entity_id', entity_id, 'entry_date', day, 'description', text, 'created_by', $4::uuid, 'created_at', day)),
    jsonb_agg(jsonb_build_object('account_id', account_id, 'debit_amount', -amount)) || jsonb_build_array(
      jsonb_build_object('account_id', internal.account_for($1, 'bank'), 'debit_amount', sum(amount))))
  from owed where day < $3 group by entity_id, text, day having sum(amount) <> 0 order by day`

/** A balance sheet for the bank, which wants a signature on it. */
const bankPage = `<header style="display:flex;justify-content:space-between;border-bottom:2px solid var(--brand-primary)">
<div>{{brand.logo}}<p>{{company.legal_name}}<br>{{company.address}}</p></div>
<div style="text-align:right"><h1 style="font-size:22px">{{report.title}}</h1>{{report.period}}</div>
</header>
{{report.table}}{{report.totals}}
<p style="margin-top:64px">Signed: ______________________</p>`

export default sample({
  rows: (start) => ({
    currencies: Object.keys(worth).map((code) => ({ workspace_id: halden, code, name: code, symbol: code })),
    currency_exchange_rates: [...rates(start), ...formerRates(start)],
    chart_of_accounts: accounts.map(([code, name, account_type, role]) => ({
      id: accountId(code),
      workspace_id: halden,
      code,
      name,
      account_type,
      role,
      balance_type: account_type === 'revenue' ? 'credit' : 'debit',
      tax_rate: account_type === 'revenue' ? 'H' : null,
    })),
    finance_approval_config: [
      {
        workspace_id: halden,
        approver_chain: [sampleId('Maya Okafor'), sampleId('Jonas Lind')],
        fallback_approver_id: sampleId('Maya Okafor'),
      },
    ],
    report_templates: [
      {
        id: sampleId('Report template for the bank'),
        workspace_id: halden,
        name: 'For the bank',
        report_type: 'balance_sheet',
        description: 'With a line for the signature',
        html_content: bankPage,
        is_default: false,
      },
    ],
    intercompany_transactions: [
      moved(ceramics, shop, 'Cups for the shelf', 1240, 'EUR', start.day(-9)),
      moved(shop, ceramics, 'Goods from the studio', 1234.5, 'EUR', start.day(-6)),
      moved(ceramics, melbourne, 'Glaze samples', 310, 'EUR', start.day(-14)),
      moved(melbourne, shop, 'Stand at the Melbourne fair', 980, 'AUD', start.day(-21)),
    ],
  }),
  files: () => [
    {
      bucket: 'journal-attachments',
      name: receipt.path,
      type: 'application/pdf',
      content: receipt.content,
      by: sampleId('Elin Berg'),
    },
  ],
  async afterwards(sql, start) {
    await sql.query(`select ensure_default_chart_of_accounts($1, 'NO')`, [halden])
    const opening: Line[] = [
      ['1200', 184_000],
      ['1209', -61_300],
      ['1400', 58_214.2],
      ['1920', 262_480.75],
      ['2000', -100_000],
      ['2050', -211_394.95],
      ['2220', -132_000],
    ]
    const months = Array.from({ length: 13 }, (_, back) => back)
    const entries = [
      { day: start.day(-760), text: 'Opening Balances', lines: opening },
      ...[0, 1, 2, 3].map((quarter) => formerQuarter(start, quarter)),
      ...months.flatMap((back) => month(start, back)),
      ...months.map((back) => abroad(start, back + 1)),
      ...months
        .filter((back) => back >= since.pay)
        .map((back) => ({ day: payDay(start, back + 1), text: 'Salaries', lines: salaries(back + 1) })),
      ...investments(start),
    ].toSorted((a, b) => a.day.localeCompare(b.day))
    const posted = entries.map(({ day, text, company = ceramics, currency, lines }: Entry) => ({
      id: entryId(`${text} ${day}`),
      workspace_id: halden,
      entity_id: company,
      entry_date: day,
      entry_type: text === 'Opening Balances' ? 'opening_balance' : 'manual',
      description: text,
      created_by: sampleId('Elin Berg'),
      created_at: `${day}T09:00:00Z`,
      lines: sides(lines, currency),
    }))
    await sql.query(postAll, [halden, JSON.stringify(posted)])
    await sql.query(
      `insert into journal_entry_attachments (journal_entry_id, storage_path, file_name, file_size, mime_type, uploaded_by)
       values ($1, $2, $3, $4, 'application/pdf', $5)`,
      [receiptOf(start), receipt.path, receipt.name, receipt.content.length, sampleId('Elin Berg')],
    )
  },
  async atLast(sql, start) {
    await sql.query(settle, [halden, JSON.stringify(debts), start.day(0), sampleId('Elin Berg')])
  },
})
