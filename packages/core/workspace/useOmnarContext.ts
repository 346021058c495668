import { useUserId } from '~/packages/core/identity/useUserId'
import { rememberLast } from '~/packages/core/rememberLast'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import type { OmnarContext } from './omnarContext'
import { omnarContextQuery } from './omnarContextData'
import { readVisit } from './supportView'
import { useWorkspaceId } from './useWorkspaceId'

type Options = { enabled?: boolean; tenantIdOverride?: string }

const partsOf = rememberLast((data: OmnarContext | null, isLoading: boolean, error: Error | null) => ({
  data,
  context: data,
  isLoading,
  error,
  currentTenant: data?.current_tenant ?? null,
  // Who looks at a workspace as a member sees no more than that one.
  isOmnarAdmin: (data?.is_omnar_admin ?? false) && readVisit() === null,
  /** What their role on the platform opens. */
  operatorAreas: data?.is_omnar_admin && readVisit() === null ? data.operator_areas : undefined,
  hiddenSections: data?.hidden_sections,
  userProfile: data?.user ?? null,
  userSettings: data?.user_settings ?? null,
  digitalCard: data?.digital_card ?? null,
  memberships: data?.memberships ?? [],
  branding: data?.current_tenant?.branding ?? null,
  /** Apps that are on in the workspace, with their settings. */
  enabledApps: data?.current_tenant?.enabled_apps ?? [],
  /** Whether the person finds an app: those that are not named are hidden from them. */
  appStates: (data?.apps_accessibility ?? []).map((id) => ({ app_id: id, app_slug: id, status: 'visible' })),
}))

/** What the identity service says of the signed-in person in the current workspace, or in another one. */
export function useOmnarContext({ enabled = true, tenantIdOverride }: Options = {}) {
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const query = omnarContextQuery(userId, tenantIdOverride ?? workspaceId)
  const { data = null, isPending, error } = useSharedQuery(query, enabled && userId !== '')
  return partsOf(data, isPending, error)
}
