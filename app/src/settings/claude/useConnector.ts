import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import * as connector from './connectorData'

function useRefresh(workspaceId: string | undefined) {
  const queryClient = useQueryClient()
  return (...lists: string[]) =>
    Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list, workspaceId] })))
}

/** The tokens with which Claude reads here, and the address that it wants to know. */
export function useMcpServiceTokens(workspaceId: string | undefined) {
  const refresh = useRefresh(workspaceId)
  const query = useQuery(connector.serviceTokensQuery(workspaceId))
  const create = useMutation({
    mutationFn: (token: connector.NewToken) => connector.createToken(workspaceId!, token),
    meta: { tellsFailure: true },
    onSuccess: () => refresh('mcp-service-tokens'),
  })
  const revoke = useMutation({
    mutationFn: (id: string) => connector.revokeToken(workspaceId!, id),
    onSuccess: () => refresh('mcp-service-tokens'),
  })
  const { data, isLoading, isError } = query
  return { tokens: data?.tokens ?? [], isLoading, isError, create, revoke, query }
}

/** Who has connected Claude from there, and since when one's own connection has ended. */
export function useMcpOAuthStatus(workspaceId: string | undefined) {
  const refresh = useRefresh(workspaceId)
  const query = useQuery(connector.oauthStatusQuery(workspaceId))
  const revoke = useMutation({
    mutationFn: (userId: string) => connector.revokeConnection(workspaceId!, userId),
    onSuccess: () => refresh('mcp-oauth-status', 'mcp-tool-usage'),
  })
  const { data, isLoading } = query
  return { revokedAt: data?.revokedAt ?? null, connections: data?.connections ?? [], isLoading, revoke, query }
}

/** The latest calls, the last one first. */
export const useMcpToolUsage = (workspaceId: string | undefined, limit = 50) =>
  useQuery(connector.toolUsageQuery(workspaceId, limit))
