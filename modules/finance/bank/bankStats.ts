type Amounts = Record<string, number>

export type BankAccountTxnStats = {
  /** By account: how many lines are open, what all lines come to, and the matched ones. */
  counts: Amounts
  balances: Amounts
  reconciledBalances: Amounts
  /** The same by `pairKey`. */
  countsByCurrency: Amounts
  balancesByCurrency: Amounts
  reconciledBalancesByCurrency: Amounts
  currenciesByAccount: Record<string, string[]>
  /** Lines that belong to no account. */
  unassigned: number
}

type StatRow = {
  bank_account_id: string | null
  currency: string
  open_count: number
  balance: number
  matched_balance: number
}

export const pairKey = (accountId: string, currency: string): string => `${accountId} ${currency}`

const emptyStats = (): BankAccountTxnStats => ({
  counts: {},
  balances: {},
  reconciledBalances: {},
  countsByCurrency: {},
  balancesByCurrency: {},
  reconciledBalancesByCurrency: {},
  currenciesByAccount: {},
  unassigned: 0,
})
export const noStats = emptyStats()

export function foldStats(rows: StatRow[]): BankAccountTxnStats {
  const stats = emptyStats()
  const add = (sums: Amounts, key: string, amount: number) => (sums[key] = (sums[key] ?? 0) + amount)
  for (const { bank_account_id: account, currency, open_count, balance, matched_balance } of rows) {
    if (!account) {
      stats.unassigned += open_count
      continue
    }
    add(stats.counts, account, open_count)
    add(stats.balances, account, balance)
    add(stats.reconciledBalances, account, matched_balance)
    const pair = pairKey(account, currency)
    stats.countsByCurrency[pair] = open_count
    stats.balancesByCurrency[pair] = balance
    stats.reconciledBalancesByCurrency[pair] = matched_balance
    stats.currenciesByAccount[account] = [...(stats.currenciesByAccount[account] ?? []), currency].toSorted()
  }
  return stats
}

type Held = { id: string; currency: string | null; current_balance: number | null }

/** What accounts hold, each currency by itself and the largest first. A live balance counts before the stored one. */
export function totalBalances(accounts: Held[], live: Partial<Amounts> = {}): [currency: string, amount: number][] {
  const totals = new Map<string, number>()
  for (const { id, currency, current_balance } of accounts) {
    const code = currency || 'USD'
    totals.set(code, (totals.get(code) ?? 0) + (live[id] ?? current_balance ?? 0))
  }
  return [...totals].toSorted(([, a], [, b]) => b - a)
}

/** The part of a balance that is matched: all but the open lines. */
export const matchedBalance = ({ id, current_balance }: Held, stats: BankAccountTxnStats): number =>
  (current_balance ?? 0) - (stats.balances[id] ?? 0) + (stats.reconciledBalances[id] ?? 0)
