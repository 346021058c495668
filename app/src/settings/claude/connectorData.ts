import { queryOptions } from '@tanstack/react-query'
import type { AssistantSubject } from '~/packages/core/connections/assistantAccess'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendQuery } from '~/packages/db/backendQuery'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { omnarFetch } from '~/packages/db/omnarFetch'

type Answer = FunctionAnswer<'mcp-service-tokens'>
type Wish = {
  method?: 'GET' | 'POST' | 'DELETE'
  query?: string
  body?: object
  /** What is said where the answer gives no reason. */
  failure: string
}

async function ask(workspaceId: string, { method = 'GET', query = '', body, failure }: Wish): Promise<Answer> {
  const answer = await omnarFetch(`mcp-service-tokens${query}`, { method, body, tenantId: workspaceId })
  const said = await answer.json().catch(() => ({}))
  if (!answer.ok) throw refusal(await translateRefusal(said.error || failure))
  return said
}

export type ServiceToken = NonNullable<Answer['tokens']>[number]
export type AssistantConnection = NonNullable<Answer['connections']>[number]

const staleTime = 60_000
const keyOf = (list: string, workspaceId: string | undefined) => [list, workspaceId ?? 'disabled']

export const serviceTokensQuery = (workspaceId: string | undefined) =>
  queryOptions({
    queryKey: keyOf('mcp-service-tokens', workspaceId),
    queryFn: async () => {
      const { tokens = [], address = '' } = await ask(workspaceId!, { failure: 'Failed to load tokens' })
      // Those of other kinds belong to other pages.
      return { tokens: tokens.filter(({ permissions }) => Array.isArray(permissions.mcp)), address }
    },
    enabled: Boolean(workspaceId),
    staleTime,
  })

export type NewToken = { name: string; scopes: AssistantSubject[]; expiresInDays: number }

export const createToken = (workspace_id: string, { name, scopes, expiresInDays }: NewToken) =>
  ask(workspace_id, {
    method: 'POST',
    body: { workspace_id, name, permissions: { mcp: scopes }, expires_in_days: expiresInDays },
    failure: 'Failed to create token',
  })

export const revokeToken = (workspaceId: string, id: string) =>
  ask(workspaceId, { method: 'DELETE', query: `?id=${encodeURIComponent(id)}`, failure: 'Failed to revoke token' })

export const oauthStatusQuery = (workspaceId: string | undefined) =>
  queryOptions({
    queryKey: keyOf('mcp-oauth-status', workspaceId),
    queryFn: async () => {
      const query = '?action=oauth_status'
      const { revoked, connections = [] } = await ask(workspaceId!, { query, failure: 'Failed to load OAuth status' })
      return { revokedAt: revoked ?? null, connections }
    },
    enabled: Boolean(workspaceId),
    staleTime,
  })

export const revokeConnection = (workspace_id: string, user_id: string) =>
  ask(workspace_id, {
    method: 'POST',
    query: '?action=revoke_oauth',
    body: { workspace_id, user_id },
    failure: 'Failed to revoke connection',
  })

export const toolUsageQuery = (workspaceId = '', limit = 50) =>
  backendQuery(
    ['mcp-tool-usage', workspaceId, limit],
    () =>
      backendClient
        .from('mcp_tool_usage')
        .select('id, tool, ok, duration_ms, credential, user_id, error, created_at')
        .eq('workspace_id', workspaceId)
        .order('created_at', { ascending: false })
        .limit(limit),
    { staleTime },
  )

export type ToolUse = AnswerOf<typeof toolUsageQuery>[number]
