import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import type { LegalEntity } from './companies'

async function readCompanies(workspaceId: string, signal: AbortSignal): Promise<LegalEntity[]> {
  const { data } = await backendClient
    .from('equity_entities')
    .select()
    .eq('workspace_id', workspaceId)
    .order('is_primary', { ascending: false })
    .order('entity_name')
    .abortSignal(signal)
    .throwOnError()
  return data
}

/** Our own companies, the primary one first. */
export const companiesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['equity-entities', workspaceId],
    queryFn: ({ queryKey, signal }) =>
      keepForOffline(`own-companies:${workspaceId}`, queryKey, readCompanies(workspaceId, signal)),
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
