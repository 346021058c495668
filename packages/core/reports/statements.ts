import { groupRows } from '~/packages/core/groupRows'
import { sumOf } from '~/packages/core/sumOf'

/** What moved on an account within some days. */
export type Movement = {
  account_id: string
  code: string
  name: string
  account_type: string
  debit: number
  credit: number
}

export type StatementRow = Pick<Movement, 'account_id' | 'code' | 'name'> & { amount: number }

const totalOf = (rows: { amount: number }[]) => sumOf(rows.map(({ amount }) => amount))
const debitOf = ({ debit, credit }: Movement) => sumOf([debit, -credit])

function rowsOf(movements: Movement[], type: string, side: 'debit' | 'credit'): StatementRow[] {
  return movements
    .filter(({ account_type }) => account_type === type)
    .map((movement) => {
      const { account_id, code, name } = movement
      return { account_id, code, name, amount: side === 'debit' ? debitOf(movement) : sumOf([-debitOf(movement)]) }
    })
    .filter(({ amount }) => amount !== 0)
}

/** As the accounts with which books begin are called, in every language, and the usual charts of other countries. */
const costWords =
  /cost|varekjøp|varekøb|varuinköp|inköp av varor|innkjøp av varer|wareneing|materialaufwand|inkoop|achats? de (?:marchandise|matière)|compras? de (?:mercader|mercador|materia)|varukostnad|acquist[io] (?:di )?merc|merci c\/acquisti|仕入|varekost|vareforbrug|wareneinsatz|κόστος|myytyjen|coût|kostprijs|koszt własny|custo|себестоимость|obstarávacia|nabavna|набавна|kostnad för sålda|maliyet|harga pokok|\bkos barang|giá vốn|原価|원가|成本|लागत|ব্যয়মূল্য|ต้นทุน|עלות|تكلفة/i

export const isCostOfSales = ({ code, name }: Pick<Movement, 'code' | 'name'>): boolean =>
  costWords.test(`${code} ${name}`)

/** What was earned and spent. Direct costs stay out of it, and are told beside. */
export function profitAndLoss(movements: Movement[]) {
  const sorted = (rows: StatementRow[]) => rows.toSorted((one, other) => other.amount - one.amount)
  const revenue = sorted(rowsOf(movements, 'revenue', 'credit'))
  const expenses = sorted(rowsOf(movements, 'expense', 'debit'))
  const [totalRevenue, totalExpenses] = [totalOf(revenue), totalOf(expenses)]
  const totalCostOfSales = totalOf(expenses.filter(isCostOfSales))
  return {
    revenue,
    expenses,
    totalRevenue,
    totalExpenses,
    totalCostOfSales,
    totalOtherExpenses: sumOf([totalExpenses, -totalCostOfSales]),
    grossProfit: sumOf([totalRevenue, -totalCostOfSales]),
    netIncome: sumOf([totalRevenue, -totalExpenses]),
    directCosts: totalOf(rowsOf(movements, 'direct_cost', 'debit')),
  }
}

/** What there is and to whom it belongs, from all movements up to a day and from those before its financial year. */
export function balanceSheet(upToDay: Movement[], beforeYear: Movement[]) {
  const [assets, liabilities, equity] = [
    rowsOf(upToDay, 'asset', 'debit'),
    rowsOf(upToDay, 'liability', 'credit'),
    rowsOf(upToDay, 'equity', 'credit'),
  ]
  const [all, earlier] = [profitAndLoss(upToDay), profitAndLoss(beforeYear)]
  const results = {
    thisYear: sumOf([all.netIncome, -earlier.netIncome]),
    earlier: earlier.netIncome,
    directCosts: sumOf([-all.directCosts]),
  }
  const [totalAssets, totalLiabilities] = [totalOf(assets), totalOf(liabilities)]
  return {
    assets,
    liabilities,
    equity,
    results,
    totalAssets,
    totalLiabilities,
    totalEquity: sumOf([totalOf(equity), results.thisYear, results.earlier, results.directCosts]),
    netWorth: sumOf([totalAssets, -totalLiabilities]),
  }
}

export type LedgerLine = {
  line_id: string
  account_id: string
  /** None where it is a sum of pay, which the reader may not see line by line. */
  entry_id: string | null
  entry_date: string
  reference: string | null
  description: string | null
  debit: number
  credit: number
  source_type: string | null
  source_id: string | null
}
type LedgerAccount = { id: string; code: string; name: string; account_type: string; balance_type: string }

/** The lines of each account in their order, with a sum that begins at 0. */
export function generalLedger(lines: LedgerLine[], accounts: LedgerAccount[]) {
  const known = new Map(accounts.map((account) => [account.id, account]))
  return groupRows(lines, ({ account_id }) => account_id)
    .flatMap(([id, own]) => {
      const account = known.get(id)
      if (!account) return []
      let running = 0
      const entries = own.map((line) => {
        const moved = line.debit - line.credit
        running = sumOf([running, account.balance_type === 'debit' ? moved : -moved])
        return { ...line, running_balance: running }
      })
      return [{ ...account, entries, opening_balance: 0, closing_balance: running }]
    })
    .toSorted((one, other) => one.code.localeCompare(other.code, undefined, { numeric: true }))
}
export type LedgerAccountRow = ReturnType<typeof generalLedger>[number]

export type BankLine = {
  id: string
  transaction_date: string
  amount: number
  category: string | null
  merchant_name: string | null
  description: string | null
  /** By the account to which it belongs: `get_cash_moves` knows it. */
  section: string
  /** Nobody has filed it yet, and AI proposes the account. */
  is_proposed: boolean
}

/** Each movement once in its section, also where it went to several accounts. */
function movementsOf(lines: BankLine[]): BankLine[] {
  const movements = new Map<string, BankLine>()
  for (const line of lines) {
    const known = movements.get(line.id)
    movements.set(line.id, known ? { ...known, amount: sumOf([known.amount, line.amount]) } : line)
  }
  return [...movements.values()]
}

/** Where money came from and went, by what the bank says. */
export function cashFlow(lines: BankLine[], openingBalance: number) {
  const section = (wanted: string) =>
    movementsOf(lines.filter((line) => line.section === wanted)).map(
      ({ merchant_name, description, category, amount, is_proposed }) => ({
        // Pay, of which not everybody may read more, has the name of its account alone.
        description: merchant_name || description || category || '—',
        amount,
        isProposed: is_proposed,
      }),
    )
  const [operating, investing, financing] = [section('operating'), section('investing'), section('financing')]
  const [netOperating, netInvesting, netFinancing] = [totalOf(operating), totalOf(investing), totalOf(financing)]
  const netChange = sumOf([netOperating, netInvesting, netFinancing])
  return {
    operating,
    investing,
    financing,
    netOperating,
    netInvesting,
    netFinancing,
    netChange,
    openingBalance,
    closingBalance: sumOf([openingBalance, netChange]),
  }
}
