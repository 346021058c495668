/*
 * Gives the sample two bank accounts with imported statements, partly matched to the journal,
 * along with expenses and a supplier's bill waiting in the inbox. The expenses and the PDF are
 * plain rows and files; the bank part runs in atLast because it is worked out from journal
 * entries, which must be there by then. It opens the accounts, reads what the books moved, imports
 * that together with lines the books do not know, and then matches the older ones.
 */
import { pdfOf } from '~/backend/sample/files/assets/manuals'
import type { Sql } from '~/backend/server/database/database'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const elin = sampleId('Elin Berg')
const ceramics = sampleId('Halden Ceramics AS')
const own = { workspace_id: halden, entity_id: ceramics, created_by: elin }
/**
 * Fixed ahead, so that the insert, the imports and the matching all name the same accounts.
 */
const [main, cards] = [sampleId('Main account'), sampleId('Card account')]

/**
 * A negative amount leaves the account.
 */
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
/**
 * The first three agree in day and amount with the expenses below, with the sign turned round: 129
 * spent on day -5 stands here as -129. Change both together.
 */
const onCards: Line[] = [
  [-2, -38.2, 'Café Linnea'],
  [-5, -129, 'Train to Oslo'],
  [-8, -64.5, 'Office paper'],
  [-12, 500, 'From main account'],
]

/** What the books have moved in three months: entries with their lines of the bank. The two older months are matched. */
const moved = `
  select e.id as entry_id, least(e.entry_date + 1, $2::date) as date, l.debit_amount - l.credit_amount as amount, e.entry_date < $2::date - 30 as is_matched,
    case e.source_type when 'pay_run' then 'Salaries' when 'bill' then split_part(e.description, ', ', 2) else e.description end as description
  from journal_entries e join journal_entry_lines l on l.journal_entry_id = e.id
    join chart_of_accounts a on a.id = l.account_id and a.role = 'bank'
  where e.entity_id = $1 and e.entry_date between $2::date - 90 and $2::date`

/** Takes in a statement as the page does. */
const take = (sql: Sql, account: string, lines: object[], fileName: string) =>
  sql.query(`select import_bank_transactions($1, $2, $3, 'csv', $4)`, [
    account,
    JSON.stringify(lines),
    sampleId(fileName),
    fileName,
  ])

const linesOf = (start: SampleStart, lines: Line[]) =>
  lines.map(([day, amount, description]) => ({ date: start.day(day), amount, description }))

/** Each line of the bank with its entry; of several alike the first one with the first. */
const match = `
  with entries as (select *, row_number() over (partition by date, amount, description order by entry_id) as nth
    from jsonb_to_recordset($2) m (entry_id uuid, date date, amount numeric, description text, is_matched boolean)
  ), lines as (select id, transaction_date as date, amount, description,
      row_number() over (partition by transaction_date, amount, description order by id) as nth
    from bank_transactions where bank_account_id = $1)
  select match_transaction(id, entry_id) from entries join lines using (date, amount, description, nth) where is_matched`

/**
 * The figures are those of the inbox item at the end: 901.12 and a quarter of tax, 225.28, make
 * 1126.40.
 */
const bill = pdfOf([
  {
    title: 'Glasurhuset',
    lines: ['Invoice no: G-3318', 'Glazes, cobalt and celadon', 'Total EUR 1 126,40', 'VAT 225,28'],
  },
])
/**
 * Shared by the upload and the inbox item, so that the item points to the file.
 */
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
    // With true as its last argument, the setting ends with the transaction, so the calls that
    // need the claims must run in the same one. Without claims it clears them.
    const actAs = (claims?: object) =>
      sql.query(`select set_config('request.jwt.claims', $1, true)`, [claims ? JSON.stringify(claims) : ''])
    // The main account opens with what its bank lines in the books came to before the last ninety
    // days. The query for later entries begins exactly there, so no day is counted twice or left
    // out between them.
    await sql.query(
      `insert into bank_accounts (id, workspace_id, entity_id, created_by, account_name, bank_name, provider, currency,
         account_number, account_number_masked, metadata, created_at, current_balance)
       values ($1, $3, $4, $5, 'Main account', 'DNB', 'dnb', 'EUR', 'NO93 8601 1117 947', '•••• 7947', '{"swift_bic":"DNBANOKKXXX"}',
           now() - interval '1 day', (
           select sum(l.debit_amount - l.credit_amount) from journal_entry_lines l join journal_entries e on e.id = l.journal_entry_id
             join chart_of_accounts c on c.id = l.account_id and c.role = 'bank'
           where e.entity_id = $4 and e.entry_date < $6::date - 90)),
         ($2, $3, $4, $5, 'Card account', null, 'manual', 'EUR', null, '•••• 2210', null, now(), 0)`,
      [main, cards, halden, ceramics, elin, start.day(0)],
    )
    // Used twice, as lines to import and as the list to match. Matching compares date, amount and
    // text, so both have to be the same rows.
    const known = await sql.query(moved, [ceramics, start.day(0)])
    await actAs({ sub: elin, role: 'service_role' })
    // The lines of others have no entry in known, so they stay open for the user to match.
    await take(sql, main, [...linesOf(start, others), ...known], 'main-account.csv')
    await take(sql, cards, linesOf(start, onCards), 'card-account.csv')
    // Needs the imported lines to be stored. An entry from forty days ago is matched here, while
    // one from ten days ago has is_matched false and stays open.
    await sql.query(match, [main, JSON.stringify(known)])
    await actAs()
    await sql.query(
      `insert into finance_inbox_items (workspace_id, created_by, status, file_path, file_name, mime_type, content_hash, sender, fields)
       values ($1, $2, 'needs_info', $3, 'glasurhuset.pdf', 'application/pdf', 'sample', 'post@glasurhuset.example',
         '{"supplier":"Glasurhuset","bill_number":"G-3318","currency":"EUR","total":1126.4,"tax":225.28}')`,
      [halden, elin, billPath],
    )
  },
})
