import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import { functionsAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { applyRegionHeader } from '~/packages/db/routingRegion'

/** What somebody from outside may do with one design. */
export type ExternalAccess = {
  accessToken: string
  projectId: string
  externalUserId: string
  workspaceId: string
  workspaceName?: string
  faviconUrl?: string
  logoUrl?: string
  permissions: unknown
  /** Nothing where it has no end. */
  expiresAt?: Date
  omnarTenantId?: string
  appType: string
  allowedOrigins?: string[]
  role?: string
  modulePermissions?: Partial<Record<ModuleKey, AccessLevel>>
}

type Answer = {
  project_id: string
  external_user_id: string
  workspace_id: string
  workspace_name?: string | null
  favicon_url?: string | null
  logo_url?: string | null
  permissions: unknown
  expires_at: string | null
  omnar_tenant_id?: string | null
  app_type?: string | null
  allowed_origins?: string[] | null
  role?: string | null
  module_permissions?: ExternalAccess['modulePermissions'] | null
}

const accessOf = (answer: Answer, accessToken: string): ExternalAccess => ({
  accessToken,
  projectId: answer.project_id,
  externalUserId: answer.external_user_id,
  workspaceId: answer.workspace_id,
  workspaceName: answer.workspace_name || undefined,
  faviconUrl: answer.favicon_url || undefined,
  logoUrl: answer.logo_url || undefined,
  permissions: answer.permissions,
  expiresAt: answer.expires_at ? new Date(answer.expires_at) : undefined,
  omnarTenantId: answer.omnar_tenant_id || undefined,
  appType: answer.app_type || 'design',
  allowedOrigins: answer.allowed_origins ?? undefined,
  role: answer.role || undefined,
  modulePermissions: answer.module_permissions ?? undefined,
})

/** Asks what a token of an outside person opens; null when it opens nothing. */
export async function validateExternalAccess(token: string): Promise<ExternalAccess | null> {
  try {
    const answer = await fetch(`${functionsAddress}/validate-access-token`, {
      method: 'POST',
      headers: edgeFunctionHeaders(null),
      body: JSON.stringify({ token }),
    })
    if (answer.ok) return accessOf(await answer.json(), token)
    console.warn('Access validation failed:', await answer.json().catch(() => ({})))
  } catch (error) {
    console.warn('Error validating external access:', error)
  }
  return null
}

/** Calls an edge function in the name of an access, where nobody is signed in. */
export function fetchByAccess(
  accessToken: string,
  path: string,
  request: { method?: string; body?: string | Blob } = {},
  region?: string,
): Promise<Response> {
  const headers: Record<string, string> = { ...edgeFunctionHeaders(null), 'x-access-token': accessToken }
  if (request.body instanceof Blob) headers['Content-Type'] = request.body.type
  return fetch(`${functionsAddress}/${path}`, { ...request, headers: applyRegionHeader(headers, region) })
}

/** Stores the pages of the design, or a picture or film for it; null when that failed. */
export async function storeByAccess(accessToken: string, file: Blob): Promise<UploadedMedia | null> {
  try {
    const answer = await fetchByAccess(accessToken, 'embed-files', { method: 'POST', body: file })
    const told = await answer.json()
    if (answer.ok) return { url: told.url, storageKey: told.storage_key, mimeType: file.type, size: file.size }
    console.warn('The file could not be stored:', told)
  } catch (error) {
    console.warn('The file could not be stored:', error)
  }
  return null
}

type Addresses = Record<string, string>

/** Where the files of the design are loaded from, by their keys, and the pictures of its frames. */
export async function fileAddresses(accessToken: string): Promise<{ urls: Addresses; frames: Addresses }> {
  const answer = await fetchByAccess(accessToken, 'embed-files')
  if (!answer.ok) throw new Error(`embed-files answered ${answer.status}`)
  return answer.json()
}
