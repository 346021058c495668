import { pdfOf } from '~/backend/sample/files/assets/manuals'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const ceramics = sampleId('Halden Ceramics AS')
const shop = sampleId('Halden Shop AS')
const melbourne = sampleId('Halden Ceramics Pty Ltd')

/** Accounts beside those that every Norwegian company begins with. */
const accounts: [code: string, name: string, type: string][] = [
  ['3010', 'Sales to hotels and restaurants', 'revenue'],
  ['3020', 'Shop and café', 'revenue'],
  ['3030', 'Workshops', 'revenue'],
  ['4010', 'Cost of firing', 'expense'],
  ['4020', 'Cost of packaging', 'expense'],
  ['6360', 'Cleaning', 'expense'],
]
export const accountId = (code: string) => sampleId(`Account ${code}`)
const names: [code: string, name: string][] = [
  ['3000', 'Sales to retailers'],
  ['4000', 'Cost of clay and glazes'],
]

/** What an account gets, or with a minus gives. */
type Line = [code: string, amount: number]
type Entry = { day: number; text: string; lines: Line[]; company?: string; currency?: string }

const cents = (amount: number) => Math.round(amount * 100) / 100
const withTax = (net: number) => cents(net * 1.25)
const taxOn = (net: number) => cents(withTax(net) - net)

/** What comes back each month, a little different every time. */
function month(back: number): Entry[] {
  const day = (offset: number) => -back * 30 - offset
  const swing = 1 + Math.sin(back * 1.7) / 8
  const pay = 41_280.45
  const held = cents(pay * 0.31)
  const workshops = cents(1499.36 * swing)
  const cafe = cents(2536.35 * swing)
  const bought = (code: string, net: number, text: string, at: number): Entry => ({
    day: day(at),
    text,
    lines: [
      [code, net],
      ['2710', taxOn(net)],
      ['1920', -withTax(net)],
    ],
  })
  const sold = (code: string, net: number, text: string, at: number): Entry => {
    const fee = cents(net * 0.021)
    return {
      day: day(at),
      text,
      lines: [
        ['1920', cents(withTax(net) - fee)],
        ['7770', fee],
        [code, -net],
        ['2700', -taxOn(net)],
      ],
    }
  }
  return [
    sold('3030', workshops, 'Card payout, workshops', 2),
    sold('3020', cafe, 'Card payout, shop and café', 5),
    bought('4010', cents(2234.91 * swing), 'Electricity for the kilns', 8),
    bought('4000', cents(3073.02 * swing), 'Clay and glazes', 12),
    bought('4020', cents(896.64 * swing), 'Cartons', 17),
    {
      day: day(20),
      text: 'Rent of the kiln hall',
      lines: [
        ['6300', 2400],
        ['1920', -2400],
      ],
    },
    {
      day: day(26),
      text: 'Salaries',
      lines: [
        ['5000', pay],
        ['2600', -held],
        ['1920', -cents(pay - held)],
      ],
    },
  ]
}

export const entryId = (key: string) => sampleId(`Entry ${key}`)

/** What was paid to suppliers in a month: the price before tax, and the money that left the bank. */
export const paidCosts = (back: number) =>
  month(back).flatMap(({ day, text, lines }) => {
    const [[code, net] = ['', 0]] = lines
    const paid = -(lines.find(([account]) => account === '1920')?.[1] ?? 0)
    const isBought = ['4000', '4010', '4020', '6300'].includes(code)
    return isBought ? [{ day, text, net, paid, taxRate: code === '6300' ? 0 : 25 }] : []
  })

/** What was lent, and bought to keep. The bank knows them by the same words. */
const investments: Entry[] = [
  {
    day: -48,
    text: 'Bank loan for the test kiln',
    lines: [
      ['1920', 15_000],
      ['2220', -15_000],
    ],
  },
  {
    day: -44,
    text: 'Test kiln, 60 litres',
    lines: [
      ['1200', 14_800],
      ['2710', taxOn(14_800)],
      ['1920', -withTax(14_800)],
    ],
  },
  {
    day: -34,
    text: 'Repayment of the bank loan',
    lines: [
      ['2220', 1250],
      ['8150', 68.75],
      ['1920', -1318.75],
    ],
  },
]
export const investmentEntries = () => investments.map(({ text }) => entryId(text))

const others: Entry[] = [
  ...investments,
  {
    day: -4,
    text: 'New till for the shop',
    company: shop,
    lines: [
      ['1200', 640],
      ['1920', -640],
    ],
  },
  {
    day: -10,
    text: 'Rent in Melbourne',
    company: melbourne,
    currency: 'AUD',
    lines: [
      ['6300', 1850],
      ['1920', -1850],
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

const moved = (from: string, to: string, description: string, amount: number, currency: string, day: string) => ({
  workspace_id: halden,
  from_entity_id: from,
  to_entity_id: to,
  description,
  amount,
  currency,
  transaction_date: day,
})

const receipt = {
  path: `${halden}/${entryId('Card payout, workshops 0')}/${sampleId('Receipt')}-Card_payout.pdf`,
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
    currency_exchange_rates: rates(start),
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
    await sql.query(
      `insert into chart_of_accounts (id, workspace_id, code, name, account_type, balance_type, tax_rate)
       select (a ->> 3)::uuid, $1, a ->> 0, a ->> 1, a ->> 2, case a ->> 2 when 'revenue' then 'credit' else 'debit' end,
         case a ->> 2 when 'revenue' then 'H' end
       from jsonb_array_elements($2) a`,
      [halden, JSON.stringify(accounts.map((account) => [...account, accountId(account[0])]))],
    )
    await sql.query(
      `update chart_of_accounts set name = a ->> 1 from jsonb_array_elements($2) a where workspace_id = $1 and code = a ->> 0`,
      [halden, JSON.stringify(names)],
    )
    const opening: Line[] = [
      ['1200', 184_000],
      ['1209', -61_300],
      ['1400', 38_450.2],
      ['1920', 612_480.75],
      ['2000', -100_000],
      ['2050', -541_630.95],
      ['2220', -132_000],
    ]
    const entries = [
      { key: 'Opening', day: -760, text: 'Opening Balances', lines: opening },
      ...Array.from({ length: 12 }, (_, back) => 11 - back).flatMap((back) =>
        month(back).map((entry) => ({ ...entry, key: `${entry.text} ${back}` })),
      ),
      ...others.map((entry) => ({ ...entry, key: entry.text })),
    ].toSorted((a, b) => a.day - b.day)
    const posted = entries.map(({ key, day, text, company = ceramics, currency, lines }) => ({
      id: entryId(key),
      workspace_id: halden,
      entity_id: company,
      entry_date: start.day(day),
      entry_type: key === 'Opening' ? 'opening_balance' : 'manual',
      description: text,
      created_by: sampleId('Elin Berg'),
      created_at: start.at(day, '10:00'),
      lines: sides(lines, currency),
    }))
    await sql.query(postAll, [halden, JSON.stringify(posted)])
    await sql.query(
      `insert into journal_entry_attachments (journal_entry_id, storage_path, file_name, file_size, mime_type, uploaded_by)
       values ($1, $2, $3, $4, 'application/pdf', $5)`,
      [entryId('Card payout, workshops 0'), receipt.path, receipt.name, receipt.content.length, sampleId('Elin Berg')],
    )
  },
})
