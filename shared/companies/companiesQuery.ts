import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { LegalEntity } from './companies'

/** Our own companies, the primary one first. */
export const companiesQuery = (workspaceId: string) =>
  backendQuery<LegalEntity[]>(
    ['equity-entities', workspaceId],
    () =>
      backendClient
        .from('equity_entities')
        .select()
        .eq('workspace_id', workspaceId)
        .order('is_primary', { ascending: false })
        .order('entity_name'),
    { staleTime: 60_000 },
  )
