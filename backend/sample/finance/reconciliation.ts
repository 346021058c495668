import { pdfOf } from '~/backend/sample/files/assets/manuals'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const elin = sampleId('Elin Berg')
const ceramics = sampleId('Halden Ceramics AS')
const own = { workspace_id: halden, entity_id: ceramics, created_by: elin }
const [main, cards] = [sampleId('Main account'), sampleId('Card account')]

type Line = [day: number, amount: number, text: string]

/** What no entry tells of yet; the first two pay an invoice and a bill. */
const others: Line[] = [
  [-1, 1860.5, 'MUSEUM NORDHAVN, INV-02063'],
  [-1, -525, 'Renhold Sør AS'],
  [-3, -24, 'Monthly fee, main account'],
  [-6, -312.5, 'Fraktfolk, freight to Bergen'],
  [-9, 95, 'Workshop booking'],
  [-14, -8.4, 'Card fee'],
  [-21, -11.9, 'Card fee'],
  [-34, -24, 'Monthly fee, main account'],
  [-41, -9.75, 'Card fee'],
]
const onCards: Line[] = [
  [-2, -38.2, 'Café Linnea'],
  [-5, -129, 'Train to Oslo'],
  [-8, -64.5, 'Office paper'],
  [-12, 500, 'From main account'],
]

const lineOf = (account: string, start: SampleStart, [day, amount, description]: Line, index: number) => ({
  ...own,
  id: sampleId(`Bank line ${account} ${index}`),
  bank_account_id: account,
  transaction_date: start.day(day),
  amount,
  currency: 'EUR',
  description,
})

/** Lines of the bank for what the books have moved in three months. The two older months are matched. */
const known = `
  with moved as (
    select e.id as entry_id, l.id as line_id, e.entry_date, l.debit_amount - l.credit_amount as amount, e.entry_date < $3::date - 30 as is_matched,
      case e.source_type when 'pay_run' then 'Salaries' when 'bill' then split_part(e.description, ', ', 2) else e.description end as words
    from journal_entries e join journal_entry_lines l on l.journal_entry_id = e.id
      join chart_of_accounts a on a.id = l.account_id and a.role = 'bank'
    where e.entity_id = $4 and e.entry_date between $3::date - 90 and $3::date - 2
  ), entered as (
    insert into bank_transactions (workspace_id, entity_id, bank_account_id, transaction_date, amount, currency, description, created_by,
      is_reconciled, reconciled_at, ledger_entry_id)
    select $1, $4, $2, entry_date + 1, amount, 'EUR', words, $5, is_matched,
      case when is_matched then entry_date + 3 end, case when is_matched then entry_id end
    from moved returning id, ledger_entry_id
  )
  insert into reconciliation_matches (workspace_id, bank_transaction_id, ledger_entry_id, ledger_line_id, matched_by, created_by)
  select $1, entered.id, entry_id, line_id, $5, $5 from entered join moved on entry_id = ledger_entry_id`

const balance = `
  update bank_accounts a set current_balance = case a.id when $2 then (
      select sum(l.debit_amount - l.credit_amount) from journal_entry_lines l join journal_entries e on e.id = l.journal_entry_id
        join chart_of_accounts c on c.id = l.account_id and c.role = 'bank'
      where e.workspace_id = $1 and e.entity_id = a.entity_id)
    else 0 end + (select coalesce(sum(amount), 0) from bank_transactions where bank_account_id = a.id and import_id is null
      and id = any ($3))
  where a.id in ($2, $4)`

const bill = pdfOf([
  {
    title: 'Glasurhuset',
    lines: ['Invoice no: G-3318', 'Glazes, cobalt and celadon', 'Total EUR 1 126,40', 'VAT 225,28'],
  },
])
const billPath = `${halden}/inbox/${sampleId('Glaze bill')}-glasurhuset.pdf`

export default sample({
  rows: (start) => ({
    expense_categories: ['Travel', 'Meals', 'Office', 'Tools', 'Parking'].map((name) => ({
      id: sampleId(`Expense ${name}`),
      workspace_id: halden,
      name,
    })),
    expenses: [
      { day: -5, amount: 129, category: 'Travel', description: 'Train to Oslo' },
      { day: -2, amount: 38.2, category: 'Meals', description: 'Lunch with Kaffehuset Ro' },
      { day: -8, amount: 64.5, category: 'Office', description: 'Paper and labels' },
    ].map(({ day, amount, category, description }) => ({
      ...own,
      id: sampleId(`Expense of ${description}`),
      expense_date: start.day(day),
      amount,
      currency: 'EUR',
      category_id: sampleId(`Expense ${category}`),
      description,
    })),
    reconciliation_rules: [
      {
        id: sampleId('Rule Freight'),
        workspace_id: halden,
        name: 'Freight',
        conditions: [{ field: 'description', operator: 'contains', value: 'fraktfolk' }],
        is_active: false,
      },
    ],
  }),
  files: () => [
    { bucket: 'transaction-attachments', name: billPath, type: 'application/pdf', content: bill, by: elin },
  ],
  async atLast(sql, start) {
    await sql.query(
      `insert into bank_accounts (id, workspace_id, entity_id, created_by, account_name, bank_name, provider, currency,
         account_number, account_number_masked, metadata, created_at)
       values ($1, $3, $4, $5, 'Main account', 'DNB', 'dnb', 'EUR', 'NO93 8601 1117 947', '•••• 7947', '{"swift_bic":"DNBANOKKXXX"}', now() - interval '1 day'),
         ($2, $3, $4, $5, 'Card account', null, 'manual', 'EUR', null, '•••• 2210', null, now())`,
      [main, cards, halden, ceramics, elin],
    )
    const lines = [
      ...others.map((line, index) => lineOf(main, start, line, index)),
      ...onCards.map((line, index) => lineOf(cards, start, line, index)),
    ]
    await sql.query(
      `insert into bank_transactions (id, workspace_id, entity_id, created_by, bank_account_id, transaction_date, amount, currency, description)
       select id, workspace_id, entity_id, created_by, bank_account_id, transaction_date, amount, currency, description
       from jsonb_populate_recordset(null::bank_transactions, $1)`,
      [JSON.stringify(lines)],
    )
    await sql.query(known, [halden, main, start.day(0), ceramics, elin])
    await sql.query(balance, [halden, main, lines.map(({ id }) => id), cards])
    await sql.query(
      `insert into finance_inbox_items (workspace_id, created_by, status, file_path, file_name, mime_type, content_hash, sender, fields)
       values ($1, $2, 'needs_info', $3, 'glasurhuset.pdf', 'application/pdf', 'sample', 'post@glasurhuset.example',
         '{"supplier":"Glasurhuset","bill_number":"G-3318","currency":"EUR","total":1126.4,"tax":225.28}')`,
      [halden, elin, billPath],
    )
  },
})
