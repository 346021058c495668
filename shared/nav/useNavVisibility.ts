import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import type { NavVisibilityContext } from './navItems'

const noApps: ReadonlySet<string> = new Set()

/** What the signed-in person may see, from what the browser remembers until the rights are read anew. */
export function useNavVisibility(): NavVisibilityContext & { isLoading: boolean } {
  const access = useModuleAccess()
  const { currentWorkspace, isWithout } = useCurrentWorkspace()
  const { isOmnarAdmin } = useOmnarContext()
  return {
    // Rights that could not be read are not missing rights.
    isLoading: access.isLoading || currentWorkspace === null,
    isWithoutWorkspace: isWithout,
    canAccess: access.canAccess,
    isAdminOrOwner: access.isAdminOrOwner,
    isOperator: isOmnarAdmin,
    enabledAppIds: isWithout ? noApps : access.isAllAppsIncluded ? undefined : access.apps,
    featureVisibility: access.featureVisibility,
    disabledNavItemIds: access.disabledNavItems,
    isInternalWorkspace: currentWorkspace?.metadata.is_internal === true,
    isEnterprise: currentWorkspace?.is_enterprise ?? false,
  }
}
