import type { Translate } from '~/packages/core/translations'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { writeQuoted } from '~/packages/core/files/csvText'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import type { ListState } from '~/shared/records/recordList'
import { billTable } from './billTable'
import { findBills } from './billsData'

type Wanted = { workspaceId: string; today: string; state: ListState; entityId: string | null }

/** Saves all bills that a list shows, over all its pages. */
export async function exportBills(wanted: Wanted, t: Translate): Promise<void> {
  const bills = await fetchAllRows(() => findBills(wanted, wanted.state.sort))
  const file = new Blob(['\uFEFF', writeQuoted(billTable(bills, t))], { type: 'text/csv;charset=utf-8;' })
  await saveBlobToDevice(file, `bills_${wanted.today}.csv`)
}
