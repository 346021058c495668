import { plainCoins } from '~/packages/core/coins'
import { nameCurrencies } from '~/packages/core/files/nameCurrencies'
import type { Translate } from '~/packages/core/translations'
import { supplierOf } from '~/modules/finance/services/bills/bills'
import type { ListedBill } from './billsData'

/** The bills of a list, as programs for accounts read them. */
export const billTable = (bills: ListedBill[], t: Translate): string[][] =>
  nameCurrencies(
    [
      [
        t('bills:i18n.billNumber', 'Bill #'),
        t('bills:i18n.supplier', 'Supplier'),
        t('bills:i18n.issueDate', 'Issue Date'),
        t('bills:i18n.dueDate', 'Due Date'),
        t('bills:i18n.amount', 'Amount'),
        t('bills:i18n.due', 'Due'),
        t('bills:i18n.status', 'Status'),
      ],
      ...bills.map((bill) => [
        bill.bill_number ?? '',
        supplierOf(bill),
        bill.issue_date,
        bill.due_date ?? '',
        plainCoins(bill.total, bill.currency ?? 'USD'),
        plainCoins(bill.amount_due, bill.currency ?? 'USD'),
        bill.status,
      ]),
    ],
    bills.map(({ currency }) => currency),
    t('bills:currency', 'Currency'),
  )
