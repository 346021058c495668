import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { saveCsv } from '~/shared/records/csv'
import { orderBy, type ListState } from '~/shared/records/recordList'
import { findLedger, type LedgerLine } from '~/modules/legal/equity/equityData'
import { percentOf } from '~/modules/legal/equity/shares'

type Holding = {
  shareholder_name: string
  shareholder_type: string | null
  share_class: string | null
  shares_owned: number
}

export const holdingRows = (holdings: Holding[], { issued, diluted }: { issued: number; diluted: number }) => {
  const part = (shares: number, total: number) => `${percentOf(shares, total).toFixed(2)}%`
  return [
    ['Shareholder', 'Type', 'Share Class', 'Shares', 'Ownership %', 'Fully Diluted %'],
    ...holdings.map(({ shareholder_name, shareholder_type, share_class, shares_owned }) => [
      shareholder_name,
      shareholder_type ?? '',
      share_class ?? '',
      String(shares_owned),
      part(shares_owned, issued),
      part(shares_owned, diluted),
    ]),
  ]
}

/** Who holds how many shares of which class, the largest first. */
export async function exportHolders(entityId: string, totals: { issued: number; diluted: number }): Promise<void> {
  const holdings = await fetchAllRows(() =>
    backendClient
      .from('cap_table_entries')
      .select('shareholder_name, shareholder_type, share_class, shares_owned')
      .eq('entity_id', entityId)
      .eq('is_active', true)
      .order('shares_owned', { ascending: false })
      .order('id'),
  )
  await saveCsv('shareholders', holdingRows(holdings, totals))
}

/** What tells of a grant moves no shares, and what was taken back moves none any more: where the file comes in, neither counts. */
const typeOf = ({ grant_id, is_corrected, transaction_type }: LedgerLine) => {
  if (is_corrected) return `corrected_${transaction_type}`
  return grant_id && transaction_type !== 'exercise' && transaction_type !== 'correction'
    ? `grant_${transaction_type}`
    : transaction_type
}

export const ledgerRows = (lines: LedgerLine[]) => [
  ['Date', 'Type', 'From', 'To', 'Share Class', 'Shares', 'Price/Share', 'Total', 'Certificate'],
  ...lines.map((line) =>
    [
      line.transaction_date,
      typeOf(line),
      line.from?.name,
      line.to?.name,
      line.share_class?.class_name,
      line.shares,
      line.price_per_share,
      line.total_consideration,
      line.certificate_number,
    ].map((value) => String(value ?? '')),
  ),
]

/** The ledger as the list shows it, also beyond its page. */
export async function exportLedger(entityId: string, company: string | undefined, state: ListState): Promise<void> {
  const lines = await fetchAllRows(() =>
    findLedger(entityId, state)
      .order(...orderBy(state.sort))
      .order('id'),
  )
  await saveCsv(`transactions-${company || 'export'}`, ledgerRows(lines))
}
