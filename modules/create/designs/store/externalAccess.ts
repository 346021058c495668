import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import { functionsAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'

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
  expiresAt: Date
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
  expires_at: string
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
  expiresAt: new Date(answer.expires_at),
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
