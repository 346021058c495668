import type { TFunction } from 'i18next'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { writeQuoted } from '~/shared/records/csv'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import type { ListState } from '~/shared/records/recordList'
import { supplierOf } from './billColumns'
import { findBills, type ListedBill } from './billsData'

type Wanted = { workspaceId: string; today: string; state: ListState; entityId: string | null }

export const billTable = (bills: ListedBill[], t: TFunction<'bills'>): string[][] => [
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
    bill.total.toFixed(2),
    bill.amount_due.toFixed(2),
    bill.status,
  ]),
]

/** Saves all bills that a list shows, over all its pages. */
export async function exportBills(wanted: Wanted, t: TFunction<'bills'>): Promise<void> {
  const bills = await fetchAllRows(() => findBills(wanted, wanted.state.sort))
  const file = new Blob(['\uFEFF', writeQuoted(billTable(bills, t))], { type: 'text/csv;charset=utf-8;' })
  await saveBlobToDevice(file, `bills_${wanted.today}.csv`)
}
