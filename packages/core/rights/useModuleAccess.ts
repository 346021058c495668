import { rememberLast } from '~/packages/core/rememberLast'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import type { MyMembership } from '~/packages/core/workspace/workspacesData'
import { enabledApps } from './enabledApps'
import { isRoleAtLeast } from './roles'
import { useMemberLevels } from './useMemberLevels'

type Levels = ReturnType<typeof useMemberLevels>
type Tenant = ReturnType<typeof useOmnarContext>['currentTenant']

const accessOf = rememberLast((membership: MyMembership | null, levels: Levels, tenant: Tenant) => {
  const { modulePermissions, canAccess, loading } = levels
  const { apps, isAllAppsIncluded } = enabledApps(membership?.apps ?? [])
  const hidden = membership?.nav_items.filter((item) => !item.enabled) ?? []
  const disabledNavItems = new Set(hidden.map((item) => item.nav_item_id))
  return {
    /** Undefined while they load. */
    apps: loading ? undefined : apps,
    isAllAppsIncluded,
    disabledNavItems,
    featureVisibility: { ...tenant?.feature_flags, ...tenant?.feature_visibility },
    isAdminOrOwner: isRoleAtLeast(membership?.role, 'admin'),
    modulePermissions,
    isLoading: loading,
    canAccess,
    isAppEnabled: (appId: string) => !loading && (isAllAppsIncluded || apps.has(appId.toLowerCase())),
    isNavItemEnabled: (itemId: string) => !disabledNavItems.has(itemId),
  }
})

/** What the signed-in person may open in the current workspace: modules, apps and navigation entries. */
export function useModuleAccess() {
  const { currentMembership } = useCurrentWorkspace()
  const { currentTenant } = useOmnarContext()
  return accessOf(currentMembership, useMemberLevels(), currentTenant)
}
