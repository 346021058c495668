import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { recordedTypes } from '~/modules/legal/equity/equity'
import type { ReadHolder, ReadTransaction } from './readLists'

/** All holders of a company, as a file may name any of them. */
export const knownHoldersQuery = (entityId: string) => ({
  queryKey: ['equity-stakeholders', entityId, 'names'],
  queryFn: () =>
    fetchAllRows(() =>
      backendClient.from('equity_stakeholders').select('id, name, email').eq('entity_id', entityId).order('id'),
    ),
  enabled: entityId !== '',
  gcTime: 0,
})

/** What was recorded by hand or by a list and still holds, as a file may bring it again. */
export const recordedLinesQuery = (entityId: string) => ({
  queryKey: ['equity-transactions', entityId, 'recorded'],
  queryFn: () =>
    fetchAllRows(() =>
      backendClient
        .from('equity_transactions')
        .select(
          'transaction_type, transaction_date, from_stakeholder_id, to_stakeholder_id, share_class_id, shares, price_per_share',
        )
        .eq('entity_id', entityId)
        .in('transaction_type', recordedTypes)
        .is('grant_id', null)
        .eq('is_corrected', false)
        .order('id'),
    ),
  enabled: entityId !== '',
  gcTime: 0,
})

export async function storeHolders(workspace_id: string, entity_id: string, read: ReadHolder[]): Promise<void> {
  const rows = read.map((holder) => ({ ...holder, workspace_id, entity_id, relationship_status: 'active' }))
  await backendClient.from('equity_stakeholders').upsert(rows, { ignoreDuplicates: true }).throwOnError()
}

/** One after the other in one transaction: a refused one takes all back. */
export async function storeTransactions(p_transactions: ReadTransaction[]): Promise<void> {
  await backendClient.rpc('record_equity_transactions', { p_transactions }).throwOnError()
}
