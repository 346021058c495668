import { backendClient } from '~/packages/db/backendClient'
import type { ReadHolder, ReadTransaction } from './readLists'

const atOnce = 1000

async function readHolders(entityId: string) {
  const all: { id: string; name: string; email: string | null }[] = []
  for (;;) {
    // oxlint-disable-next-line no-await-in-loop -- each page begins where the last one ended
    const { data } = await backendClient
      .from('equity_stakeholders')
      .select('id, name, email')
      .eq('entity_id', entityId)
      .order('id')
      .range(all.length, all.length + atOnce - 1)
      .throwOnError()
    all.push(...data)
    if (data.length < atOnce) return all
  }
}

/** All holders of a company, as a file may name any of them. */
export const knownHoldersQuery = (entityId: string) => ({
  queryKey: ['equity-stakeholders', entityId, 'names'],
  queryFn: () => readHolders(entityId),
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
