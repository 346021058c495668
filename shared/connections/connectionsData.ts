import { queryOptions } from '@tanstack/react-query'
import type { IntegrationCategory } from '~/packages/core/connections/categories'
import type { Json } from '~/packages/db/database.types'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { getOmnarSession } from '~/packages/db/sessionStore'

export type Owner = 'person' | 'workspace'

/** An account whose owner agreed at the service. */
export type OAuthConnection = {
  id: string
  provider: string
  owner: Owner
  status: string
  account_email: string | null
  account_name: string | null
  connected: true
  connected_by: string | null
  is_expired: boolean
  expired_at: string | null
}

/** A service that the workspace uses by a key. */
export type KeyConnection = {
  id: string
  provider: string
  status: string
  enabled: boolean
  account_name: string | null
  last_four: string | null
  /** Its beginning and end, where a service has several kinds of keys. */
  masked_key: string | null
  connected_by: string | null
}

export type OfferedService = {
  id: string
  title: string
  category: IntegrationCategory
  connectedBy: Owner[]
  /** Whether a workspace can connect several accounts of it. */
  takes_several: boolean
  /** Whether this copy has an account at the service, so that people can agree there. */
  is_set_up: boolean
  key_fields: { name: string; label: string; isPlain?: boolean }[]
  /** For operators only, as the address that the service wants to know. */
  missing_settings: string[]
  return_address?: string
  /** In the words of whoever runs the platform. */
  description?: string | null
  /** Where the service explains how it is connected. */
  docs_url?: string | null
  /** How people get what it asks for. */
  steps?: { title: string; text: string }[]
}

export type ConnectionsAnswer = {
  oauth: OAuthConnection[]
  integrations: KeyConnection[]
  vault: Json[]
  available?: Record<string, boolean>
  services: OfferedService[]
}

/** What the identity service refuses, in its words. `code` tells a refused key from other failures. */
export class ConnectionRefusal extends Error {
  readonly code?: string

  constructor(message: string, code?: string) {
    super(message)
    this.code = code
  }
}

async function readAnswer<Answer>(answer: Response, what: string): Promise<Answer> {
  const body = await answer.json().catch(() => ({}))
  if (!answer.ok) throw new ConnectionRefusal(body.error ?? `${what} failed: ${answer.status}`, body.code)
  return body
}

export async function fetchOmnarConnections(
  workspaceId: string,
  category?: string,
  provider?: string,
): Promise<ConnectionsAnswer> {
  const query = new URLSearchParams({ tenant_id: workspaceId })
  if (category) query.set('category', category)
  if (provider) query.set('provider', provider)
  // No cache on the way may answer.
  query.set('_t', String(Date.now()))
  const answer = await omnarFetch(`omnar-sdk-connections?${query}`, { method: 'GET', tenantId: workspaceId })
  return readAnswer(answer, 'omnar-sdk-connections')
}

type Options = Record<string, unknown> & { tenant_id?: string; workspace_id?: string; workspaceId?: string }

async function callConnections<Answer>(scope: 'secrets' | 'integrations', action: string, options: Options) {
  const tenant_id = options.tenant_id ?? options.workspace_id ?? options.workspaceId ?? getOmnarSession()?.tenant_id
  const body = { scope, action, tenant_id, ...options }
  const answer = await omnarFetch('omnar-sdk-connections', { body, tenantId: tenant_id })
  return readAnswer<Answer>(answer, `omnar-sdk-connections (${scope})`)
}

/** Lists, tries, saves and removes keys of the workspace. */
export const callConnectionSecrets = <Answer>(action: string, options: Options = {}) =>
  callConnections<Answer>('secrets', action, options)

/** The same for the services that the workspace is connected with. */
export const omnarSdkIntegrations = <Answer>(action: string, options: Options = {}) =>
  callConnections<Answer>('integrations', action, options)

export function omnarConnectionsQuery(userId: string, workspaceId: string, category?: string, provider?: string) {
  return queryOptions({
    queryKey: ['omnar-connections', userId, workspaceId, category, provider],
    queryFn: () => fetchOmnarConnections(workspaceId, category, provider),
    staleTime: 60_000,
    gcTime: 300_000,
    refetchOnWindowFocus: false,
  })
}
