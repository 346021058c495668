import { rememberLast } from '~/packages/core/rememberLast'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { frameQuery } from '~/packages/core/workspace/frameAnswer'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Workspace } from '~/packages/core/workspace/workspacesData'
import { backendClient } from '~/packages/db/backendClient'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import type { NavVisibilityContext } from './navItems'

type Visibility = NavVisibilityContext & { isLoading: boolean }
type Access = ReturnType<typeof useModuleAccess>

const noApps: ReadonlySet<string> = new Set()

const visibilityOf = rememberLast(
  (
    access: Access,
    workspace: Workspace | null,
    isWithoutWorkspace: boolean,
    isHolder: boolean,
    operatorAreas?: readonly string[],
    hiddenSections?: readonly string[],
  ): Visibility => ({
    // Rights that could not be read are not missing rights.
    isLoading: access.isLoading || (workspace === null && !isWithoutWorkspace),
    isWithoutWorkspace,
    isHolder,
    canAccess: access.canAccess,
    isAdminOrOwner: access.isAdminOrOwner,
    operatorAreas,
    isWithoutStock: workspace?.settings.operations_mode === 'simple',
    enabledAppIds: isWithoutWorkspace ? noApps : access.isAllAppsIncluded ? undefined : access.apps,
    featureVisibility: access.featureVisibility,
    disabledNavItemIds: hiddenSections?.length
      ? new Set([...access.disabledNavItems, ...hiddenSections])
      : access.disabledNavItems,
    isInternalWorkspace: workspace?.metadata.is_internal === true,
    isEnterprise: workspace?.is_enterprise ?? false,
  }),
)

const holderQuery = (p_workspace_id: string) =>
  frameQuery('holder', ['my-holdings', p_workspace_id, 'outside'], () =>
    backendClient.rpc('is_outside_holder', { p_workspace_id }),
  )

/** What the signed-in person may see, from what the browser remembers until the rights are read anew. */
export function useNavVisibility(): Visibility {
  const { currentWorkspace, isWithoutWorkspace } = useCurrentWorkspace()
  const { hiddenSections } = useOmnarContext()
  const operatorAreas = useOperatorAreas()
  const workspaceId = useWorkspaceId()
  const { data: isHolder = false } = useSharedQuery(holderQuery(workspaceId), workspaceId !== '')
  return visibilityOf(useModuleAccess(), currentWorkspace, isWithoutWorkspace, isHolder, operatorAreas, hiddenSections)
}
