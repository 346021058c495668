import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'

async function readConnections(workspaceId: string, signal: AbortSignal) {
  const { data, error } = await backendClient
    .from('oauth_connections')
    .select('id, provider, account_id, account_name, account_email, token_expires_at, user_id, created_at, updated_at')
    .eq('workspace_id', workspaceId)
    .abortSignal(signal)
  if (error) console.error('Failed to fetch connections:', error)
  return (data ?? []).map((row) => ({
    id: row.id,
    provider: row.provider,
    connectionType: 'workspace' as const,
    credentialSource: 'platform' as const,
    status:
      row.token_expires_at && new Date(row.token_expires_at) < new Date() ? ('expired' as const) : ('active' as const),
    accountId: row.account_id,
    accountName: row.account_name,
    accountEmail: row.account_email,
    expiresAt: row.token_expires_at,
    userId: row.user_id,
    createdAt: row.created_at,
    updatedAt: row.updated_at,
  }))
}

export type WorkspaceConnection = Awaited<ReturnType<typeof readConnections>>[number]

const none: WorkspaceConnection[] = []

/** The outside accounts that the workspace and the person have connected. */
export function useOAuthConnections() {
  const workspaceId = useWorkspaceId()
  const { data: connections = none, isLoading } = useQuery({
    queryKey: ['connections', workspaceId],
    queryFn: ({ signal }) => readConnections(workspaceId, signal),
    enabled: workspaceId !== '',
    staleTime: 300_000,
  })
  const getByProvider = (provider: string) => connections.filter((one) => one.provider === provider)
  return {
    connections,
    isLoading,
    getByProvider,
    isProviderConnected: (provider: string) => getByProvider(provider).some(({ status }) => status === 'active'),
  }
}
