import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsv } from '~/shared/records/csv'
import type { PendingAccrual, SuperBatch } from './superData'

type FundAccrual = PendingAccrual | SuperBatch['accruals'][number]

/** What the funds have to know of a payment that is made by hand. */
export function useFundList(): (accruals: FundAccrual[]) => Promise<void> {
  const { t } = useTranslation('payroll')
  const heads = [
    t('super.employee', 'Employee'),
    t('super.memberNumber', 'Member number'),
    t('super.fund', 'Fund'),
    'USI',
    'ABN',
    t('super.until', 'Paid until'),
    t('super.gross', 'Pay before tax'),
    '%',
    t('super.amount', 'Contribution'),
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
  return (accruals) => saveCsv('superannuation', [heads, ...accruals.map(rowOf)])
}
