import { useQuery } from '@tanstack/react-query'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { omnarConnectionsQuery } from './connectionsData'

type Options = { category?: string; provider?: string; enabled?: boolean }

/** What the person and the workspace are connected with, and what else can be. */
export function useOmnarConnections({ category, provider, enabled = true }: Options = {}) {
  const { session } = useOmnarSession()
  const { user_id = '', tenant_id = '' } = session ?? {}
  const query = useQuery({
    ...omnarConnectionsQuery(user_id, tenant_id, category, provider),
    enabled: enabled && user_id !== '' && tenant_id !== '',
  })
  const { oauth, integrations, vault, available = {} } = query.data ?? {}
  return {
    ...query,
    connections: oauth && integrations && vault ? { oauth, integrations, vault } : null,
    available,
  }
}
