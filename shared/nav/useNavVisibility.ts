import { rememberLast } from '~/packages/core/rememberLast'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import type { Workspace } from '~/packages/core/workspace/workspacesData'
import type { NavVisibilityContext } from './navItems'

type Visibility = NavVisibilityContext & { isLoading: boolean }
type Access = ReturnType<typeof useModuleAccess>

const noApps: ReadonlySet<string> = new Set()

const visibilityOf = rememberLast(
  (
    access: Access,
    workspace: Workspace | null,
    isWithoutWorkspace: boolean,
    operatorAreas?: readonly string[],
  ): Visibility => ({
    // Rights that could not be read are not missing rights.
    isLoading: access.isLoading || workspace === null,
    isWithoutWorkspace,
    canAccess: access.canAccess,
    isAdminOrOwner: access.isAdminOrOwner,
    operatorAreas,
    isWithoutStock: workspace?.settings.operations_mode === 'simple',
    enabledAppIds: isWithoutWorkspace ? noApps : access.isAllAppsIncluded ? undefined : access.apps,
    featureVisibility: access.featureVisibility,
    disabledNavItemIds: access.disabledNavItems,
    isInternalWorkspace: workspace?.metadata.is_internal === true,
    isEnterprise: workspace?.is_enterprise ?? false,
  }),
)

/** What the signed-in person may see, from what the browser remembers until the rights are read anew. */
export function useNavVisibility(): Visibility {
  const { currentWorkspace, isWithoutWorkspace } = useCurrentWorkspace()
  const { operatorAreas } = useOmnarContext()
  return visibilityOf(useModuleAccess(), currentWorkspace, isWithoutWorkspace, operatorAreas)
}
