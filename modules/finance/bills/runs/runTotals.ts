import { groupRows } from '~/packages/core/groupRows'
import { toCoins } from '~/packages/core/coins'

type Owed = { amount_due: number; currency: string }

/** What comes together in each currency: each is a run of its own. */
export const totalsByCurrency = (bills: Owed[]): { currency: string; total: number; count: number }[] =>
  groupRows(bills, ({ currency }) => currency).map(([currency, own]) => ({
    currency,
    total: toCoins(
      own.reduce((sum, bill) => sum + bill.amount_due, 0),
      currency,
    ),
    count: own.length,
  }))
