import { plainCoins } from '~/packages/core/coins'
import { saveCsv } from '~/shared/records/csv'
import type { PendingAccrual, SuperBatch } from './superData'

type FundAccrual = PendingAccrual | SuperBatch['accruals'][number]

/** In English whoever pays: the funds that read it are all Australian. */
const heads = [
  'Employee',
  'Member number',
  'Fund',
  'USI',
  'ABN',
  'End of pay period',
  'Pay before tax',
  '%',
  'Contribution',
]

const rowOf = (accrual: FundAccrual) => [
  accrual.employee?.legal_name ?? '',
  accrual.employee?.super_member_number ?? '',
  accrual.fund?.fund_name ?? '',
  accrual.fund?.usi ?? '',
  accrual.fund?.abn ?? '',
  accrual.run?.pay_period_end ?? '',
  plainCoins(accrual.gross_pay, accrual.run?.currency ?? 'AUD'),
  String(accrual.super_rate),
  plainCoins(accrual.super_amount, accrual.run?.currency ?? 'AUD'),
]

/** What the funds have to know of a payment that is made by hand. */
export const saveFundList = async (accruals: FundAccrual[]): Promise<void> =>
  saveCsv('superannuation', [heads, ...accruals.map(rowOf)])
