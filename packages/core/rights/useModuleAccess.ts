import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { enabledApps } from './enabledApps'
import { useMemberLevels } from './useMemberLevels'

/** What the signed-in person may open in the current workspace: modules, apps and navigation entries. */
export function useModuleAccess() {
  const { currentMembership, isAdmin, loading } = useCurrentWorkspace()
  const { modulePermissions, canAccess } = useMemberLevels()
  const { currentTenant } = useOmnarContext()
  const { apps, isAllAppsIncluded } = enabledApps(currentMembership?.apps ?? [])
  const hidden = currentMembership?.nav_items.filter((item) => !item.enabled) ?? []
  const disabledNavItems = new Set(hidden.map((item) => item.nav_item_id))
  return {
    /** Undefined while they load. */
    apps: loading ? undefined : apps,
    isAllAppsIncluded,
    disabledNavItems,
    featureVisibility: currentTenant?.feature_visibility ?? {},
    isAdminOrOwner: isAdmin,
    modulePermissions,
    isLoading: loading,
    canAccess,
    isAppEnabled: (appId: string) => !loading && (isAllAppsIncluded || apps.has(appId.toLowerCase())),
    isNavItemEnabled: (itemId: string) => !disabledNavItems.has(itemId),
  }
}
