import { currentAccessToken } from '~/packages/db/backendClient'
import { backendKey, functionsAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { applyRegionHeader } from '~/packages/db/routingRegion'
import { getOmnarSession } from '~/packages/db/sessionStore'

/** Asks the workflow engine. Whoever is signed out asks as a visitor, and says nothing about who they were. */
export async function postFlowEdgeFunction(name: string, body: object): Promise<Response> {
  const token = await currentAccessToken().catch(() => null)
  const session = token ? getOmnarSession() : null
  const headers = edgeFunctionHeaders(token ?? backendKey)
  if (session?.tenant_id) headers['x-omnar-tenant-id'] = session.tenant_id
  if (session?.user_id) headers['x-omnar-user-id'] = session.user_id
  if (session?.role) headers['x-omnar-role'] = session.role
  return fetch(`${functionsAddress}/${name}`, {
    method: 'POST',
    headers: applyRegionHeader(headers),
    body: JSON.stringify(body),
  })
}

/** What a refusal says for itself; an answer that is no JSON says nothing. */
export async function readRefusal(response: Response): Promise<{ error?: string }> {
  const body: unknown = await response.json().catch(() => null)
  return typeof body === 'object' && body !== null ? body : {}
}
