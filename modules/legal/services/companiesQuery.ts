import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { LegalEntity } from './companies'

/** Our own companies, the primary one first. */
export const companiesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['equity-entities', workspaceId],
    queryFn: async ({ signal }): Promise<LegalEntity[]> => {
      const ours = backendClient.from('equity_entities').select().eq('workspace_id', workspaceId)
      const sorted = ours.order('is_primary', { ascending: false }).order('entity_name')
      return (await sorted.abortSignal(signal).throwOnError()).data
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })
